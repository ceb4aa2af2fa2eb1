/*
 * Plays a story scene from its table rows, between covering the screen and giving everything back.
 * OpenAsync passes the cover to a new showing and waits for it to close; WhenOpenView then walks
 * the rows. PerformAsync handles pauses, cover, visibility and sound itself and gives other
 * commands to the stage. Two scopes divide the work: a skip ends Script and so the walk, while
 * Life carries the stage's work until the showing closes.
 */
#include "game/ui/screens/talk/UITalk2Model.h"

#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "engine/graphics/GraphicAssets.h"
#include "engine/scene/TemplateAssets.h"
#include "game/core/SoundController.h"
#include "game/data/TalkTables.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/talk/AskToSkip.h"
#include "game/ui/screens/talk/UITalk2SlotCells.h"

namespace {

template <class T>
Task<> KeepLoadedAsync(std::string address, Scope& scope) {
    // Lets rows that need no asset, or name none, pass straight through.
    if (address.empty()) co_return;
    co_await HoldAsync(Service<Assets>().LoadAsync<const T>(std::move(address), scope), scope);
}

// So that rows which don't wait still begin in their order.
Task<> LoadAheadAsync(const Talk2Data& row, Scope& scope) {
    using enum eTalk2ActionType;
    switch (row.TalkActionType) {
    case SetBg: return KeepLoadedAsync<Atlas>(row.As<Talk2ExSetBg>().Atlas, scope);
    case SetSubImage: return KeepLoadedAsync<Atlas>(row.As<Talk2ExSetSubImage>().Atlas, scope);
    case EmoticonActor: return KeepLoadedAsync<Atlas>(UITalk2ActorSlotCell::EmoticonAtlas, scope);
    case SetSubIllustImage: return KeepLoadedAsync<Template>(row.As<Talk2ExSetSubIllustImage>().Address, scope);
    case SetFx: return KeepLoadedAsync<Template>(row.As<Talk2ExSetFx>().Address, scope);
    case SetObject: return KeepLoadedAsync<Template>(row.As<Talk2ExSetObject>().Address, scope);
    default: return KeepLoadedAsync<Template>({}, scope);
    }
}

}  // namespace

UITalk2Model::Showing::Showing(int32_t talkGroup, Guard cover) : DataGroup(talkGroup), Cover(std::move(cover)) {
    // Runs whichever way the showing closes, so a scene cut short doesn't leave the screen
    // covered.
    Life.WhenEnds([this] {
        if (!IsCoverKept) Cover.Drop();
    });
}

Task<> UITalk2Model::OpenAsync(int32_t talkGroup, Scope& scope) {
    if (scope.Ended()) throw Cancelled();
    // Asked before the cover is taken, so an unknown group doesn't darken the screen for nothing.
    if (!Service<Talk2Table>().FirstOfGroup(talkGroup)) co_return;
    Guard cover = co_await Service<UITransitionModel>().CoverAsync(scope);
    co_await WhileOpenAsync(Service<UIController>().Open<UITalk2Model>(talkGroup, std::move(cover)), scope);
}

Task<> UITalk2Model::WhenOpenView(Showing& it) {
    // The earlier track is noted here, before any row can change it. If BGM_Lobby was on and the
    // scene plays another, the names differ and BGM_Lobby returns. After silence both names can be
    // empty while the scene's track loads; HasOwnBGM then tells that it must be stopped.
    it.Life.WhenEnds([this, &it, earlier = _sound.GetCurrentBgm()] {
        // A track that is still being loaded sounds like silence.
        const bool hasChanged = earlier != _sound.GetCurrentBgm() || (earlier.empty() && it.HasOwnBGM);
        if (hasChanged && !it.IsBGMKeepClosed) PlayBgm(earlier);
    });
    // Rows need the stage, which is null until the view is there.
    co_await Until([&it] { return it.Stage != nullptr; }, it.Script);
    const auto rows = Service<Talk2Table>().OfGroup(it.DataGroup);
    for (const Talk2Data* row : rows) {
        if (row == rows.back()) it.SkipBox.End();
        co_await PlayRowAsync(it, *row);
    }
    // Reached only when the rows have run out. After a skip, Cancelled leaves the loop and
    // ProcessSkipAsync closes the showing.
    it.Close();
}

