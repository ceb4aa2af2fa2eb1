#pragma once

#include "engine/base/Reactive.h"

class BattleController;
struct BattleWaveData;

// Leads a battle from wave to wave: starts each, counts its time down, sees when it is won, and after the last one
// declares the victory.
class Waves {
public:
    explicit Waves(BattleController& battle) : _battle(battle) {}

    void StartWave();   // the one that CurrentWaveRx names
    void FinishWave();  // as if it had been won
    // Counts so many seconds down while the battle is in play, in place of the last count; below 1, none.
    void SetupWaveLimitTime(float limitTime, std::function<void()> whenOver, Scope& scope);

    ReactiveProperty<int32_t> MaxWave{0};
    ReactiveProperty<int32_t> CurrentWaveRx{0};  // from 0
    int32_t CurrentWave() const { return CurrentWaveRx + 1; }
    bool IsLastWave() const { return CurrentWave() >= MaxWave; }
    int32_t ClearWave = 0;
    const BattleWaveData* CurrentBattleWaveData = nullptr;  // nothing before the first
    const BattleWaveData& CurrentRates() const;             // an empty row then

    // Seconds; it keeps its value when the wave is over.
    ReactiveProperty<float> BattleWaveLimitRemainTime{0};
    int32_t SecondsInPlay = 0;  // of this wave, also when it has no limit

private:
    void SetupWaveClock(float limit, Scope& wave);
    void SetupWaveResultCondition(Scope& wave);
    bool IsWon() const;
    Task<> NextWaveAsync();

    BattleController& _battle;
    bool _hasHeldOut = false;  // for as long as the wave asks
    bool _hasSeenBoss = false;
    ScopeSlot _wave, _clock;
};
