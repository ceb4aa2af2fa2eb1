#pragma once

// Lets rows and templates name the upkeep effects.
void AddUpkeepKinds();
