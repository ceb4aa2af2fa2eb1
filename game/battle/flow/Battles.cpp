/*
 * Takes the player into a battle and back to the lobby, in coroutines that run in _life behind a
 * covered screen. StartAsync swaps the old battle for the new one and readies it; an error there
 * goes on to ReturnAsync, where LeaveAsync ends too. The flag _isChanging turns away a start or a
 * leave while another is under way, but Close and Quit don't ask it.
 */
#include "game/battle/flow/Battles.h"

#include "game/core/CRandom.h"
#include "game/core/SoundController.h"
#include "game/core/TimeController.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/player/records/DeckInfo.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/IScenes.h"
#include "game/ui/framework/stack/UITransitionModel.h"

Battles::Battles(Services& services, UIController& ui, UITransitionModel& transition, UIMessageBoxModel& boxes)
    : _services(services),
      _ui(ui),
      _transition(transition),
      _boxes(boxes) {}

void Battles::Start(std::shared_ptr<BattleController> battle, BattleOrder order) {
    if (!_isChanging) _life.Start(StartAsync(std::move(battle), std::move(order)));
}

void Battles::Leave() {
    if (_current && !_isChanging) _life.Start(LeaveAsync(false));
}

void Battles::Fail() {
    if (_current && !_isChanging) _life.Start(LeaveAsync(true));
}

void Battles::Close() {
    // Moved out first, so that Current() is null while the battle closes and a second Close finds
    // nothing.
    const std::shared_ptr<BattleController> battle = std::move(_current);
    if (!battle) return;
    battle->Close();
    FrameLoop::Current().KeepUntilIdle(battle, battle->Life);
}

void Battles::Quit() {
    // The coroutines end first, or a start under way could set _current again after the Close.
    _life.End();
    Close();
}

Guard Battles::Change() {
    _isChanging = true;
    return Guard([this] { _isChanging = false; });
}

Task<> Battles::StartAsync(std::shared_ptr<BattleController> battle, BattleOrder order) {
    Guard changing = Change();
    const auto* lesson = dynamic_cast<const StageData*>(order.Stage);
    if (lesson && !lesson->TipExplain.empty()) _transition.Tip = TextTable::Get(lesson->TipExplain);
    Guard cover = co_await _transition.CoverAsync(_life);
    co_await _services.Get<IScenes>().RestoreContentAsync(_life);
    _ui.CloseAll();
    Close();
    _services.Get<IScenes>().OpenBattle();
    _current = battle;
    StageAfterAction = eStageAfterAction::None;
    // Read before the order is moved into ReadyAsync. A missing deck gets this far, as it is
    // refused only there.
    LastSquad = order.Deck ? order.Deck->GetOwnGroups() : std::vector<int32_t>();

    const uint64_t seed = Seed ? *Seed : uint64_t(CRandom.Range(0, std::numeric_limits<int32_t>::max()));
    const auto ready = co_await Settle(battle->ReadyAsync(std::move(order), seed));
    if (ready.Error) {
        ReportError(ready.Error);
        // Gives up this coroutine's share, or the battle would live on until the player has
        // answered the box.
        battle.reset();
        co_await ReturnAsync(std::move(cover), true);
    }
    // Neither ready nor failed, as when the battle was closed while it loaded.
    if (!ready) co_return;
    cover.Drop();
    co_await _transition.LiftedAsync(battle->Life);
    // Dropped before Play, so that Leave and Fail work from the first moment of play.
    changing.Drop();
    battle->Play();
}

Task<> Battles::LeaveAsync(bool hasFailed) {
    const Guard changing = Change();
    _current->Life.Hold(_current->Game.Time.AddScale(0));
    _current->Game.Sound.StopBgm(UITransitionModel::Seconds);  // or it would swell as the pause lets go of it
    co_await ReturnAsync(co_await _transition.CoverAsync(_life), hasFailed);
}

Task<> Battles::ReturnAsync(Guard cover, bool hasFailed) {
    Close();
    _ui.CloseAll();
    if (hasFailed)
        co_await _boxes.AskAsync({.Title = TextTable::Get("UI_Battle_Failed_Title"),
                                  .Text = TextTable::Get("UI_Battle_Failed_Content"),
                                  .Above = eOrderFrom::Overlay},
                                 _life);
    _services.Get<IScenes>().OpenLobby(std::move(cover));
}
