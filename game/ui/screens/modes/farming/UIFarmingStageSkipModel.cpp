/*
 * Prices a number of skipped runs and asks the server for them. Each change of the slider's count
 * rebuilds MainCellInfo, and confirming reads its verdict, sends the count and shows the merged
 * rewards once the dialog is closed.
 */
#include "game/ui/screens/modes/farming/UIFarmingStageSkipModel.h"

#include "game/data/ItemTable.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/Claiming.h"

void UIFarmingStageSkipModel::WhenOpenView(Showing& it) {
    // Both costs grow with the count: an entry cost of 10 and a count of 3 need 30 of that item
    // and 3 tickets.
    const auto price = [&it](int32_t count) {
        const ItemInfo& entry = it.Stage.ReqItemInfo;
        it.MainCellInfo = CellInfo{CostIn(entry.DataIndex, entry.Count * count),
                                   CostIn(ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX, count)};
    };
    it.SliderInfo.Current.Subscribe(price, it.Life);
}

Task<> UIFarmingStageSkipModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Confirm || !it.MainCellInfo->IsEnableSkip()) co_return;
    const auto reply =
        co_await RequestAsync(it, _server,
                              CS_StageFarmingSkip{.StageIndex = it.Stage.Index,
                                                  .ClearWaveCount = int32_t(it.Stage.BattleWaves.size()),
                                                  .Skip = it.SliderInfo.Take()});
    // Without a reply the dialog stays open.
    if (!reply) co_return;
    it.Close();
    co_await ShowRewardsAsync(_ui, Merge(_player.Items->ToRewardInfos(reply->RewardInfos)), it.Life);
}
