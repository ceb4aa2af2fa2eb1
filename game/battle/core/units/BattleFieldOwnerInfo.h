#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"

// The battle's own unit, with a bare view and no abilities. It has the skills of the stage, and the effects that
// it bears count for every hero.
class BattleFieldOwnerInfo : public BattleUnitInfo {
public:
    using BattleUnitInfo::BattleUnitInfo;

    // What the same rates of each hero begin with.
    float CorrectAllSkillPeriodTimeRate = 0;
    float CorrectBattleChangeCooltimeRate = 0;

protected:
    void TakeBuild(AbilityBuild& build) override;
    void TellBuild() override;
    BattleUnitView* MakeView() override;
};
