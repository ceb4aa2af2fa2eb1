/*
 * Fills the list of a pass's contents and hands a press on the buy button to the callback in the
 * offer.
 */
#include "game/ui/screens/passes/UIPassItemListModel.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"

void ListContents(Rows<ItemInfo>& rows, const std::vector<ItemInfo>& contents) {
    std::vector<ItemInfo> items = Merge(contents);
    StableSort(items, &ItemInfo::DataIndex, std::greater());
    rows = std::move(items);
    rows.WhenTapped = [](const ItemInfo& item) { Service<UIController>().Open<UITooltipModel>(Thing(item)); };
}

void UIPassItemListModel::On(Showing& it, eEventType event) {
    // The offer may come without a callback, and calling an empty std::function would throw.
    if (event == eEventType::Button_Buy && it.Offer.OnBuyPass) it.Offer.OnBuyPass();
}
