#include "game/ui/screens/passes/UIPassItemListModel.h"

#include "engine/base/StableSort.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"

void UIPassItemListModel::WhenOpenView(Showing& it) {
    std::vector<ItemInfo> items = it.Offer.ItemInfos;
    StableSort(items, &ItemInfo::DataIndex, std::greater());
    it.CellInfos = std::move(items);
    it.CellInfos.WhenTapped = [this](const ItemInfo& item) { _ui.Open<UITooltipModel>(Thing(item)); };
}

void UIPassItemListModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Buy && it.Offer.OnBuyPass) it.Offer.OnBuyPass();
}
