/*
 * Runs the cycle of waves. StartWave renews the wave's scope, which holds both the countdown and
 * the per-frame check for victory; whichever is done first ends that scope through FinishWave or
 * loses the battle. FinishWave then either shows the result or runs NextWaveAsync on the fight's
 * scope, as the wave's own is already over.
 */
#include "game/battle/flow/waves/Waves.h"

#include "engine/base/Services.h"
#include "game/battle/flow/BattleController.h"

void Waves::StartWave() {
    Scope& wave = _wave.Renew(_battle.Fight);
    const std::vector<int32_t> waves = _battle.GetBattleWaves();
    _battle.Party.StartSkillLaunchers();
    // MaxWave must not exceed the length of the wave list, which is indexed below.
    if (CurrentWaveRx >= MaxWave) return;

    // Readying has seen that it is there.
    const BattleWaveData& row = *Service<BattleWaveTable>().Find(waves[size_t(CurrentWaveRx.Value())]);
    // Set before the clock and the win condition, which read it without a null test.
    CurrentBattleWaveData = &row;
    if (row.CameraOrthoSize > 0) _battle.Camera.RestAt(float(row.CameraOrthoSize));
    _battle.Spawners.SpawnEnemys(row.EnemyRegenGroup);

    if (const std::optional<float> limit = _battle.WaveLimitTime(row)) SetupWaveClock(*limit, wave);
    SetupWaveResultCondition(wave);
    _battle.PublishBattleEvent({.Kind = eBattleEvent::NextWave, .CurrentWave = CurrentWaveRx});
}

const BattleWaveData& Waves::CurrentRates() const {
    static const BattleWaveData none;
    return CurrentBattleWaveData ? *CurrentBattleWaveData : none;
}

// A wave that asks to hold out for as long as its clock runs is won with the clock's last second.
void Waves::SetupWaveClock(float limit, Scope& wave) {
    const BattleWaveData& row = *CurrentBattleWaveData;
    const float holdOut = row.BattleWaveWinConditionValue1;
    // Holding out 60 seconds with a limit of 60 ends won; 90 with a limit of 60 ends lost.
    const bool endsWon =
        row.BattleWaveWinCondition == eBattleWaveWinCondition::Time && holdOut >= 0 && holdOut <= limit;
    SetupWaveLimitTime(limit, [this, endsWon] { endsWon ? FinishWave() : _battle.Defeat.Lose(); }, wave);
}

void Waves::SetupWaveLimitTime(float limitTime, std::function<void()> whenOver, Scope& scope) {
    Scope& clock = _clock.Renew(scope);
    const bool hasLimit = limitTime >= 1;
    BattleWaveLimitRemainTime = hasLimit ? limitTime : 0;
    SecondsInPlay = 0;

    const auto tick = [this, hasLimit, whenOver, &clock](int) {
        if (!_battle.IsInPlay()) return;
        SecondsInPlay++;
        if (!hasLimit) return;
        // A fraction takes a whole tick: 2.5 goes to 1.5, 0.5 and -0.5, and is over with the
        // third.
        BattleWaveLimitRemainTime = BattleWaveLimitRemainTime - 1;
        if (BattleWaveLimitRemainTime > 0) return;
        clock.End();
        whenOver();
    };
    Every(1, Clock::Game, tick, clock);
}

void Waves::SetupWaveResultCondition(Scope& wave) {
    _hasHeldOut = _hasSeenBoss = false;
    const float holdOut = CurrentBattleWaveData->BattleWaveWinConditionValue1;
    if (holdOut >= 0) After(holdOut, Clock::Game, [this] { _hasHeldOut = true; }, wave);

    const auto watch = [this] {
        // Remembered, because the list is empty both before the boss comes and after it has died.
        _hasSeenBoss |= !_battle.Bosses.BossInfos.empty();
        if (_battle.State == eBattleState::Playing && IsWon()) FinishWave();
    };
    EachFrame(Phase::End, watch, wave);
}

bool Waves::IsWon() const {
    const auto areGone = [](const auto& units) { return std::ranges::all_of(units, &BattleUnitInfo::IsDisposed); };
    switch (CurrentBattleWaveData->BattleWaveWinCondition) {
    // Enemies alone would not do: before the first arrival the list can be empty, which counts as
    // all gone.
    case eBattleWaveWinCondition::AllDie: return _battle.Spawners.IsComplete() && areGone(_battle.EnemyInfos);
    case eBattleWaveWinCondition::Time: return _hasHeldOut;
    case eBattleWaveWinCondition::BossDie:
        return _hasSeenBoss && _battle.Bosses.BossInfos.empty() && !_battle.Bosses.IsSpawningBoss();
    default: return false;
    }
}

void Waves::FinishWave() {
    // The clock and the watch can both get here; the second call must not count the wave twice.
    if (!_wave.Active()) return;
    _wave.End();
    _battle.Spawners.WhenFinishWave();
    ClearWave++;
    if (IsLastWave()) return _battle.CallFinishUI(true);
    _battle.Run(NextWaveAsync(), _battle.Fight);
}

Task<> Waves::NextWaveAsync() {
    co_await _battle.BetweenWavesAsync();
    // Until this step, CurrentWave still names the finished wave.
    CurrentWaveRx = CurrentWaveRx + 1;
    co_await _battle.BeginWaveAsync();
}
