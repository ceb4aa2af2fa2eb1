/*
 * Collects what the effects on the stage's own unit add up to. TellBuild then rebuilds the heroes,
 * because their own builds read the rates kept here.
 */
#include "game/battle/core/units/BattleFieldOwnerInfo.h"

#include "game/battle/core/CommonBattleController.h"

void BattleFieldOwnerInfo::TakeBuild(AbilityBuild& build) {
    CorrectAllSkillPeriodTimeRate = build.CorrectAllSkillPeriodTimeRate;
    CorrectBattleChangeCooltimeRate = build.CorrectBattleChangeCooltimeRate;
    _factors = build;
    // The critical chance is the one factor not kept.
    _factors.CriticalChanceRate = {};
}

void BattleFieldOwnerInfo::TellBuild() {
    for (BattleUnitInfo* hero : UnitList::Of(Battle.HeroInfos)) hero->RebuildAbility();
}

BattleUnitView* BattleFieldOwnerInfo::MakeView() {
    return &Battle.Root().AddChild("BattleFieldOwnerView").Add<BattleUnitView>();
}
