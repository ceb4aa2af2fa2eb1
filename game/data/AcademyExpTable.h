#pragma once

#include <cstdint>
#include <string>

#include "game/data/base/BaseTable.h"

// A rank of the academy. Index is the rank, GradeText is shown as it stands.
struct AcademyExpData {
    int32_t Index = 0;
    uint32_t PreExp = 0;  // where the rank begins
    uint32_t Exp = 0;     // where the next one does
    std::string GradeText;

    FIELDS(Index, PreExp, Exp, GradeText)
};

class AcademyExpTable : public BaseTable<AcademyExpData> {
public:
    // Beyond the last rank it stays that one. Nothing only in an empty table.
    const AcademyExpData* GetData(int32_t exp) const;
    int32_t GetLevel(int32_t exp) const;
    // The share of the rank that is done; it goes on above 1 on the last.
    float GetExpRate(int32_t exp) const;
};
