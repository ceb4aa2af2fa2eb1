#pragma once

#include <string_view>

#include "engine/base/Dates.h"

// The days between which something runs, as rows write them ("20250101"). A day begins at midnight of the game's
// clock, so nothing runs through its last day. What is no date counts as long ago.
struct DateWindow {
    enum class LastMoment { Excluded, Included };

    std::string_view Start, End;
    LastMoment Last = LastMoment::Excluded;

    bool Contains(DateTime gameClock) const {
        const DateTime end = GetDateFromyyyyMMdd(End);
        if (gameClock < GetDateFromyyyyMMdd(Start)) return false;
        return gameClock < end || (Last == LastMoment::Included && gameClock == end);
    }
    // For rows that may leave a date out: without either of them they always run.
    bool Runs(DateTime gameClock) const { return Start.empty() || End.empty() || Contains(gameClock); }
};
