#pragma once

#include <cstdint>
#include <vector>

#include "game/net/ServerRecords.h"

// Progress of one timed event. Season 0: it doesn't run.
struct EventInfo {
    int32_t Season = 0;
    std::vector<int32_t> Param;  // each event gives its slots their meaning

    // An event without slots has not begun.
    void Setup(const EventServerInfo& info) {
        const bool runs = info.Season > 0 && !info.Params.empty();
        Season = runs ? info.Season : 0;
        Param = runs ? info.Params : std::vector<int32_t>();
    }
    // 0 for a slot that the server didn't send.
    int32_t GetParamValue(size_t slot) const { return slot < Param.size() ? Param[slot] : 0; }
    int32_t operator[](size_t slot) const { return GetParamValue(slot); }
    void AddParamValue(size_t slot, int32_t value) {
        if (slot < Param.size()) Param[slot] += value;
    }
};
