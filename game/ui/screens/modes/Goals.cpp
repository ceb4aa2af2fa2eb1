/*
 * Turns the achievements of a group into rows with their reward, claim and progress, and claims
 * them by taps. GoalsOf builds the rows, UIGoalSlotCell shows one, and ClaimGoalsByTaps ties
 * several lists together, so that one tap sends one request for all of them.
 */
#include "game/ui/screens/modes/Goals.h"

#include "engine/base/Services.h"
#include "game/data/ProgressTables.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/academy/achievements/AchievementHelper.h"

namespace {

Task<> ClaimGoalsAsync(CallUIEvent& it, std::vector<Rows<GoalRow>*> lists) {
    // Collected before the wait, so the request doesn't depend on rows that change meanwhile.
    std::vector<int32_t> groups;
    for (Rows<GoalRow>* list : lists)
        for (const GoalRow& row : *list)
            if (row.Claim == eClaim::Getable) groups.push_back(row.Data->Group);
    const auto rewards = co_await Service<AchievementHelper>().AchievementGetAll(it, std::move(groups));
    // Without rewards, as after a refused request, nothing is shown.
    if (rewards) co_await ShowRewardsAsync(Service<UIController>(), *rewards, it.Life);
}

}  // namespace

std::vector<GoalRow> GoalsOf(int32_t group, const PlayerDataManager& player) {
    std::vector<GoalRow> rows;
    for (const AchievementData* goal : Service<AchievementTable>().OfGroup(group)) {
        const MissionRow mission = MissionRowOf(*goal, player);
        // Just the first reward is shown; a goal without one gets null.
        rows.push_back({.Data = goal,
                        .Reward = goal->RewardInfos.empty() ? nullptr : &goal->RewardInfos.front(),
                        .Claim = mission.Claim(),
                        .Explain = mission.Explain,
                        .Progress = mission.ProgressText()});
    }
    return rows;
}

void ClaimGoalsByTaps(CallUIEvent& it, std::vector<Rows<GoalRow>*> lists) {
    // Each handler copies the pointers, not the rows, so the lists must live as long as their
    // handlers.
    for (Rows<GoalRow>* list : lists)
        list->WhenTapped = [&it, lists](const GoalRow& row) {
            if (TapClaims(row.Reward, row.Claim)) it.Life.Start(ClaimGoalsAsync(it, lists));
        };
}

void UIGoalSlotCell::Show(GoalRow& row) {
    RewardSlotCell->Setup(row.Reward, row.Claim);
    TextExplain->Set(row.Explain);
    if (TextProgress) TextProgress->Set(row.Progress);
}
