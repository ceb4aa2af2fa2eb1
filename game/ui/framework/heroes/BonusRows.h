#pragma once

#include <vector>

#include "game/ui/framework/cells/UIValueSlotCell.h"

struct StatBonuses;

// What a skin or a title adds, as the player reads it: "HP", "+ 50". In the order of the abilities, without zeros.
std::vector<ValueRow> BonusRowsOf(const StatBonuses& bonuses);
