/*
 * Hands out the row of game-wide numbers and grades battle points by its thresholds.
 */
#include "game/data/CommonTable.h"

#include "engine/base/Services.h"

const CommonData& CommonTable::Data() {
    static const CommonData none;
    const CommonData* row = Service<CommonTable>().Find(1);
    return row ? *row : none;
}

int32_t CommonTable::GetBattlePointGrade(int32_t battlePoint) {
    int32_t grade = 0;
    for (const int32_t start : Data().BattlePointGrades) {
        // The starts must ascend, since the first one not reached ends the count.
        if (battlePoint < start) break;
        grade++;
    }
    return std::min(grade, 3);
}
