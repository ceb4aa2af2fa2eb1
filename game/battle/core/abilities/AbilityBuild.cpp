/*
 * Adds up the rates given to a hero for one skill group or flag key; repeated keys add up, and
 * unknown ones give 0.
 */
#include "game/battle/core/abilities/AbilityBuild.h"

namespace {

float SumOfShares(const auto& shares, const auto& key) {
    float sum = 0;
    for (const auto& share : shares)
        if (share.Of == key) sum += share.Rate;
    return sum;
}

}  // namespace

float HeroStatus::CorrectSkillPeriodTimeRate(int32_t skillGroup) const {
    return SumOfShares(_periods, skillGroup);
}

// Factors of 0.5 and 0.25 for one key give 1.75; without any it is 1, which changes nothing.
float HeroStatus::GetGlobalFlagFactor(std::string_view key) const { return 1 + SumOfShares(_flags, key); }
