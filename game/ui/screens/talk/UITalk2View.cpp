/*
 * Carries out a story scene row by row: PerformAsync picks a handler by the row's action type, and
 * what it doesn't name goes on to PerformOnActorAsync. What stands on the stage lives in maps by
 * ID. Rows that set a thing up fill these maps, and rows that move, play or stop one throw when
 * its ID was never set, so the setup row must come first. An effect is kept as a template that is
 * copied for playing, while an object is copied once.
 */
#include "game/ui/screens/talk/UITalk2View.h"

#include "engine/assets/Assets.h"
#include "engine/base/ColorText.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/ui/UITweens.h"
#include "game/battle/view/fx/FxPlayers.h"
#include "game/data/TextTable.h"

namespace {

// Finds a thing that an earlier row has set up. An unknown ID throws and leaves no empty entry
// behind, as things[id] would.
template <class Thing>
Thing& OnStage(std::map<int32_t, Thing>& things, int32_t id) {
    const auto found = things.find(id);
    if (found == things.end()) throw std::runtime_error(Format("FlipActor ID is wrong {0}", id));
    return found->second;
}

// Gives the slot of this ID and copies the base into the layer at its first use. A later setup
// with the same ID gets the same slot, so a second SetActor for ID 3 changes that actor and adds
// none.
template <class Slot>
Slot& SlotOnStage(std::map<int32_t, Ref<Slot>>& slots, int32_t id, const Slot& base, SceneObject& layer) {
    Ref<Slot>& slot = slots[id];
    if (!slot) slot = base.Object().Copy(&layer).template Get<Slot>();
    return *slot;
}

// The address is taken by value, so the coroutine still has its own copy for the error after the
// wait.
Task<std::shared_ptr<const Template>> LoadPropAsync(std::string address, Scope& scope) {
    auto original = co_await Service<Assets>().LoadAsync<const Template>(address, scope);
    if (!original) throw std::runtime_error("there is no template " + address);
    co_return original;
}

}  // namespace

Task<> UITalk2View::PerformAsync(const Talk2Data& row, Scope& scope) {
    using Command = eTalk2ActionType;
    const auto id = [&row] { return row.As<Talk2ExWithID>().ID; };
    // A function and not a value, because calling it makes the slot if there is none. Only the two
    // setup commands may do that; TweenSubImage looks its slot up with OnStage and throws without
    // one.
    const auto picture = [&] {
        return &SlotOnStage(_subImageSlotCells, id(), *BaseSubImageSlotCell, *ContainerSubImage);
    };
    switch (row.TalkActionType) {
    case Command::SetBg: co_return co_await SetBgAsync(row.As<Talk2ExSetBg>(), scope);
    case Command::TweenBgColor: co_return co_await TweenBgColorAsync(row.As<Talk2ExTweenBgColor>(), scope);
    case Command::TweenStopBgColor: co_return _tweenBgColor->Stop();
    case Command::ShakeCamera: {
        const auto& it = row.As<Talk2ExShakeCamera>();
        co_return co_await ShakeOnStageAsync(_tweenerShake, *ShakeRoot, it.Strength, it.Duration, it.Vibrato,
                                             Clock::Game, scope);
    }
    case Command::Narration: co_return co_await NarrateAsync(row.As<Talk2ExNarration>(), scope);
    case Command::NarrationClose: co_return CloseNarration();

    case Command::SetSubImage: co_return co_await picture()->SetupAsync(row.As<Talk2ExSetSubImage>(), scope);
    case Command::SetSubIllustImage:
        co_return co_await picture()->SetupAsync(row.As<Talk2ExSetSubIllustImage>(), scope);
    case Command::TweenSubImage:
        co_return co_await OnStage(_subImageSlotCells, id())
            ->TweenAlphaAsync(row.As<Talk2ExTweenSubImage>(), scope);

    case Command::SetFx: co_return co_await SetFxAsync(row.As<Talk2ExSetFx>(), scope);
    case Command::PlayFx: co_return co_await PlayFxAsync(row.As<Talk2ExPlayFx>(), scope);
    case Command::StopFx: co_return StopFx(id());
    case Command::TweenMoveFx: {
        const auto& it = row.As<Talk2ExTweenMoveFx>();
        co_return co_await CopyOfFx(it.ID).TweenMoveAsync({it.FromX, it.FromY}, {it.ToX, it.ToY}, it.Duration,
                                                          scope);
    }
    case Command::SetObject: co_return co_await SetObjectAsync(row.As<Talk2ExSetObject>(), scope);
    case Command::ActiveObject:
        co_return OnStage(_exObjects, id())->SetActive(row.As<Talk2ExActiveObject>().Active);

    case Command::SetActor:
        co_return co_await SlotOnStage(_actorSlotCells, id(), *BaseActorSlotCell, *ContainerActor)
            .SetupAsync(row.As<Talk2ExSetActor>(), scope);
    default: co_return co_await PerformOnActorAsync(row, scope);
    }
}

