/*
 * Reads and advances the account's progress: stages, achievements, the battle pass, classes and
 * weapon masteries. Limits and prices come from table rows, counts from the records. Add and
 * SetCompleted move achievements forward and SetEnchant raises masteries; the rest only computes
 * from what is stored, so nothing has to be refreshed after a change.
 */
#include "game/player/records/ProgressRecords.h"

#include <numeric>

#include "game/data/AcademyTables.h"
#include "game/data/CommonTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/StageTables.h"

namespace {

uint32_t CounterIn(const std::map<int32_t, uint32_t>& counters, eAchievementMissionType mission) {
    // None reads as 0 even if something was counted under its key.
    return mission == eAchievementMissionType::None ? 0 : ValueOf(counters, int32_t(mission));
}

}  // namespace

LevelUpCost ClassInfo::GetLevelUpRequirements() const {
    if (!Data) return {};
    // Priced by the level to be reached: at level 3 both factors are taken four times.
    return {.Gold = Data->LevelUpGoldFactor * (Level + 1), .Material = Data->LevelUpCurrencyFactor * (Level + 1)};
}

bool StageInfo::IsFixRewardGeted(int32_t reward) const {
    // Fixed is the number taken, so with 2 taken, rewards 0 and 1 are gone. A negative index is
    // below Fixed and counts as taken too.
    return !Data || reward >= int32_t(Data->StageFixRewards.size()) || reward < Fixed;
}
bool StageInfo::IsFixRewardGetable(int32_t reward) const {
    // The first test must stay first: once it passes, Data is set and the index lies within the
    // rewards.
    return !IsFixRewardGeted(reward) && int64_t(BestScore) >= Data->StageFixRewards[size_t(reward)].Score;
}

uint32_t AchievementInfo::GetCounter(const AchievementData& row) const {
    switch (row.ResetType) {
    case eAchievementResetType::None:
    // Achievements without a daily or weekly reset use the running total.
    case eAchievementResetType::Normal: return GetAggregateMissionInfoValue(row.MissionType);
    case eAchievementResetType::Daily: return GetDailyMissionInfoValue(row.MissionType);
    case eAchievementResetType::Weekly: return GetWeeklyMissionInfoValue(row.MissionType);
    }
    return 0;
}
uint32_t AchievementInfo::GetDailyMissionInfoValue(eAchievementMissionType mission) const {
    return CounterIn(DailyMissionInfos, mission);
}
uint32_t AchievementInfo::GetWeeklyMissionInfoValue(eAchievementMissionType mission) const {
    return CounterIn(WeeklyMissionInfos, mission);
}
uint32_t AchievementInfo::GetAggregateMissionInfoValue(eAchievementMissionType mission) const {
    return CounterIn(AggregateMissionInfos, mission);
}
void AchievementInfo::Add(eAchievementMissionType mission, uint32_t amount) {
    // One event counts in all three periods at once; a mission not seen before starts from 0.
    for (auto* counters : {&DailyMissionInfos, &WeeklyMissionInfos, &AggregateMissionInfos})
        (*counters)[int32_t(mission)] += amount;
}

bool AchievementInfo::IsCompleted(const AchievementData& row) const {
    const int32_t* last = FindIn(Completed, row.Group);
    // Only the furthest step of a group is stored, so it covers all the steps before it.
    return last && *last >= row.GroupIndex;
}
bool AchievementInfo::SetCompleted(const AchievementData& row) {
    // try_emplace leaves an existing entry alone. With 3 stored, row 2 keeps 3 and returns false,
    // row 3 returns true again, and row 5 stores 5.
    int32_t& last = Completed.try_emplace(row.Group, row.GroupIndex).first->second;
    last = std::max(last, row.GroupIndex);
    return last == row.GroupIndex;
}

int32_t BattlePassInfo::GetLevel() const {
    return PassLevel(Exp, CommonTable::Data().BattlePassExp, BattlePassData::MAX_LEVEL);
}
float BattlePassInfo::GetExpRate() const {
    return PassLevelRate(Exp, CommonTable::Data().BattlePassExp, BattlePassData::MAX_LEVEL);
}

int32_t IntensiveMajorInfo::GetWeaponTotalLevel(eWeaponType weapon) const {
    const auto* levels = FindIn(Levels, weapon);
    return levels ? std::accumulate(levels->begin(), levels->end(), 0) : 0;
}
int32_t IntensiveMajorInfo::GetLevel(eWeaponType weapon, int32_t slot) const {
    const auto* levels = FindIn(Levels, weapon);
    return levels && slot >= 0 && size_t(slot) < levels->size() ? (*levels)[size_t(slot)] : 0;
}
int32_t IntensiveMajorInfo::GetTotalLevel() const {
    int32_t total = 0;
    // The overload without a slot adds up a whole weapon.
    for (const auto& [weapon, levels] : Levels) total += GetLevel(weapon);
    return total;
}

float IntensiveMajorInfo::GetEnchantChance(int32_t level) {
    // Level 40 gives 39 / 79 * 0.97 + 0.03, about 0.51. Above 79 the first part would turn
    // negative, so it is held at 0.
    return std::max(float(79 - level) / 79 * 0.97f, 0.f) + 0.03f;
}
void IntensiveMajorInfo::SetEnchant(eWeaponType weapon, const std::vector<int32_t>& success) {
    // Checked before Levels is touched, because indexing the map would create an entry for a
    // foreign weapon.
    if (!std::ranges::count(Weapons, weapon) || success.size() != SlotCount) return;
    auto& levels = Levels[weapon];
    // A new or short list is filled up with 0, so every slot can be added to.
    levels.resize(SlotCount);
    for (size_t slot = 0; slot < SlotCount; slot++) levels[slot] += success[slot];
}
