#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/data/CostumeTables.h"
#include "game/player/records/ItemRecords.h"

class PlayerDataManager;
struct CharacterInfo;

using OwnedCostume = std::shared_ptr<CostumeInfo>;
using CostumeRows = std::vector<const CostumeData*>;

// The costume of that line in that grade, if it has one.
const CostumeData* CostumeOf(int32_t group, eCostumeGrade grade);
// Those that chance can bring, in the order of their table.
CostumeRows ObtainableCostumes(eCostumePos position, eCostumeGrade grade);
// What its option does; nothing when there is no such effect.
std::string OptionText(const CostumeInfo& costume);

// Together with what the hero wears in the other place, it completes its set.
bool IsSetActive(const PlayerDataManager& player, const CharacterInfo& hero, const CostumeData& costume);

// The others of its place and grade that nobody wears.
std::vector<OwnedCostume> MergeMaterials(const PlayerDataManager& player, const CostumeInfo& base);
// A few of those that a merge may bring, by chance: up to two of each grade that is no lower.
CostumeRows MergePreviews(const CostumeData& base);
