/*
 * Spaces the rewards out in time, opens a tooltip for a tapped one and allows closing once the
 * last is due.
 */
#include "game/ui/framework/popups/UICommonRewardModel.h"

#include "game/ui/framework/popups/UITooltipModel.h"

UICommonRewardModel::Showing::Showing(const RewardInfos& rewards, eReason reason) : Reason(reason) {
    std::vector<RewardRow> rows;
    // The size is read before the row is added, which gives 0, 0.1, 0.2 and so on.
    for (const auto& reward : rewards) rows.push_back({reward, double(rows.size()) * Step});
    Rewards = std::move(rows);
}

void UICommonRewardModel::WhenOpenView(Showing& it) {
    it.Rewards.WhenTapped = [this](const RewardRow& row) { _ui.Open<UITooltipModel>(*row.Info); };
    // A single reward is due at 0, and an empty list has no last row to ask; six are revealed
    // after 0.5 seconds.
    if (it.Rewards.size() < 2)
        it.IsRevealed = true;
    else
        After(it.Rewards[it.Rewards.size() - 1].At, Clock::Real, [&it] { it.IsRevealed = true; }, it.Life);
}

Task<> ShowRewardsAsync(UIController& ui, RewardInfos rewards, Scope& scope, UICommonRewardModel::eReason reason) {
    if (!rewards.empty()) co_await ui.OpenAsync<UICommonRewardModel>(scope, std::move(rewards), reason);
}
