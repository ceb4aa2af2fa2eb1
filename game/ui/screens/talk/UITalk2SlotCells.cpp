/*
 * Shows and moves the things on a story stage: actors with their bubbles and emoticons, pictures,
 * and text that is written out. A setup brings a cell into a known state, and the tween methods
 * then change one property each. They go through PlayInSlotAsync, so a new tween replaces the
 * older one in its slot instead of competing with it. Each method returns a task that lets the
 * caller wait for the effect. Actors run on real time, the fade of a picture on game time.
 */
#include "game/ui/screens/talk/UITalk2SlotCells.h"

#include <algorithm>

#include "engine/ui/UITweens.h"
#include "game/data/TextTable.h"

namespace {

// The older one stops first: a tween without length is over inside its Play.
Task<> PlayInSlotAsync(TweenSlot& slot, Tween tween, Clock clock, Scope& scope) {
    slot = tween;
    co_await tween.Play(clock, scope);
}

}  // namespace

Task<> ShowStorySpriteAsync(UIImage& image, std::string atlas, std::string sprite, Scope& scope) {
    image.ShowIconIgnoreActive(atlas, sprite);
    co_await Until([&image] { return !image.Waits(); }, scope);
}

Task<> WriteStoryTextAsync(UIText& text, std::string line, float seconds, Scope& scope) {
    // Shared with the callback, which may outlive this wait when the scope ends first.
    const auto written = std::make_shared<Signal<>>();
    text.Reveal(line, seconds, [written] { written->Set(); });
    co_await written->Wait(scope);
}

Task<> ShakeOnStageAsync(TweenSlot& slot, UIRect& rect, float strength, float seconds, int vibrato, Clock clock,
                         Scope& scope) {
    // A vibrato of 0 or less still gives one swing.
    auto shake = Shake(FieldOf(rect, &UIRect::At), strength, seconds, {.Swings = std::max(vibrato, 1)});
    return PlayInSlotAsync(slot, shake.From({}), clock, scope);
}

void UITalk2Bubble::LateUpdate() {
    constexpr float edge = 20;
    const float speaker = Object().GetAbove<UITalk2ActorSlotCell>()->Get<UIRect>()->At.X;
    // The box is placed relative to its speaker. On a canvas 1280 wide a box of 400 may stand up
    // to (1280 - 400) / 2 - 20 = 420 from the middle; for a speaker at 500 it moves by -80. A box
    // too wide for the screen gets 0 and is centred.
    const float farthest = std::max((Canvas::Fitting.X - Box->LaidOutSize().X) / 2 - edge, 0.f);
    Box->At.X = std::clamp(speaker, -farthest, farthest) - speaker;
}

// --- Actors ---

Task<> UITalk2ActorSlotCell::SetupAsync(const Talk2ExSetActor& data, Scope& scope) {
    CloseMent();
    ImageEmoticon->Object().SetActive(false);
    // Stopped before the values are reset, or a running tween would write over them.
    for (const TweenSlot* tween : {&_tweenAlpha, &_tweenMove, &_tweenScale, &_tweenRotate}) (*tween)->Stop();
    CanvasGroupRoot->Alpha = 0;
    Get<UIRect>()->At = {data.X, data.Y};
    Scale->SetLocalScale({1, 1, 1});
    Root->Object().SetLocalEuler({});
    FlipX(false);
    Object().SetLast();
    Object().SetActive(true);
    Figure->SetIdle();
    // The figure may take time to load; with Alpha at 0 this isn't seen.
    co_await Figure->ShowAsync(data.Address, scope);
}

void UITalk2ActorSlotCell::FlipX(bool isFlip) { Root->Object().SetMirrored(isFlip); }

void UITalk2ActorSlotCell::SetAnimation(const std::string& anmName) {
    // The model logs this and goes on with the next row; the figure keeps its present animation.
    if (anmName != "Idle" && anmName != "Run") throw std::runtime_error("there is no animation " + anmName);
    Figure->SetRun(anmName == "Run");
}

Task<> UITalk2ActorSlotCell::TweenAlphaAsync(const Talk2ExTweenAlphaActor& data, Scope& scope) {
    auto fade = TweenTo(AlphaOf(*CanvasGroupRoot), data.To, data.Duration);
    return PlayInSlotAsync(_tweenAlpha, fade.From(data.From), Clock::Real, scope);
}

Task<> UITalk2ActorSlotCell::TweenMoveAsync(const Talk2ExTweenMoveActor& data, Scope& scope) {
    auto move = TweenTo(FieldOf(*Get<UIRect>(), &UIRect::At), {data.ToX, data.ToY}, data.Duration);
    return PlayInSlotAsync(_tweenMove, move.From({data.FromX, data.FromY}), Clock::Real, scope);
}

