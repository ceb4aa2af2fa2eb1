#pragma once

#include <cstdint>
#include <string>

struct EquipData;
struct EquipInfo;
struct GemInfo;

// What the screens of gear say in the same words.

std::string LevelText(int32_t level);                           // Lv.12
std::string NextLevelText(int32_t level);                       // the same, in the colour of what is to come
std::string GainedLevelText(int32_t level, int32_t prevLevel);  // Lv.15(+3)
std::string PowerText(int32_t battlePoint);
std::string GemNameText(const GemInfo& gem);  // with its level

// What the weapon's option does when it has the grade of that row.
std::string WeaponOptionText(const EquipInfo& weapon, const EquipData& grade);
