/*
 * Describes the rows for costumes, for the sets that they form and for the options that carry an
 * effect. Costumes and options each carry a Group, while a set lists several costume groups and
 * names one effect for them. Nothing here applies an effect; the rows only hold its number.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "game/data/base/GroupTable.h"

ENUM(eCostumeGrade, int32_t, None = 0, Normal, Rare, Epic)
ENUM(eCostumePos, int32_t, None = 0, Head, Back)
ENUM(eCostumeViewPos, int32_t, None = 0, HeadUp, OverHead, Back, Tail, Ground)

struct CostumeData {
    int32_t Index = 0;
    std::string Name;
    int32_t Group = 0;
    eCostumeGrade Grade = eCostumeGrade::None;
    std::string Address;
    eCostumePos Position = eCostumePos::None;              // the slot that it takes
    eCostumeViewPos ViewPosition = eCostumeViewPos::None;  // where it hangs on the figure
    int32_t BattlePoint = 0;
    int32_t Chance = 0;  // 0: not to be won
    std::string IconSprite;
    bool IsPick = false;
    bool IsCashItem = false;

    // Normal takes 1 thread and every other grade 7, None included.
    int32_t GradeUpThreads() const { return Grade == eCostumeGrade::Normal ? 1 : 7; }

    FIELDS(Index, Name, Group, Grade, Address, Position, ViewPosition, BattlePoint, Chance, IconSprite, IsPick,
           IsCashItem)
};
class CostumeTable : public GroupTable<CostumeData> {};

// Costumes that give an effect when they are worn together.
struct CostumeSetData {
    int32_t Index = 0;
    std::string Name;
    // Holds values of CostumeData::Group, not of Index, so any costume of a listed group counts
    // towards the set.
    std::vector<int32_t> Groups;
    int32_t Effect = 0;

    bool Has(int32_t costumeGroup) const { return std::ranges::count(Groups, costumeGroup) > 0; }

    FIELDS(Index, Name, Groups, Effect)
};
// A set row has no single Group, so this is a plain BaseTable, unlike the other two.
class CostumeSetTable : public BaseTable<CostumeSetData> {};

struct CostumeOptionData {
    int32_t Index = 0;
    int32_t Effect = 0;
    int32_t Group = 0;
    int32_t Chance = 0;

    FIELDS(Index, Effect, Group, Chance)
};
class CostumeOptionTable : public GroupTable<CostumeOptionData> {};
