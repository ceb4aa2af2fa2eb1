/*
 * Works out what the player can do with gear, without changing any of it. The level counts for
 * weapons and gems only supply the costs to one shared loop. The list of materials rests on
 * IsSpare, so a weapon that is worn, locked or set with a gem is never offered.
 */
#include "game/ui/screens/gear/shared/GearRules.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/data/ActorTables.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"

// Pays level by level out of its own copy of `held` and stops at the first level that either gold
// or material can't cover. From level 3 with 100 gold, ample material and costs of 40, 50 and 60
// gold, two levels leave 10, so the answer is 2. At `maxLevel` or above it is 0.
int32_t AffordableLevels(int32_t level, int32_t maxLevel, LevelUpCost held,
                         const std::function<LevelUpCost(int32_t level)>& costOf) {
    int32_t reached = level;
    for (; reached < maxLevel; reached++) {
        // A cost belongs to the level it leads to: the step from 3 to 4 asks for that of 4.
        const LevelUpCost cost = costOf(reached + 1);
        if (cost.Gold > held.Gold || cost.Material > held.Material) break;
        held.Gold -= cost.Gold;
        held.Material -= cost.Material;
    }
    return reached - level;
}

int32_t AffordableLevels(const EquipInfo& weapon, LevelUpCost held) {
    return AffordableLevels(weapon.Level, EquipInfo::GetMaxLevel(), held, [&weapon](int32_t level) {
        return LevelUpCost{weapon.GetLevelUpGoldCount(level), weapon.GetLevelUpMaterialCount(level)};
    });
}

int32_t AffordableLevels(const GemInfo& gem, LevelUpCost held) {
    return AffordableLevels(gem.Level, GemInfo::GetMaxLevel(), held, [&gem](int32_t level) {
        // The material count takes no level, so it is the same at each step; the gold varies with
        // the level.
        return LevelUpCost{gem.GetLevelUpGoldCount(level), GemInfo::GetLevelUpMaterialCount()};
    });
}

LevelUpCost HeldFor(const PlayerDataManager& player, int32_t materialItem) {
    return {player.Items->GetItemCount(ItemTable::GOLD_INDEX), player.Items->GetItemCount(materialItem)};
}

const ActorData* OwnerOf(const EquipData& weapon) {
    // A group of 0 means that the weapon is no hero's own.
    return weapon.SpecialActorGroup ? Service<ActorTable>().FirstOfGroup(weapon.SpecialActorGroup) : nullptr;
}

bool IsMaxGrade(const EquipData& weapon) { return weapon.Grade >= eEquipGrade::Epic; }

const EquipData* GradeBeside(const EquipData& weapon, int32_t steps) {
    // Compares grades by number, so it relies on them being consecutive: one step up from 2 finds
    // 3 and nothing else. Negative steps look for lower grades.
    for (const EquipData* row : Service<EquipTable>().OfGroup(weapon.Group))
        if (int32_t(row->Grade) == int32_t(weapon.Grade) + steps) return row;
    return nullptr;
}

// A grade numbered 0 takes 1 weapon, and one numbered 2 takes 3.
size_t GradeUpMaterialCount(const EquipData& weapon) { return size_t(weapon.Grade) + 1; }

bool IsSpare(const PlayerDataManager& player, const EquipInfo& weapon) {
    return !weapon.IsLock && !weapon.IsGemEquipped() && !player.Heroes->GetEquipCharacterInfo(weapon);
}

std::vector<Weapon> GradeUpMaterials(const PlayerDataManager& player, const EquipInfo& weapon,
                                     std::span<const uint32_t> alreadyPicked) {
    std::vector<Weapon> materials;
    for (const auto& [uniqueIndex, other] : player.Items->GetAllEquipInfos()) {
        // The grade isn't compared, so kin of a higher grade is listed too; the grade-up popup
        // asks before it uses one.
        const bool isKin =
            other->Data->EquipPart == eEquipPart::Weapon && other->Data->Group == weapon.Data->Group;
        const bool isTaken = uniqueIndex == weapon.UniqueIndex || std::ranges::count(alreadyPicked, uniqueIndex);
        if (isKin && !isTaken && IsSpare(player, *other)) materials.push_back(other);
    }
    // The level counts only within a grade: grade 1 at level 20 comes before grade 2 at level 1.
    StableSort(materials, [](const Weapon& it) { return std::pair(it->Data->Grade, it->Level); });
    return materials;
}
