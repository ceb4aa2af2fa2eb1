#pragma once

#include "game/battle/flow/BattleController.h"

// One boss after the other, or one thing to destroy. The whole deck fights from the start, and before each wave
// it gets a breath and fresh drops.
class BossRushBattleController final : public BattleController {
public:
    static constexpr double WaitTimeFirstWave = 1, WaitTimeNextWave = 1;  // seconds

    explicit BossRushBattleController(Services& services) : BattleController(services) {}

    void CreateDefaultCharacters() override { Party.CreateWholeDeck(); }
    Task<> BeginWaveAsync() override;
    void Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how) override;

    // For the tutorial, which stops time around them: the camera flies to what is to be destroyed, and back.
    Task<> StartTutorialBattleDestroy1Async(Scope& scope);
    Task<> StartTutorialBattleDestroy2Async(Scope& scope);

private:
    ScopeSlot _tutorialLook;
};
