#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"

// A creature that a hero has summoned. It fights with its master's abilities, and dies with its time or its
// master.
class BattleHeroSummonInfo : public BattleUnitInfo {
public:
    using BattleUnitInfo::BattleUnitInfo;

    // Set before FirstBuild.
    BattleHeroInfo* Master = nullptr;
    const SkillData* MasterSkillData = nullptr;
    float UpkeepTime = 0;     // seconds; 0 or less is no limit
    int64_t MaxHPFactor = 1;  // times its master's, with which it starts
    Decimal AttackFactor = 1;

    BattleHeroSummonInfo* AsSummon() override { return this; }
    void FirstBuild() override;
    Decimal GetAbilityValue(eAbilityType type) const override;

protected:
    void TakeBuild(AbilityBuild& build) override { _states.DelayDie = build.DelayDie; }
    void TellBuild() override {}

private:
    void Die();
};
