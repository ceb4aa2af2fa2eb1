#pragma once

#include "game/data/ProgressTables.h"
#include "server/Change.h"

enum class eStageFarmingType : int32_t;

// What the timed events have to do with the rest of the game. It stands beside their own requests, in
// EventRequests.cpp; what each slot of their records means is told by the game's views of them, in
// game/player/GameEvents.h.

// Adds the slots that a running season has got since its record was begun.
void CompleteEvents(Account& account);
// Gives the account a fresh record of each season that has begun, and takes away those that are over.
void BeginEvents(Change& change);
void BeginEventDay(Change& change);
// Makes this the step of the orientation that is to do, from 0.
void BeginOnBoardingStep(Account& account, int32_t step);

void CountForEvents(Account& account, eAchievementMissionType mission, int32_t amount);
// What a won stage brings for the events of heroes.
void GrantEventMaterials(Change& change);
// How many times the rewards of this run count.
int32_t UseFarmingBonus(Change& change, eStageFarmingType type);

// Whether an event hands out the reward of this row of the achievements.
bool IsEventMission(int32_t achievement);
