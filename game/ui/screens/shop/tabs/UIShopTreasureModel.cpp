/*
 * Offers things that are paid with other items, in one group whose limits don't reset and one
 * whose limits do. ShowAccount rebuilds both groups from the table and the player's items and
 * purchases. A tap leads to BuyAsync, which checks the offer here first, then asks the server, and
 * shows the rewards that come back.
 */
#include "game/ui/screens/shop/tabs/UIShopTreasureModel.h"

#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

void UIShopTreasureModel::WhenOpenView(Showing& it) {
    const int32_t currencies[] = {ItemTable::ACTORCONVERT_INDEX, ItemTable::CARDCONVERT_INDEX};
    FollowCurrencies(it.CurrencyCellInfos, currencies, _player, it.Life, false);
    it.CurrencyCellInfos.WhenTapped = [this](const ItemCellInfo& row) {
        _ui.Open<UITooltipModel>(Thing(row.Data));
    };
    // Loops over addresses so that the handlers land on the showing's own groups and not on
    // copies.
    for (GroupCellInfo* group : {&it.GoldGroupInfo, &it.SilverGroupInfo}) {
        group->Offers.WhenTapped = [this, &it](const Offer& offer) { it.Life.Start(BuyAsync(it, offer)); };
        group->Offers.WhenPressed = [this](const Offer& offer, std::string_view) {
            _ui.Open<UITooltipModel>(offer.Data->ItemInfo);
        };
    }
}

void UIShopTreasureModel::ShowAccount(Showing& it) {
    SetupGroup(it.GoldGroupInfo, false);
    SetupGroup(it.SilverGroupInfo, true);
}

void UIShopTreasureModel::SetupGroup(GroupCellInfo& group, bool resets) {
    std::vector<Offer> offers;
    for (const ShopTreasureData& row : _treasures) {
        // Keeps the rows that belong to this group: one with a reset timing of None passes only
        // when resets is false.
        if ((row.ResetTiming != eShopResetTiming::None) != resets) continue;
        Offer& offer = offers.emplace_back(&row);
        offer.Held = _player.Items->GetItemCount(row.ReqItemInfo.DataIndex);
        // A limit of 5 with 2 purchases leaves 3. With a limit of 0 Remain stays empty, which
        // means unlimited.
        if (row.LimitCount > 0)
            offer.Remain = std::max(0, row.LimitCount - _player.Shop->GetShopTreasurePurchaseCount(row));
        const bool isBag = row.ItemInfo.DataIndex == ItemTable::INVENTORYSIZE_INDEX;  // it also grows elsewhere
        // A full inventory overrides the count above, so the offer is sold out even if it has
        // purchases left or no limit.
        if (isBag && _player.Items->GetMaxEquipInventoryCount() >= PlayerItems::GetFinalEquipInventoryCount())
            offer.Remain = 0;
    }
    // The first offer's time stands for the whole group, and an empty group keeps its former one.
    // It must be read before the offers are moved away below.
    if (!offers.empty()) group.Reset = _player.Shop->GetShopTreasureExpireTime(*offers.front().Data);
    group.Offers.Replace(std::move(offers));
}

// As a key of the text table; nothing when it can be bought.
const char* UIShopTreasureModel::RefusalOf(const ShopTreasureData& row) const {
    // Once the reset time is reached by the server's clock, the counts on show belong to a past
    // period, so buying is refused. This comes before the price check, and its message wins when
    // both apply.
    const bool resets = row.LimitCount > 0 && row.ResetTiming != eShopResetTiming::None;
    if (resets && _player.Shop->GetShopTreasureExpireTime(row) <= _player.GetCurrentServerUTCTime())
        return "UI_Shop_Treasure_Purchase_Error_Reset";
    return _player.Items->IsEnough(row.ReqItemInfo) ? nullptr : "UI_Shop_Treasure_Purchase_Error_Content";
}

// The offer is taken by value because the rows can be replaced while the request is under way.
Task<> UIShopTreasureModel::BuyAsync(Showing& it, Offer offer) {
    // The view leaves the button on for sold-out offers that don't reset, so taps on those end
    // here.
    if (offer.IsSoldOut()) co_return;
    if (const char* refusal = RefusalOf(*offer.Data)) {
        _boxes.Tell("UI_Shop_Treasure_Purchase_Error_Title", refusal);
        co_return;
    }
    // Marks the lobby's navigation as busy while the request is under way.
    Guard lobby = _navigation.Busy("BuyShopTreasure");
    const auto reply = co_await RequestAsync(it, _server, CS_BuyShopTreasure{.Index = offer.Data->Index},
                                             {.OutlivesScreen = true});
    // Dropped before the rewards, so that navigation isn't held up for as long as they are on
    // screen. Without a reply nothing is shown.
    lobby.Drop();
    if (reply) co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
}
