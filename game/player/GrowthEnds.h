#pragma once

#include <cstdint>

class PlayerDataManager;
enum class eAchievementMissionType : int32_t;

// Most of what a player raises has an end, and comes there after some months.

// Whether nothing is left to do that such missions count. Who is there has done all that they can ask.
bool HasEnded(const PlayerDataManager& player, eAchievementMissionType mission);
inline constexpr uint32_t MoreThanAnyGoal = INT32_MAX;

// Whether anything is left that the item pays for.
bool IsOfUse(const PlayerDataManager& player, int32_t item);
