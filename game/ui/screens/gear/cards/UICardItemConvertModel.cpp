/*
 * Trades copies of a card for the item at CARDCONVERT_INDEX. Opening looks that item up for the
 * view and the tooltip, and the convert button sends the card's group and the chosen count through
 * ClaimAsync.
 */
#include "game/ui/screens/gear/cards/UICardItemConvertModel.h"

#include "engine/base/Services.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UITooltipModel.h"

void UICardItemConvertModel::WhenOpenView(Showing& it) {
    it.CardConvertItem = Service<ItemTable>().Find(ItemTable::CARDCONVERT_INDEX);
}

Task<> UICardItemConvertModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Material) _ui.Open<UITooltipModel>(Thing(it.CardConvertItem));
    // With nothing chosen it stops here, before Take is called on the count.
    if (event != eEventType::Button_Convert || it.Count.IsNothing()) co_return;
    co_await ClaimAsync(it, _server, CS_CardConvert{.CardGroup = it.Info->Data->Group, .Count = it.Count.Take()});
}
