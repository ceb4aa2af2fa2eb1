#pragma once

#include "game/battle/flow/BattleController.h"

// The whole deck keeps an object alive until one clock has run out. The waves have none of their own.
class DefenseBattleController final : public BattleController {
public:
    static constexpr int32_t TutorialItem = 8010;

    explicit DefenseBattleController(Services& services) : BattleController(services) {}

    void NameNeeds(BattleNeeds& needs) const override;
    void CreateDefaultCharacters() override { Party.CreateWholeDeck(); }
    void ReadyMode() override;
    BattleHudProfile HudProfile() const override { return {.HasWaveTrack = false, .HasBossRow = false}; }

    Task<> PlayBattle() override;
    std::optional<float> WaveLimitTime(const BattleWaveData&) const override { return {}; }
    int32_t CalcBattleScore() const override;

    // Nothing when the stage names an actor that has no row.
    BattleUnitInfo* GetDefenseObject() const override { return _defenseObject; }
    void Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) override;

    // For the tutorial: the item that mends the object, where the last enemy fell.
    BattleDropItemInfo* DropTutorialItem();

private:
    const StageDefenseData& DefenseData() const;
    Task<> LoseObjectAsync(BattleUnitInfo* attacker);
    Task<> PlayStageSuccessFxAsync();

    BattleHeroInfo* _defenseObject = nullptr;
    Vec2 _tutorialPosition;
};

// Lets rows name the effect that heals the object.
void AddDefenseModeKinds();
