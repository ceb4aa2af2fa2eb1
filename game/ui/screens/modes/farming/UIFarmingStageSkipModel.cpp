#include "game/ui/screens/modes/farming/UIFarmingStageSkipModel.h"

#include "game/data/ItemTable.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/Claiming.h"

void UIFarmingStageSkipModel::WhenOpenView(Showing& it) {
    it.SliderInfo.Current.Subscribe([this, &it](int32_t count) { it.MainCellInfo = CostOf(it.Stage, count); },
                                    it.Life);
}

UIFarmingStageSkipModel::CellInfo UIFarmingStageSkipModel::CostOf(const StageFarmingData& stage,
                                                                  int32_t count) const {
    const auto material = [this](int32_t item, int32_t needed) {
        return Material{Service<ItemTable>().Find(item), _player.Items->GetItemCount(item), needed};
    };
    return {material(stage.ReqItemInfo.DataIndex, stage.ReqItemInfo.Count * count),
            material(ItemTable::FARMINGSTAGE_SKIP_DEFINE_INDEX, count)};
}

Task<> UIFarmingStageSkipModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Confirm || !it.MainCellInfo->IsEnableSkip()) co_return;
    const auto reply =
        co_await RequestAsync(it, _server,
                              CS_StageFarmingSkip{.StageIndex = it.Stage.Index,
                                                  .ClearWaveCount = int32_t(it.Stage.BattleWaves.size()),
                                                  .Skip = it.SliderInfo.Take()});
    if (!reply) co_return;
    it.Close();
    co_await ShowRewardsAsync(_ui, Merge(_player.Items->ToRewardInfos(reply->RewardInfos)), it.Life);
}
