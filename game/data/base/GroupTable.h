#pragma once

#include "game/data/base/BaseTable.h"

// A table whose rows belong together by their Group: the grades of a hero, the levels of a skill, the lines of a
// talk.
template <class Row>
class GroupTable : public BaseTable<Row> {
public:
    // In table order.
    std::span<const Row* const> OfGroup(int32_t group) const { return _byGroup.Find(group); }
    // Nothing when the group has no row.
    const Row* FirstOfGroup(int32_t group) const { return _byGroup.First(group); }
    const Row* OfLevel(int32_t group, int32_t level) const {
        for (const Row* row : OfGroup(group))
            if (row->Level == level) return row;
        return nullptr;
    }

protected:
    void WhenLoaded() override { _byGroup.Fill(this->Values(), &Row::Group); }

private:
    RowGroups<Row> _byGroup;
};