Task<> UITalk2View::PerformOnActorAsync(const Talk2Data& row, Scope& scope) {
    using enum eTalk2ActionType;
    // Looked up before the command is, so a row that gets here needs the ID of an actor that
    // SetActor has put up.
    UITalk2ActorSlotCell& actor = *OnStage(_actorSlotCells, row.As<Talk2ExWithID>().ID);
    switch (row.TalkActionType) {
    case FlipActor: co_return actor.FlipX(row.As<Talk2ExFlipActor>().FlipX);
    case AnmActor: co_return actor.SetAnimation(row.As<Talk2ExAnmActor>().Anm);
    case TweenAlphaActor: co_return co_await actor.TweenAlphaAsync(row.As<Talk2ExTweenAlphaActor>(), scope);
    case TweenMoveActor: co_return co_await actor.TweenMoveAsync(row.As<Talk2ExTweenMoveActor>(), scope);
    case TweenScaleActor: co_return co_await actor.TweenScaleAsync(row.As<Talk2ExTweenScaleActor>(), scope);
    case TweenRotateActor: co_return co_await actor.TweenRotateAsync(row.As<Talk2ExTweenRotateActor>(), scope);
    case ShakeActor: co_return co_await actor.ShakeAsync(row.As<Talk2ExShakeActor>(), scope);
    case MentActor: co_return co_await actor.MentAsync(row.As<Talk2ExMentActor>(), scope);
    case MentCloseActor: co_return actor.CloseMent();
    case EmoticonActor: co_return co_await actor.SetEmoticonAsync(row.As<Talk2ExEmoticonActor>(), scope);
    default: throw std::runtime_error("no actor knows this command");
    }
}

// --- The background and the narration ---

Task<> UITalk2View::SetBgAsync(const Talk2ExSetBg& data, Scope& scope) {
    // Stopped before the wait, or a looping tween would go on writing its colour over the white
    // that is set below.
    _tweenBgColor->Stop();
    co_await ShowStorySpriteAsync(*ImageBg, data.Atlas, data.Sprite, scope);
    // White leaves the sprite's own colours as they are, whatever an earlier tween has ended on.
    ImageBg->Tint = {1, 1, 1, 1};
    ImageBg->Rectangle().Size = {float(data.Width), float(data.Height)};
}

// A cycle takes one second, whatever the row says: its Duration only tells a tween from a jump.
Task<> UITalk2View::TweenBgColorAsync(const Talk2ExTweenBgColor& data, Scope& scope) {
    // A text that can't be read as a colour counts as transparent black and doesn't stop the
    // scene.
    const auto read = [](const std::string& text) { return ReadColor(text).value_or(Color{0, 0, 0, 0}); };
    auto tween = TweenTo(ColorOf(*ImageBg), read(data.To), data.Duration > 0 ? 1 : 0);
    // With Duration 5 and Loop 3 the tween gets Loop(3) and cycles of one second. With Duration 0
    // it jumps to its end and Loop is ignored.
    if (data.Duration > 0 && data.Loop != 0) tween.Loop(data.Loop);
    // Kept before it plays, so that TweenStopBgColor or the next SetBg can stop it while this task
    // still waits.
    _tweenBgColor = tween;
    co_await tween.From(read(data.From)).Play(Clock::Game, scope);
}

