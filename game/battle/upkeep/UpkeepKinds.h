#pragma once

// Lets rows and templates name the upkeep effects.
void AddUpkeepKinds();

// Those of each folder.
void AddAbilityKinds();
void AddDamageKinds();
void AddStateKinds();
