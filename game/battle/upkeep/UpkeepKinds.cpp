/*
 * Runs the eleven registering functions in turn, so that callers need just this one call.
 */
#include "game/battle/upkeep/UpkeepKinds.h"

void AddUpkeepKinds() {
    AddAbilityKinds();
    AddMeasuredAbilityKinds();
    AddSkillUpkeepKinds();
    AddAttackFactorKinds();
    AddDefenseKinds();
    AddDamageKinds();
    AddZoneKinds();
    AddControlKinds();
    AddManaKinds();
    AddStateKinds();
    AddSurvivalKinds();
}
