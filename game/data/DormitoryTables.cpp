/*
 * Turns furniture grades into comfort, and a room's total comfort into a level and its text key,
 * by the lists in CommonTable.
 */
#include "game/data/DormitoryTables.h"

#include <algorithm>

#include "game/data/CommonTable.h"

int32_t GetComfortValue(eDormitoryItemGrade grade) {
    const auto& values = CommonTable::Data().ComportValues;
    const size_t place = size_t(grade) - 1;  // None is beyond the end
    return place < values.size() ? values[place] : 0;
}

eDormitoryComportLevel GetComportLevel(int32_t totalValue) {
    int32_t level = 0;
    for (const int32_t most : CommonTable::Data().ComportLevels) {
        // A limit belongs to its own level: with 10,20,30,40 a total of 10 stays Shabby and 11 is
        // NotBad.
        if (totalValue <= most) break;
        level++;
    }
    return std::min(eDormitoryComportLevel(level), eDormitoryComportLevel::Fantastic);
}

std::string GetTextKey(eDormitoryComportLevel level) {
    const bool known = EnumOf<eDormitoryComportLevel>().Find(int64_t(level));
    return known ? Format("UI_Dormitory_Grade_{0:00}", int32_t(level) + 1) : "";
}
