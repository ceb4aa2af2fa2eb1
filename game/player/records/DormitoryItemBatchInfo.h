#pragma once

#include <cstdint>

#include "engine/base/math/Math.h"

struct DormitoryItemData;

// Something that stands in the dormitory's room. The server keeps it as one number: the row in millions, then
// three digits each for x and y, counted from the room's corner.
struct DormitoryItemBatchInfo {
    int32_t DataIndex = 0;
    Vec2 AnchoredPosition;  // -500 to 499 from the middle; only furniture has a place
    const DormitoryItemData* Data = nullptr;

    DormitoryItemBatchInfo() = default;
    explicit DormitoryItemBatchInfo(int32_t serverData);
    int32_t GetServerData() const;

    // Floor, wall and heroes go without a place, furniture with one. Anything else is 0, which is nothing.
    static int32_t ToServerData(const DormitoryItemData* row);
    static int32_t ToServerData(const DormitoryItemData* row, Vec2 position);
};
