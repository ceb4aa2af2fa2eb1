#pragma once

#include <cstdint>
#include <string>

#include "game/data/base/BaseTable.h"

struct NoticeData {
    int32_t Index = 0;
    int32_t SortOrder = 0;
    std::string Title;
    std::string Explain;
    std::string ExplainBanner;
    std::string StartTime;  // yyyyMMdd
    std::string EndTime;    // gone when this day begins
    std::string SpriteName;
    int32_t SaveSlot = 0;  // where the device keeps when it was last opened

    FIELDS(Index, SortOrder, Title, Explain, ExplainBanner, StartTime, EndTime, SpriteName, SaveSlot)
};
class NoticeTable : public BaseTable<NoticeData> {};
