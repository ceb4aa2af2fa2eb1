#pragma once

#include "engine/base/Dates.h"

// Prices and limits that stand in no table. Screens offer by them, and the server keeps to them.

// A study and a room gather their rewards by themselves, for each full period up to a limit.
inline constexpr int64_t GatheringPeriod = 10 * OneMinute, LongestDormitoryCharge = OneDay;
inline constexpr size_t MostStudentsInDormitory = 6;

inline constexpr int32_t MostResearchTries = 100, MostFieldTripsSkipped = 3, MostBoxesOpened = 20;  // at once
inline constexpr int32_t ResearchCost = 30;  // material of one try

// Diamonds. Texts say these numbers, too.
inline constexpr int32_t EquipInventoryPrice = 200, PointShopRefreshPrice = 200, StaminaPrice = 80;
