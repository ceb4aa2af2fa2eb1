#include "game/ui/screens/stages/hub/UILackStaminaModel.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

void UILackStaminaModel::WhenOpenView(Showing& it) {
    constexpr int32_t diamonds = 80;
    const auto held = [this](int32_t item) {
        return Service<ItemTable>().CreateItemInfo(item, _player.GetItemCount(item));
    };
    it.CellInfos = {
        {held(ItemTable::CHARGESTAMINA_INDEX), 1, "UI_StaminaCharge_StaminaCharge",
         "UI_StaminaCharge_StaminaCharge_Shortage"},
        {held(ItemTable::DIA_INDEX), diamonds, "UI_StaminaCharge_Dia", "UI_StaminaCharge_Dia_Shortage"},
    };
    it.CellInfos.Select(it.CellInfos[it.CellInfos[0].IsLack() ? 1 : 0]);
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) { it.CellInfos.Select(row); };
}

Task<> UILackStaminaModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Confirm) co_return;
    const CellInfo& chosen = *it.CellInfos.Selected();
    if (chosen.IsLack() && chosen.Info->DataIndex == ItemTable::DIA_INDEX) {
        co_await _boxes.AskAsync("UI_StaminaCharge_Stamina_Shortage", chosen.Shortage, it.Life);
    } else if (chosen.IsLack()) {
        _boxes.Tell("UI_StaminaCharge_Stamina_Shortage", chosen.Shortage);
    } else if (co_await RequestAsync(it, _server.Send_CS_Item2Stamina, chosen.Info->DataIndex)) {
        it.Close();
        _boxes.Tell("UI_StaminaCharge_StaminaCharge_Success", "UI_StaminaCharge_StaminaCharge_Complete");
    }
}
