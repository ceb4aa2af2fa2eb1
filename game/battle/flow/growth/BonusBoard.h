#pragma once

#include "game/battle/flow/growth/Choices.h"

// A bonus: a ring of choices, on which each of some heroes runs from a start to the one that it is given.
struct BonusBoard {
    static constexpr size_t CellCount = 16;
    struct Winner {
        size_t Start, Target;  // cells
    };

    // Draws so many heroes of the party, all three for 0, and gives each its prize at once.
    static BonusBoard Grant(BattleController& battle, int32_t heroCount);

    SkillChoices Cells;
    std::vector<Winner> Winners;
    SkillChoices Prizes() const;
};
