/*
 * Finds the academy rank for an amount of experience by walking the rows in order, so they must be
 * sorted by Exp.
 */
#include "game/data/AcademyExpTable.h"

#include "engine/base/math/Numbers.h"

const AcademyExpData* AcademyExpTable::GetData(int32_t exp) const {
    // Exp itself already belongs to the next rank. The wider type keeps a negative exp from being
    // compared as a huge unsigned number.
    for (const AcademyExpData& rank : Values())
        if (int64_t(rank.Exp) > exp) return &rank;
    return Count() ? &Values().back() : nullptr;
}

int32_t AcademyExpTable::GetLevel(int32_t exp) const {
    const AcademyExpData* rank = GetData(exp);
    return rank ? rank->Index : 1;
}

float AcademyExpTable::GetExpRate(int32_t exp) const {
    const AcademyExpData* rank = GetData(exp);
    if (!rank) return 0;
    // With PreExp 100 and Exp 300, 150 gives 0.25.
    return Ratio(float(int64_t(exp) - rank->PreExp), float(rank->Exp - rank->PreExp));
}