Task<> UITalk2Model::PlayRowAsync(Showing& it, const Talk2Data& row) {
    co_await LoadAheadAsync(row, it.Life);
    // The loading belongs to Life and isn't stopped by a skip, so the end of the script has to be
    // checked afterwards.
    if (it.Script.Ended()) throw Cancelled();
    // Waiting for a tap includes waiting for the finish. An endless row is never waited for, or
    // the scene would stand still.
    if ((row.IsWaitForFinish || row.IsWaitForClick) && !row.IsEndless())
        co_await TryToPerformAsync(it, row);
    else
        it.Script.Start(TryToPerformAsync(it, row));
    if (it.Script.Ended()) throw Cancelled();
    if (!row.IsWaitForClick) co_return;
    it.Cover.Drop();  // nobody could tap through it
    // Listening starts only now, so taps made while the row was at work are lost.
    co_await Next(it.OnClickScreen, it.Script);
}

// A broken row counts as finished: the player gets the rest of the scene.
Task<> UITalk2Model::TryToPerformAsync(Showing& it, const Talk2Data& row) {
    try {
        co_await PerformAsync(it, row);
    } catch (const std::runtime_error& fault) {
        LogError(Format("Row {0} of scene {1} is skipped: {2}", row.Index, row.Group, fault.what()));
    }
}

Task<> UITalk2Model::PerformAsync(Showing& it, const Talk2Data& row) {
    using Command = eTalk2ActionType;
    switch (row.TalkActionType) {
    case Command::Delay: co_await Delay(row.As<Talk2ExDelay>().Duration, Clock::Real, it.Script); break;
    case Command::OpenTransition: co_await LiftCoverAsync(it, it.Script); break;
    case Command::CloseTransition: it.Cover = co_await _transition.CoverAsync(it.Script); break;
    case Command::FinishTransition: co_await VanishAsync(it, it.Script); break;
    case Command::SetVisibleView: it.IsCompleteLoading = row.As<Talk2ExSetVisibleView>().Visible; break;
    case Command::PlaySfx: SFX::Play(row.As<Talk2ExPlaySfx>().Address); break;
    case Command::PlayBGM:
        it.HasOwnBGM = true;
        // The latest PlayBGM row decides whether the music outlives the scene.
        it.IsBGMKeepClosed = row.As<Talk2ExPlayBGM>().KeepClosed;
        PlayBgm(row.As<Talk2ExPlayBGM>().Address);
        break;
    // On Life rather than Script, so that figures keep moving after a skip until the cover hides
    // them.
    default: co_await it.Stage->PerformAsync(row, it.Life);
    }
}

void UITalk2Model::On(Showing& it, eEventType event) {
    if (event == eEventType::Next) it.OnClickScreen.Execute();
    if (event == eEventType::Skip) it.Life.Start(ProcessSkipAsync(it));
}

bool UITalk2Model::OnEscape(Showing& it) {
    On(it, eEventType::Skip);
    return true;
}

// The scene goes on while the player decides. A yes ends the script; the stage stays until the cover hides it.
Task<> UITalk2Model::ProcessSkipAsync(Showing& it) {
    const Guard skipping = it.Busy("Skip");
    if (!co_await AskToSkipAsync(_ui, it.SkipBox.Renew(it.Life))) co_return;
    // Before the cover is taken, so that no further row can start and lift it again. What follows
    // has to run on Life.
    it.Script.End();
    co_await VanishAsync(it, it.Life);
    it.Close();
}

Task<> UITalk2Model::LiftCoverAsync(Showing& it, Scope& scope) {
    it.Cover.Drop();
    return _transition.LiftedAsync(scope);
}

// The stage goes below the cover, which then lifts from the screens beneath.
Task<> UITalk2Model::VanishAsync(Showing& it, Scope& scope) {
    it.Cover = co_await _transition.CoverAsync(scope);
    it.IsCompleteLoading = false;
    // With IsCoverKept the guard stays in the showing, for the opener to take.
    if (!it.IsCoverKept) co_await LiftCoverAsync(it, scope);
}

void UITalk2Model::PlayBgm(const std::string& address) {
    constexpr float fadeSeconds = 0.3f;
    // An empty address means silence, which is also how a scene that began without music gives it
    // back.
    if (address.empty())
        _sound.StopBgm();
    else
        _sound.PlayBgm(address, MusicTransition::CrossFade, fadeSeconds);
}
