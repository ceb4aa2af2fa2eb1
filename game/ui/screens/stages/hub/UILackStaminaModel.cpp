/*
 * Builds two ways to pay for stamina, an item or diamonds, keeps one of them selected, and turns a
 * confirm into a request, or into a message when the player has too few. ShowAccount makes the
 * rows anew from the player's counts each time it is called. It must have run before On, which
 * reads the selected row without asking whether there is one.
 */
#include "game/ui/screens/stages/hub/UILackStaminaModel.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

void UILackStaminaModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) { it.CellInfos.Select(row); };
}

// First what the player can pay with.
void UILackStaminaModel::ShowAccount(Showing& it) {
    const auto held = [this](int32_t item) {
        return Service<ItemTable>().CreateItemInfo(item, _player.Items->GetItemCount(item));
    };
    const CellInfo* selected = it.CellInfos.Selected();
    const std::optional<size_t> chosen = selected ? std::optional(it.CellInfos.IndexOf(*selected)) : std::nullopt;
    std::vector<CellInfo> rows{
        {held(ItemTable::CHARGESTAMINA_INDEX), 1, "UI_StaminaCharge_StaminaCharge",
         "UI_StaminaCharge_StaminaCharge_Shortage"},
        {held(ItemTable::DIA_INDEX), StaminaPrice, "UI_StaminaCharge_Dia", "UI_StaminaCharge_Dia_Shortage"},
    };
    // An earlier choice stays at its place. Otherwise the item is taken if one is held; with 0
    // held against a price of 1 it is lacking, and the diamonds are selected.
    rows[chosen.value_or(rows[0].IsLack() ? 1 : 0)].IsSelect = true;
    it.CellInfos.Replace(std::move(rows));
}

Task<> UILackStaminaModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Button_Confirm) co_return;
    const CellInfo& chosen = *it.CellInfos.Selected();
    if (chosen.IsLack() && chosen.Info->DataIndex == ItemTable::DIA_INDEX) {
        co_await _boxes.AskAsync("UI_StaminaCharge_Stamina_Shortage", chosen.Shortage, it.Life);
    } else if (chosen.IsLack()) {
        _boxes.Tell("UI_StaminaCharge_Stamina_Shortage", chosen.Shortage);
    } else if (co_await RequestAsync(it, _server, CS_Item2Stamina{.DataIndex = chosen.Info->DataIndex})) {
        // A failed request leaves the window open with its choice.
        it.Close();
        _boxes.Tell("UI_StaminaCharge_StaminaCharge_Success", "UI_StaminaCharge_StaminaCharge_Complete");
    }
}
