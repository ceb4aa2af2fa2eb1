/*
 * Tells which fixed rewards of a stage are taken and which its best score has earned.
 */
#include "game/player/ProgressRecords.h"

#include "game/data/StageTables.h"

bool StageInfo::IsFixRewardGeted(int32_t reward) const {
    return !Data || reward >= int32_t(Data->StageFixRewards.size()) || reward < Fixed;
}

bool StageInfo::IsFixRewardGetable(int32_t reward) const {
    // The first check rules out missing Data and places outside the list, negative ones included.
    return !IsFixRewardGeted(reward) && int64_t(BestScore) >= Data->StageFixRewards[size_t(reward)].Score;
}
