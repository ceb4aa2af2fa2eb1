#pragma once

// Lets rows name the upkeep effects.
void AddUpkeepKinds();

// Those of each file.
void AddAbilityKinds();
void AddMeasuredAbilityKinds();
void AddSkillUpkeepKinds();
void AddAttackFactorKinds();
void AddDefenseKinds();
void AddDamageKinds();
void AddZoneKinds();
void AddControlKinds();
void AddManaKinds();
void AddStateKinds();
void AddSurvivalKinds();
