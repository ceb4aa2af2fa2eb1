#pragma once

#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "game/player/WeaponFit.h"
#include "game/player/records/ItemRecords.h"

class PlayerDataManager;
struct ActorData;

using Weapon = std::shared_ptr<EquipInfo>;

// --- Levels ---

// How many of the next levels can be paid for together. `costOf` is that of reaching one level.
int32_t AffordableLevels(int32_t level, int32_t maxLevel, LevelUpCost held,
                         const std::function<LevelUpCost(int32_t level)>& costOf);
int32_t AffordableLevels(const EquipInfo& weapon, LevelUpCost held);
int32_t AffordableLevels(const GemInfo& gem, LevelUpCost held);  // if no try fails
// The player's gold, and what there is of this material.
LevelUpCost HeldFor(const PlayerDataManager& player, int32_t materialItem);

// --- Weapons ---

// The hero whose own weapon it is, if any.
const ActorData* OwnerOf(const EquipData& weapon);
bool IsMaxGrade(const EquipData& weapon);
// The same weapon so many grades higher or lower; nothing where its family ends.
const EquipData* GradeBeside(const EquipData& weapon, int32_t steps);
// Weapons that the next grade uses up.
size_t GradeUpMaterialCount(const EquipData& weapon);

// It may be used up: nobody wears it, it isn't locked and holds no gem.
bool IsSpare(const PlayerDataManager& player, const EquipInfo& weapon);
// The spare ones of its family that haven't been picked yet, the least valuable first.
std::vector<Weapon> GradeUpMaterials(const PlayerDataManager& player, const EquipInfo& weapon,
                                     std::span<const uint32_t> alreadyPicked);
