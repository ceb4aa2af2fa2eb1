/*
 * Rules on grades and levels that the card screens share. A grade is a separate CardData row
 * within the card's group, so moving between grades means finding another row, while levels are
 * counted on the CardInfo.
 */
#include "game/ui/screens/gear/cards/CardRules.h"

#include "engine/base/Services.h"
#include "game/data/GearTables.h"
#include "game/ui/screens/gear/shared/GearRules.h"

// Options count from 0: index 3 opens at Rare, index 4 at Epic, and the others at Normal.
eEquipGrade UnlockGradeOf(int32_t option) {
    if (option == 3) return eEquipGrade::Rare;
    return option == 4 ? eEquipGrade::Epic : eEquipGrade::Normal;
}

const CardData* RowOfGrade(const CardData& card, eEquipGrade grade) {
    for (const CardData* row : Service<CardTable>().OfGroup(card.Group))
        if (row->Grade == grade) return row;
    // Callers must allow for null, since a group need not have a row in that grade.
    return nullptr;
}

bool IsMaxGrade(const CardData& card) { return card.Grade >= eEquipGrade::Epic; }

bool IsExceedAble(const CardInfo& card) {
    return card.Data->Grade == eEquipGrade::Epic && card.Level >= CardInfo::GetMaxLevel() &&
           RowOfGrade(*card.Data, eEquipGrade::Legendary);
}

int32_t AffordableLevels(const CardInfo& card, LevelUpCost held) {
    return AffordableLevels(card.Level, CardInfo::GetMaxLevel(), held, [&card](int32_t level) {
        return LevelUpCost{card.GetLevelUpGoldCount(level), card.GetLevelUpMagicStoneCount(level)};
    });
}
