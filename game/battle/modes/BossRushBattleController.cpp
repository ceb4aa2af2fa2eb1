/*
 * Paces the waves of a battle and gives a tutorial its camera work. BeginWaveAsync waits and then
 * starts a wave, while Die asks for the tutorial when an enemy falls on a Destroy stage. The two
 * tutorial tasks share _tutorialLook: the first holds the lent camera there and the second ends
 * that hold, so they have to run in this order.
 */
#include "game/battle/modes/BossRushBattleController.h"

#include "game/data/TutorialType.h"

Task<> BossRushBattleController::BeginWaveAsync() {
    const bool isFirst = Waves.CurrentWaveRx == 0;
    if (!isFirst) Drops.SetStageStartDropItems();
    co_await Delay(isFirst ? WaitTimeFirstWave : WaitTimeNextWave, Clock::Game, Fight);
    Waves.StartWave();
    // Skills that answer a new wave do so twice here.
    if (!isFirst) PublishBattleEvent({.Kind = eBattleEvent::NextWave, .CurrentWave = Waves.CurrentWaveRx});
}

void BossRushBattleController::Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) {
    BattleController::Die(attacker, unit, how);
    if (unit.UnitType == eUnitType::Enemy && GetStageData()->StageType == eStageType::Destroy)
        AskForTutorial(eTutorialType::BattleDestroy, this);
}

Task<> BossRushBattleController::StartTutorialBattleDestroy1Async(Scope& scope) {
    constexpr float flight = 0.75f;
    _tutorialLook.Renew(scope).Hold(Camera.Lend());
    // Without a boss the camera flies to the hero instead.
    const BattleUnitInfo* target = Bosses.BossInfos.empty() ? HeroInfo.Value() : *Bosses.BossInfos.begin();
    Camera.SetVCamBodyDamping({0, 0});
    Camera.MoveVCam(target->PositionCenter(), flight, Clock::Real);
    Camera.ChangeOrthoSize(10, 0, Clock::Real);
    co_await Delay(flight, Clock::Real, scope);
}

Task<> BossRushBattleController::StartTutorialBattleDestroy2Async(Scope& scope) {
    _tutorialLook.End();
    co_await Delay(0.3, Clock::Real, scope);  // until its size is back
}
