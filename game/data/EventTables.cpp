/*
 * Finds achievements in a flat list, sixteen to a day.
 */
#include "game/data/EventTables.h"

int32_t EventOnBoardingData::GetAchievementIndex(int day, int missionIndex) const {
    // Day 2, mission 3 is at 3 + 2 * 16 = 35.
    const auto position = size_t(missionIndex + day * (MISSION_COUNT + 1));
    return position < Achievements.size() ? Achievements[position] : -1;
}
