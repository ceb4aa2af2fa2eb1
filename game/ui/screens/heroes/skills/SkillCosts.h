#pragma once

#include <cstdint>

// Skills are raised with one material. The row of a level holds what the way to the next one costs.

int32_t MaxSkillLevel(int32_t skillGroup);
int32_t CostOfSkillLevels(int32_t skillGroup, int32_t from, int32_t levels);
// How many levels that much material pays for; never beyond the last.
int32_t AffordableSkillLevels(int32_t skillGroup, int32_t from, int32_t material);
