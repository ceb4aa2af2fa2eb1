#pragma once

#include <algorithm>
#include <span>

#include "game/data/EventTables.h"

// One day out of the row of the seven days.
struct SevenMissionDay {
    std::span<const eAchievementMissionType> Missions;
    std::span<const int32_t> Goals;
    std::span<const ItemInfo> Rewards;  // of each mission, then of the day

    // From 0; any other day is empty.
    static SevenMissionDay Of(const EventSevenMissionData& row, int32_t day) {
        const SevenMissionDay days[] = {
            {row.Day1Missions, row.Day1Goals, row.Day1ItemInfos},
            {row.Day2Missions, row.Day2Goals, row.Day2ItemInfos},
            {row.Day3Missions, row.Day3Goals, row.Day3ItemInfos},
            {row.Day4Missions, row.Day4Goals, row.Day4ItemInfos},
            {row.Day5Missions, row.Day5Goals, row.Day5ItemInfos},
            {row.Day6Missions, row.Day6Goals, row.Day6ItemInfos},
            {row.Day7Missions, row.Day7Goals, row.Day7ItemInfos},
        };
        return size_t(day) < std::size(days) ? days[day] : SevenMissionDay();
    }
    size_t Count() const { return std::min(Missions.size(), Goals.size()); }
    const ItemInfo* Reward(size_t slot) const { return slot < Rewards.size() ? &Rewards[slot] : nullptr; }
};
