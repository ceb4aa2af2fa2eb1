/*
 * Gives rewards appearing times one Step apart, keeps the opening busy until the last one's time
 * has come, and opens a tooltip for the row that is tapped.
 */
#include "game/ui/framework/UICommonRewardModel.h"

#include "game/ui/framework/UITooltipModel.h"

UICommonRewardModel::Showing::Showing(const RewardInfos& rewards, eReason reason) : Reason(reason) {
    std::vector<RewardRow> rows;
    // The size is read before the push: the first row gets 0, the third 2 * Step.
    for (const auto& reward : rewards) rows.push_back({reward, double(rows.size()) * Step});
    Rewards = std::move(rows);
}

void UICommonRewardModel::WhenOpenView(Showing& it) {
    it.Rewards.WhenTapped = [this](const RewardRow& row) {
        const auto* converted = dynamic_cast<const ItemInfoConvert*>(row.Info.get());
        _ui.Open<UITooltipModel>(converted ? Thing(converted->ConvertInfo) : Thing(*row.Info));
    };
    // A single row appears at 0, so there is nothing to wait for; an empty list must not reach
    // size() - 1, which would wrap.
    if (it.Rewards.size() < 2) return;
    const auto appearing = std::make_shared<Guard>(it.Busy("CellInfos"));
    After(it.Rewards[it.Rewards.size() - 1].At, Clock::Real, [appearing] { appearing->Drop(); }, it.Life);
}

Task<> ShowRewardsAsync(UIController& ui, RewardInfos rewards, Scope& scope, UICommonRewardModel::eReason reason) {
    if (!rewards.empty()) co_await ui.OpenAsync<UICommonRewardModel>(scope, std::move(rewards), reason);
}
