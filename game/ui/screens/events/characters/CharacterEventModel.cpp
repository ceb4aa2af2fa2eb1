/*
 * Turns the account's progress in an event into the rows of its mission page. The daily and the
 * lasting missions go through the same helper, and the finished rows decide whether anything can
 * be claimed.
 */
#include "game/ui/screens/events/characters/CharacterEventModel.h"

#include "game/data/ExplainGetter.h"
#include "game/player/GameEvents.h"

namespace {

// `mission` is the index into the types as well as the rewards. Where the table has fewer rewards
// than types, the row stays without one: with two rewards, mission 2 gets a null Reward.
MissionRow EventMissionRow(eEventAchievementType type, const std::vector<ItemInfo>& rewards, size_t mission,
                           AchievementProgress progress, bool isGeted) {
    const bool isFree = progress.Goal == 0;  // claimable at once; a row is not while it counts 0
    return {.Index = int32_t(mission),
            .Explain = ExplainGetter::Get(type),
            .Reward = mission < rewards.size() ? std::make_shared<ItemInfo>(rewards[mission]) : nullptr,
            .Current = isFree ? 1 : progress.Current,
            .Goal = progress.Goal,
            .IsGeted = isGeted,
            .ShowsProgress = !isGeted && !isFree};
}

}  // namespace

void CharacterEventShowing::SetupMissionCellInfos(const CharacterEventInfo& info, const CharacterEventData& row) {
    std::vector<MissionRow> daily, lasting;
    for (size_t i = 0; i < row.DailyAchievementTypes.size(); i++)
        daily.push_back(EventMissionRow(row.DailyAchievementTypes[i], row.DailyAchievementItemInfos, i,
                                        info.GetDaliyAchievementProcressValue(i),
                                        info.IsGetedDaliyAchievement(i)));
    for (size_t i = 0; i < row.AggregateAchievementTypes.size(); i++)
        lasting.push_back(EventMissionRow(row.AggregateAchievementTypes[i], row.AggregateAchievementItemInfos, i,
                                          info.GetAccAchievementProcressValue(i), info.IsGetedAccAchievement(i)));
    // The row itself is asked for its claim, so the button for all missions and the single rows
    // can't disagree.
    const auto waits = [](const MissionRow& mission) { return mission.Claim() == eClaim::Getable; };
    // Must come before the two moves below, which take the contents of both vectors.
    IsMissionGetable = std::ranges::any_of(daily, waits) || std::ranges::any_of(lasting, waits);
    MissionDailyCellInfos.Replace(std::move(daily));
    MissionAccCellInfos.Replace(std::move(lasting));
}
