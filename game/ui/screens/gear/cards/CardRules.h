#pragma once

#include <memory>

#include "game/player/records/ItemRecords.h"

using Card = std::shared_ptr<CardInfo>;

constexpr int32_t CardOptionCount = 5;

// The grade from which that option works.
eEquipGrade UnlockGradeOf(int32_t option);
// The same card in another grade, if it has that one.
const CardData* RowOfGrade(const CardData& card, eEquipGrade grade);
// Copies raise it no further.
bool IsMaxGrade(const CardData& card);
// It is Epic, at its last level, and has a Legendary form.
bool IsExceedAble(const CardInfo& card);
int32_t AffordableLevels(const CardInfo& card, LevelUpCost held);
