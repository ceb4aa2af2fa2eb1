#pragma once

#include <string>
#include <vector>

#include "engine/base/Dates.h"

struct ActorData;
struct CommonStageData;
struct OlympiadData;
struct SkillData;

// What the contests share. A season ends at the midnight that starts its end day ("yyyyMMdd"). `now` is on the
// game's clock.

// The day that has begun counts as a whole one.
int64_t DaysLeft(std::string_view endDay, DateTime now);
std::string DaysLeftText(std::string_view endDay, DateTime now);

// A battle that began now might end after its season, and count for nothing.
bool IsTooLateToStart(std::string_view endDay, DateTime now);
bool IsTooLateToStart(const CommonStageData& stage);  // never where there are no seasons
void TellSeasonEnds();                                // why no battle begins
bool HasWonToday(const OlympiadData& season);         // which may be done once a day

// "Advised power: 40,000"
std::string AdvisedPowerText(int32_t power);

// The address of a boss's figure for screens; empty without one.
std::string FigureOf(const ActorData* boss);
// The first row of each group that has one.
std::vector<const SkillData*> SkillsOfGroups(const std::vector<int32_t>& groups);