// This is no coroutine: the call itself places and shows the box, and only the writing of the text
// is left to the returned task.
Task<> UITalk2View::NarrateAsync(const Talk2ExNarration& data, Scope& scope) {
    Narration->At = {data.X, data.Y};
    Narration->Object().SetLast();
    Narration->Object().SetActive(true);
    return WriteStoryTextAsync(*TextNarration, TextTable::Get(data.Ment), data.Duration, scope);
}

// The text is emptied too, so the box doesn't open with the old words next time.
void UITalk2View::CloseNarration() {
    TextNarration->Set("");
    Narration->Object().SetActive(false);
}

// --- Effects and objects ---

Task<> UITalk2View::SetFxAsync(const Talk2ExSetFx& data, Scope& scope) {
    // An ID keeps its first effect: a second row with another address changes nothing.
    if (_fxSlotCells.contains(data.ID)) co_return;
    const auto original = co_await LoadPropAsync(data.Address, scope);
    // Checked at the setup, because CopyOfFx takes this component from a copy and uses it without
    // asking.
    if (!original->Root().Get<FxAnmEventPlayerAsync>()) throw std::runtime_error(data.Address + " is no effect");
    _fxSlotCells[data.ID].Original = original;
}

// A running copy is destroyed and a new one made, so a repeated row starts the effect from its
// beginning. A copy that TweenMoveFx has made ahead is still hidden and is used as it is. The
// second CopyOfFx counts on the Ref being empty once its object is destroyed.
Task<> UITalk2View::PlayFxAsync(const Talk2ExPlayFx& data, Scope& scope) {
    if (CopyOfFx(data.ID).Object().ActiveSelf()) StopFx(data.ID);
    FxAnmEventPlayerAsync& effect = CopyOfFx(data.ID);
    UIRect::Of(effect.Object())->At = {data.X, data.Y};
    return effect.PlayAsync(Clock::Real, scope);
}

// Only the copy goes. The template stays under its ID, so the effect can be played again. Without
// a copy nothing happens, but an unknown ID throws.
void UITalk2View::StopFx(int32_t id) {
    if (const auto& copy = OnStage(_fxSlotCells, id).Copy) copy->Object().Destroy();
}

// Makes a copy when there is none, be it for a play or for a move, so callers never see an empty
// one.
FxAnmEventPlayerAsync& UITalk2View::CopyOfFx(int32_t id) {
    Effect& effect = OnStage(_fxSlotCells, id);
    if (!effect.Copy) effect.Copy = PlaceHidden(*effect.Original).Get<FxAnmEventPlayerAsync>();
    return *effect.Copy;
}

// It stands where its template puts it, not at the row's X and Y.
Task<> UITalk2View::SetObjectAsync(const Talk2ExSetObject& data, Scope& scope) {
    if (_exObjects.contains(data.ID)) co_return;
    const auto original = co_await LoadPropAsync(data.Address, scope);
    // Only the copy is kept, for an object isn't made anew from its template as an effect is.
    _exObjects[data.ID] = PlaceHidden(*original);
}

// Effects and objects share one container. A copy starts inactive: an object waits for its
// ActiveObject row, and PlayFxAsync tells by it that an effect isn't running yet.
SceneObject& UITalk2View::PlaceHidden(const Template& original) {
    SceneObject& copy = original.Root().Copy(ContainerFx.Get());
    copy.SetActive(false);
    copy.SetLayerBelow(Object().Layer);
    return copy;
}
