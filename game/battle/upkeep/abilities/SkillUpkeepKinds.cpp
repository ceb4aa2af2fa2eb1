/*
 * Registers the upkeep effects on skills as a table that ties each name to a function writing into
 * the AbilityBuild. Most rows only point Adds or Sets at one member of the build; the rate for a
 * single skill group needs a function of its own, since it takes both factors.
 */
#include "game/battle/upkeep/KindRows.h"
#include "game/battle/upkeep/UpkeepKinds.h"

// Effects on a hero's skills: their levels, their cooldowns, their hits.
namespace {

// The first factor names a skill group, the second is the rate.
void PeriodOfGroup(const UpkeepEffect& it, AbilityBuild& to) {
    // To() makes a whole number of the group: factors 3 and 0.2 pass the rate 0.2 for group 3.
    to.AddCorrectSkillPeriodTimeRate(it.Data().EffectFactor.To(), it.Data().EffectFactor2.ToFloat());
}

}  // namespace

void AddSkillUpkeepKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "SpecialSkillLevelUpUpkeepEffect", .Gives = Adds<&To::SpecialSkillLevelUp>},
        {.Name = "PassiveSkillLevelUpUpkeepEffect", .Gives = Adds<&To::PassiveSkillLevelUp>},
        {.Name = "PartyPassiveSkillLevelUpUpkeepEffect", .Gives = Adds<&To::PartyPassiveSkillLevelUp>},
        {.Name = "OnFieldSkillLevelUpUpkeepEffect", .Gives = Adds<&To::OnFieldSkillLevelUp>},
        {.Name = "CorrectSkillPeriodTimeRateUpkeepEffect", .Gives = PeriodOfGroup},
        {.Name = "CorrectAllSkillPeriodTimeRateUpkeepEffect", .Gives = Adds<&To::CorrectAllSkillPeriodTimeRate>},
        {.Name = "CorrectBattleChangeCooltimeRateUpkeepEffect",
         .Gives = Adds<&To::CorrectBattleChangeCooltimeRate>},
        {.Name = "MERApplySkillEffectFullTargetCountUpkeepEffect",
         .Gives = Sets<&To::IsMERApplySkillEffectFullTargetCount>}};
    AddUpkeepKinds(kinds);
}
