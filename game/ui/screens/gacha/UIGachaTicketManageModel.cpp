/*
 * Sells draw tickets for diamonds. A tap on a row and a change in the account both end in
 * ShowPrice, which takes the price and the highest count from the selected row, so the selection
 * must be settled before it runs. The purchase asks first where a warning applies and then goes to
 * the server as a claim.
 */
#include "game/ui/screens/gacha/UIGachaTicketManageModel.h"

#include "game/data/ItemTable.h"
#include "game/net/requests/GachaRequests.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/gacha/GachaHelper.h"

// A press on the chosen ticket adds one.
void UIGachaTicketManageModel::WhenOpenView(Showing& it) {
    it.TicketInfos.WhenTapped = [this, &it](TicketItemInfo& row) {
        // Select is true when the choice moves to another ticket, whose count then starts at 0.
        it.Count.Set(it.TicketInfos.Select(row) ? 0 : it.Count.Current + 1);
        ShowPrice(it);
    };
}

void UIGachaTicketManageModel::ShowAccount(Showing& it) {
    const TicketItemInfo* selected = it.TicketInfos.Selected();
    // Remembers the choice by its item, because the rows are about to be replaced. With no choice
    // yet, the first ticket found is selected.
    const ItemData* chosen = selected ? selected->Data : nullptr;
    std::vector<TicketItemInfo> rows;
    for (const int32_t ticket : GachaHelper::AllTickets())
        if (const ItemData* item = Service<ItemTable>().Find(ticket))
            rows.push_back({item, _player.Items->GetItemCount(ticket), chosen ? item == chosen : rows.empty()});
    it.TicketInfos.Replace(std::move(rows));
    it.Diamonds = _player.Items->GetItemCount(ItemTable::DIA_INDEX);
    ShowPrice(it);
}

void UIGachaTicketManageModel::ShowPrice(Showing& it) const {
    const TicketItemInfo* chosen = it.TicketInfos.Selected();
    it.Price = chosen ? Service<GachaMainTable>().PriceOf(chosen->Data->Index) : 0;
    // 500 diamonds at a price of 150 allow 3. A price of 0 allows none and must not reach the
    // division.
    it.Count.SetRange(0, it.Price > 0 ? it.Diamonds / it.Price : 0);
}

const char* UIGachaTicketManageModel::WarningFor(int32_t ticket) const {
    if (ticket == ItemTable::SPECIALCHARACTERTICKET_INDEX && !_gacha.IsExistPickupActorGacha())
        return "UI_SpecialTicket_Purchase_Warning_Character";
    if (ticket == ItemTable::SPECIALWEAPONTICKET_INDEX && !_gacha.IsExistPickupEquipGacha())
        return "UI_SpecialTicket_Purchase_Warning_Weapon";
    return nullptr;
}

Task<> UIGachaTicketManageModel::On(Showing& it, eEventType) {
    const TicketItemInfo* chosen = it.TicketInfos.Selected();
    if (!chosen || it.Count.IsNothing()) co_return;
    // Copied before the question is asked, since ShowAccount may replace the rows while the player
    // is still deciding.
    const int32_t ticket = chosen->Data->Index;
    if (const char* warning = WarningFor(ticket))
        if (co_await _boxes.AskAsync("UI_SpecialTicket_Purchase_Warning_Title", warning, it.Life,
                                     "UI_Gacha_Buy") != eAnswer::Ok)
            co_return;
    co_await ClaimAsync(it, _server, CS_GachaBuyTicket{.Index = ticket, .Count = it.Count.Take()});
}
