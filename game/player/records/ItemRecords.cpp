/*
 * Works out names, battle points and upgrade prices for equipment, gems, cards and costumes from
 * their table row and present level. Prices for a single level go through Scale; Sum adds them up
 * for several levels of equipment or cards. A record whose Data is null has an empty name and
 * costs nothing, so callers must not take a price of 0 for an offer.
 */
#include "game/player/records/ItemRecords.h"

#include <algorithm>
#include <cmath>

#include "game/data/CostumeTables.h"
#include "game/data/GearTables.h"

namespace {

// Rounds down after multiplying as float. Callers widen to 64 bits first so that level times
// factor can't overflow on the way.
int32_t Scale(int64_t value, float factor) { return int32_t(std::floor(float(value) * factor)); }

// Starts at the level after the present one: from level 4, two levels cost the prices of 5 and 6.
// With levels at 0 or below, the sum is 0.
template <class Info>
LevelUpCost Sum(const Info& info, int32_t levels, int32_t (Info::*gold)(int32_t) const,
                int32_t (Info::*material)(int32_t) const) {
    LevelUpCost cost;
    for (int32_t level = info.Level + 1; level <= info.Level + levels; level++) {
        cost.Gold += (info.*gold)(level);
        cost.Material += (info.*material)(level);
    }
    return cost;
}

}  // namespace

std::string EquipInfo::NameKey() const { return Data ? Data->Name : ""; }
int32_t EquipInfo::GetBattlePoint() const { return Data ? Data->BattlePointFactor * Level : 0; }
int32_t EquipInfo::GetEquipSkillEffectGroup() const {
    // The row's own skill group wins over the one rolled for this piece.
    return Data && Data->SpecialSkillGroup ? Data->SpecialSkillGroup : RandomSkillGroup;
}
int32_t EquipInfo::GetLevelUpGoldCount(int32_t level) const {
    // Level and factor are multiplied: level 3 with factor 7 costs 21 * 2.24, so 47.
    return Data ? Scale(int64_t(level) * Data->LevelUpGoldFactor, 2.24f) : 0;
}
int32_t EquipInfo::GetLevelUpMaterialCount(int32_t level) const {
    // Here the factor is added to the level: level 10 with factor 5 needs 15 * 1.0516, so 15.
    return Data ? Scale(int64_t(level) + Data->LevelUpMaterialFactor, 1.0516f) : 0;
}
LevelUpCost EquipInfo::GetLevelUpRequirements(int32_t levelUpCount) const {
    return Sum(*this, levelUpCount, &EquipInfo::GetLevelUpGoldCount, &EquipInfo::GetLevelUpMaterialCount);
}
bool EquipInfo::IsGemEquipped() const {
    // Empty and closed sockets are 0 or less, so only a real gem row counts.
    return std::ranges::any_of(Gems, [](int32_t gem) { return gem >= 1; });
}

std::string GemInfo::NameKey() const { return Data ? Data->Name : ""; }
int32_t GemInfo::GetBattlePoint() const { return Data ? Data->BattlePointFactor * Level : 0; }
int32_t GemInfo::GetLevelUpGoldCount(int32_t level) const {
    return Data ? Scale(int64_t(level) * Data->LevelUpGoldFactor, 1.96f) : 0;
}
// Surely up to level 9, then a tenth less every ten levels.
float GemInfo::GetLevelUpChance() const { return 1 - 0.1f * float(Level / 10); }

std::string CardInfo::NameKey() const { return Data ? Data->Name : ""; }
int32_t CardInfo::GetBattlePoint() const { return Data ? Data->BattlePointFactor * Level : 0; }
int32_t CardInfo::GetLevelUpGoldCount(int32_t level) const {
    return Data ? Scale(int64_t(level) * Data->LevelUpGoldFactor, 1.18f) : 0;
}
int32_t CardInfo::GetLevelUpMagicStoneCount(int32_t level) const {
    return Data ? Scale(int64_t(level) + Data->LevelUpMagicStoneFactor, 1.011f) : 0;
}
LevelUpCost CardInfo::GetLevelUpRequirements(int32_t levelUpCount) const {
    return Sum(*this, levelUpCount, &CardInfo::GetLevelUpGoldCount, &CardInfo::GetLevelUpMagicStoneCount);
}
int32_t CardInfo::GetGradeUpReqCount(eEquipGrade grade) { return 2 * int32_t(grade) + 1; }
int32_t CardInfo::GetGradeUpReqCount() const { return Data ? GetGradeUpReqCount(Data->Grade) : 0; }
int32_t CardInfo::GetAllGradeUpReqCount() const {
    if (!Data) return 0;
    const auto grade = int32_t(Data->Grade), top = int32_t(eEquipGrade::Epic);
    if (grade == top) return 0;
    // The steps are odd numbers, 2 * grade + 1, whose sum is a difference of squares: from grade 1
    // to 3 it is 3 + 5 = 9 - 1. Copies already held are taken off.
    return (grade < top ? top * top - grade * grade : 0) - Count;
}

std::string CostumeInfo::NameKey() const { return Data ? Data->Name : ""; }