Task<> UITalk2ActorSlotCell::TweenScaleAsync(const Talk2ExTweenScaleActor& data, Scope& scope) {
    auto grow = TweenTo(ScaleOf(*Scale), {data.To, data.To, 1}, data.Duration);
    return PlayInSlotAsync(_tweenScale, grow.From({data.From, data.From, 1}), Clock::Real, scope);
}

Task<> UITalk2ActorSlotCell::TweenRotateAsync(const Talk2ExTweenRotateActor& data, Scope& scope) {
    auto turn = TweenValue(data.From, data.To, data.Duration,
                           [this](float degrees) { Root->Object().SetLocalEuler({0, 0, degrees}); });
    // A turn without length can't be repeated, and a Loop of 0 plays once.
    if (data.Duration > 0 && data.Loop != 0) turn.Loop(data.Loop);
    // Even speed, so that repeated turns from 0 to 360 join without a visible halt.
    return PlayInSlotAsync(_tweenRotate, turn.Ease(eEase::Linear), Clock::Real, scope);
}

Task<> UITalk2ActorSlotCell::ShakeAsync(const Talk2ExShakeActor& data, Scope& scope) {
    return ShakeOnStageAsync(_tweenShake, *Root, data.Strength, data.Duration, data.Vibrato, Clock::Real, scope);
}

Task<> UITalk2ActorSlotCell::MentAsync(const Talk2ExMentActor& data, Scope& scope) {
    // Leaves at most one bubble open for each actor.
    CloseMent();
    UITalk2Bubble& bubble = *(data.MentType == 1 ? Ment2 : data.MentType == 2 ? Ment3 : Ment);
    TextMentName->Set(data.Name.empty() ? "" : TextTable::Get(data.Name));
    NamePlate->SetActive(!data.Name.empty());
    // The three bubbles share one plate, so it moves to the one about to open.
    NamePlate->SetParent(&bubble.Box->Object());
    bubble.Get<UIRect>()->At = {0, data.Y};
    bubble.Object().SetActive(true);
    return WriteStoryTextAsync(*bubble.TextMent, TextTable::Get(data.Ment), data.Duration, scope);
}

void UITalk2ActorSlotCell::CloseMent() {
    for (const Ref<UITalk2Bubble>& bubble : {Ment, Ment2, Ment3}) {
        // Emptied as well as hidden, so that an old line doesn't come back when the bubble next
        // opens.
        bubble->TextMent->Set("");
        bubble->Object().SetActive(false);
    }
}

Task<> UITalk2ActorSlotCell::SetEmoticonAsync(const Talk2ExEmoticonActor& data, Scope& scope) {
    const int number = ++_emoticons;
    // Hidden while the new sprite loads, or the old one would appear in the new place and size.
    ImageEmoticon->Object().SetActive(false);
    ImageEmoticon->Rectangle().At = {0, data.Y};
    ImageEmoticon->Rectangle().Size = {float(data.Width), float(data.Height)};
    co_await ShowStorySpriteAsync(*ImageEmoticon, EmoticonAtlas, data.Sprite, scope);
    ImageEmoticon->Object().SetActive(true);
    co_await Delay(data.Duration, Clock::Real, scope);
    // If a second emoticon comes while the first is still up, the count is 2 when number 1 runs
    // out, and the newer picture stays.
    if (number == _emoticons) ImageEmoticon->Object().SetActive(false);
}

// --- Pictures ---

Task<> UITalk2SubImageSlotCell::SetupAsync(const Talk2ExSetSubImage& data, Scope& scope) {
    // Placed only once the sprite is there, so the cell keeps its former place and size while it
    // loads.
    co_await ShowStorySpriteAsync(*ImageSubImage, data.Atlas, data.Sprite, scope);
    Show({data.X, data.Y}, {float(data.Width), float(data.Height)});
}

Task<> UITalk2SubImageSlotCell::SetupAsync(const Talk2ExSetSubIllustImage& data, Scope& scope) {
    const IllustRef illust = co_await LoadIllustAsync(data.Address, scope);
    ImageSubImage->Sprite = illust ? illust->Actor : nullptr;
    // Without an illustration the image is switched off, though the cell itself is still shown.
    ImageSubImage->SetEnabled(bool(ImageSubImage->Sprite));
    Show({data.X, data.Y}, {float(data.Width), float(data.Height)});
}

Task<> UITalk2SubImageSlotCell::TweenAlphaAsync(const Talk2ExTweenSubImage& data, Scope& scope) {
    auto fade = TweenTo(AlphaOf(*CanvasGroupMain), data.To, data.Duration);
    return PlayInSlotAsync(_tweenAlpha, fade.From(data.From), Clock::Game, scope);
}

void UITalk2SubImageSlotCell::Show(Vec2 at, Vec2 size) {
    // A fade still running would otherwise overwrite the full alpha set next.
    _tweenAlpha->Stop();
    CanvasGroupMain->Alpha = 1;
    Get<UIRect>()->At = at;
    ImageSubImage->Rectangle().Size = size;
    Object().SetLast();
    Object().SetActive(true);
}
