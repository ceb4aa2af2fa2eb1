/*
 * Turns the prizes of a draw into cells with resting places, and opens a tooltip for a tapped one.
 */
#include "game/ui/screens/gacha/result/UIGachaResultFinalModel.h"

#include "game/ui/framework/popups/UITooltipModel.h"

UIGachaResultFinalModel::Showing::Showing(const DrawnRewards& rewards) {
    std::vector<CellInfo> cells;
    for (const DrawnReward& reward : rewards) {
        // The size is the index of the cell about to be added, so heights run -10, 10, -10. A
        // single prize rests at 0.
        const float stagger = cells.size() % 2 ? 10 : -10;
        cells.push_back({reward, {0, rewards.size() > 1 ? stagger : 0}});
    }
    CellInfos = std::move(cells);
}

void UIGachaResultFinalModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this](CellInfo& cell) { _ui.Open<UITooltipModel>(*cell.Reward.Info); };
}
