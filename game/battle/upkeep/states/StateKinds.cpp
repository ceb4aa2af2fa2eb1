#include "game/battle/upkeep/Rows.h"
#include "game/battle/upkeep/UpkeepKinds.h"

// States that a unit is in, and what makes a hero better at causing them.
namespace {

void Freezes(const UpkeepEffect&, AbilityBuild& to) {
    to.IsFreezing = true;
    to.IsCantMove = true;
}

void OneEmber(const UpkeepEffect& it, AbilityBuild& to) {
    to.Ember++;
    to.EmberSkillData = it.Context.Skill;
    to.EmberCaster = it.Context.Owner;
}

}  // namespace

void AddStateKinds() {
    using To = AbilityBuild;
    static constexpr UpkeepKind kinds[] = {
        {.Name = "FreezingUpkeepEffect", .Gives = Freezes},
        {.Name = "FreezingTriggerUpkeepEffect", .Gives = Adds<&To::FreezingTrigger>},
        {.Name = "FreezingCriticalDamageUpkeepEffect", .Gives = Adds<&To::FreezingCriticalDamage>},
        {.Name = "CorrectFreezingTimeRateUpkeepEffect", .Gives = Adds<&To::CorrectFreezingTimeRate>},
        {.Name = "SuperArmorUpkeepEffect", .Gives = Sets<&To::IsSuperArmor>},
        {.Name = "EmberUpkeepEffect", .Gives = OneEmber}};
    AddUpkeepKinds(kinds);
}
