/*
 * Takes an Epic card to Legendary for a material. Opening finds the Legendary row, ShowAccount
 * works out the cost, and On sends the request, plays the workshop scene and opens the grade
 * result.
 */
#include "game/ui/screens/gear/cards/UICardItemExceedModel.h"

#include "game/data/ItemTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/cards/UICardItemGradeUpModel.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"

void UICardItemExceedModel::WhenOpenView(Showing& it) {
    it.Legendary = RowOfGrade(*it.Info->Data, eEquipGrade::Legendary);
    if (!it.Legendary) it.Close();
}

void UICardItemExceedModel::ShowAccount(Showing& it) {
    it.Cost = CostIn(ItemTable::CARDEXCEED_DEFINE_INDEX, 1);
    // The card's row is compared by pointer: once it is the Legendary one, there is nothing left
    // to buy.
    if (it.Info->Data == it.Legendary) it.Close();
}

Task<> UICardItemExceedModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Exceed || !it.Cost->IsEnough()) co_return;
    // A refused request ends here and leaves the popup open.
    if (!co_await RequestAsync(it, _server, CS_CardExceed{.CardGroup = it.Info->Data->Group})) co_return;
    co_await UIWorkshop::PlayAsync(it, it.Info->Data, "Exceed",
                                   [&] { _ui.Open<UICardItemGradeUpResultModel>(it.Info); });
    it.Close();
}
