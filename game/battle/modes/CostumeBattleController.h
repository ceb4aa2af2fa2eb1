#pragma once

#include "game/battle/flow/BattleController.h"

// The dressing room. After two opening waves one boss rises again where it fell, wave after wave, while a single
// clock runs down. Every wave that is cleared pays.
class CostumeBattleController final : public BattleController {
public:
    explicit CostumeBattleController(Services& services) : BattleController(services) {}

    void NameNeeds(BattleNeeds& needs) const override;
    bool OffersAutoMode() const override;
    eLocalSettingType AutoModeSetting() const override;
    BattleHudProfile HudProfile() const override { return {.HasWaveTrack = false}; }

    std::optional<float> WaveLimitTime(const BattleWaveData& wave) const override;
    Task<> BetweenWavesAsync() override;

    Vec2 GetSpawnBossPosition(const EnemyRegenData& row) override;
    Task<> ShowBossCutSceneUIAsync(BattleUnitInfo& boss, Scope& scope) override;
    Task<> PlaySpawnBossFxAsync(BattleUnitInfo& boss, Scope& scope) override;
    Task<> WaitForBossSpawnAsync(Scope& scope) override;
    Task<> LastBossDieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill,
                            Scope& scope) override;

    Task<std::optional<BattleResult>> SendResultAsync() override;

private:
    bool IsReviveWave() const { return Waves.CurrentWaveRx >= 2; }
    Task<> PlayRespawnFxAsync(Guard closeUp, std::shared_ptr<Signal<>> goesOn, Scope& scope);

    std::optional<Vec2> _bossDiePosition;
    bool _isRespawning = false;
};
