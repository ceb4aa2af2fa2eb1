/*
 * Asks how many boxes of one kind to open, has the player confirm, then claims them from the
 * server and closes.
 */
#include "game/ui/screens/gear/items/UIConsumeItemModel.h"

#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

// With 7 boxes held the choice runs from 0 to 7; a larger stock is cut off at MostBoxesOpened.
void UIConsumeItemModel::ShowAccount(Showing& it) {
    it.Count.SetRange(0, std::min(_player.Items->GetItemCount(it.Data->Index), MostBoxesOpened));
}

Task<> UIConsumeItemModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Confirm || it.Count.IsNothing()) co_return;
    const eAnswer answer =
        co_await _boxes.AskAsync("UI_RandomBox_Cunsume_Title", "UI_RandomBox_Cunsume_Content", it.Life);
    if (answer != eAnswer::Ok) co_return;
    // The count is taken after the player has agreed, so a refusal leaves it as it was.
    co_await ClaimAndCloseAsync(it, _server,
                                CS_ItemConsume{.DataIndex = it.Data->Index, .Count = it.Count.Take()});
}
