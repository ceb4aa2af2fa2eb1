#include "game/ui/screens/gear/gems/UIGemSlotOpenModel.h"

#include "game/data/ItemTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/ui/framework/stack/Request.h"

void UIGemSlotOpenModel::ShowAccount(Showing& it) { it.Cost = CostIn(ItemTable::EQUIPGEMSLOTOPEN_INDEX, 1); }

Task<> UIGemSlotOpenModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Confirm || !it.Cost->IsEnough()) co_return;
    const auto before = it.Info->Gems;
    co_await RequestAsync(it, _server, CS_EquipGemSlotOpen{.UId = it.Info->UniqueIndex});
    // Also when only the reply got lost: a second try would open, and cost, another one.
    if (it.Info->Gems != before) it.Close();
}
