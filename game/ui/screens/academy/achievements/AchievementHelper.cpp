/*
 * Sends claims for missions to the server and turns the granted items into one merged list of
 * rewards. Nothing is shown here, so the caller decides whether and when the player sees them. An
 * empty optional means that there was nothing to send or that the request failed, and the caller
 * cannot tell which.
 */
#include "game/ui/screens/academy/achievements/AchievementHelper.h"

#include "game/data/ProgressTables.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"

// The pointers lead into the table's own rows and hold only as long as those stay in place.
std::vector<const AchievementData*> AchievementHelper::GetAccumulateDatas() const {
    std::vector<const AchievementData*> rows;
    for (const AchievementData& row : _achievements)
        if (row.IsAccumulate) rows.push_back(&row);
    return rows;
}

Task<std::optional<RewardInfos>> AchievementHelper::AchievementGetAll(CallUIEvent& it, std::vector<int32_t> groups,
                                                                      Sending how) {
    // Keeps the first mention of each group and the order: 1002, 1003, 1002 becomes 1002, 1003.
    // Several waiting steps of one group would otherwise name it more than once.
    std::vector<int32_t> distinct;
    for (const int32_t group : groups)
        if (!std::ranges::count(distinct, group)) distinct.push_back(group);
    if (distinct.empty()) co_return std::nullopt;

    const auto reply = co_await RequestAsync(it, _server, CS_AchievementGetAll{.Groups = distinct}, how);
    if (!reply) co_return std::nullopt;
    co_return Merge(_player.Items->ToRewardInfos(reply->RewardInfos));
}

Task<std::optional<RewardInfos>> AchievementHelper::AchievementGet(CallUIEvent& it, int32_t group, Sending how) {
    // Groups start at 1; anything below counts as no group.
    if (group <= 0) co_return std::nullopt;
    const auto reply = co_await RequestAsync(it, _server, CS_AchievementGet{.Group = group}, how);
    if (!reply) co_return std::nullopt;
    co_return Merge(_player.Items->ToRewardInfos(reply->RewardInfos));
}
