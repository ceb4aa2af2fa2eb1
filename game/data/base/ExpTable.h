#pragma once

#include "game/data/base/BaseTable.h"

// Levels by experience. The rows rise, Index is the level; it is reached at Exp, and its bar starts at PreExp.
template <class Row>
class ExpTable : public BaseTable<Row> {
public:
    // Nothing below the first level.
    const Row* GetData(int64_t exp) const {
        const Row* reached = nullptr;
        for (const Row& row : this->Values())
            if (row.Exp <= exp) reached = &row;
        return reached;
    }
    int32_t GetLevel(int64_t exp) const {
        if (const Row* row = GetData(exp)) return row->Index;
        return this->Count() ? this->Values().front().Index : 1;
    }
    // The way to the next level, 0 to 1; on the last it is 1.
    float GetExpRate(int64_t exp) const {
        const Row* next = this->Find(GetLevel(exp) + 1);
        if (!next || next->Exp <= next->PreExp) return 1;
        return std::max(float(exp - int64_t(next->PreExp)) / float(next->Exp - next->PreExp), 0.f);
    }
    int32_t GetRemainExpForLevelUp(int64_t exp) const {
        const Row* next = this->Find(GetLevel(exp) + 1);
        return next ? int32_t(next->Exp - exp) : 0;
    }
    int32_t MaxLevel() const { return _maxLevel; }

protected:
    void WhenLoaded() override {
        _maxLevel = 0;
        for (const Row& row : this->Values()) _maxLevel = std::max(_maxLevel, row.Index);
    }

private:
    int32_t _maxLevel = 0;
};
