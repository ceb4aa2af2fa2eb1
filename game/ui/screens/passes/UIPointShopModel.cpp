/*
 * Runs the cafeteria: a menu of dishes that lasts until its expiry time, and a level that rises
 * with the shop's points. ShowAccount compares that time with the one on show to tell a new menu
 * from a change within the same one. A countdown leads to RenewMenuAsync, which also runs at
 * opening if the menu has already ended. Buying goes through ProcessBuyItemAsync, which shows the
 * rewards and then any new level.
 */
#include "game/ui/screens/passes/UIPointShopModel.h"

#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/PlayerData.h"
#include "game/ui/framework/popups/AskWhile.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/screens/passes/LevelUpPanels.h"

namespace {

std::string NameOf(const PointShopData& level) {
    return Format("Lv.{0} ", level.Index) + TextTable::Get(level.LevelName);
}

}  // namespace

bool UIPointShopModel::ItemCellInfo::IsAd() const {
    return ReqItemInfo && ReqItemInfo->Data->ItemType == eItemType::AdShow;
}

bool UIPointShopModel::ItemCellInfo::IsCanBuy() const {
    // A slot without a price or already taken cannot be bought. An advert needs no holdings; any
    // other price must be covered by what the player holds.
    return ReqItemInfo && !IsGeted && (IsAd() || Held >= ReqItemInfo->Count);
}

void UIPointShopModel::WhenOpenView(Showing& it) {
    it.SkillCellInfos.WhenTapped = [this](const SkillData* skill) {
        if (skill) _ui.Open<UITooltipModel>(SkillOfKind{skill, eSkillType::PointShopSkill});
    };
    it.ItemCellInfos.WhenTapped = [this](const ItemCellInfo& cell) {
        if (cell.SellItemInfo) _ui.Open<UITooltipModel>(*cell.SellItemInfo);
    };
    it.ItemCellInfos.WhenPressed = [this, &it](const ItemCellInfo& cell, std::string_view) {
        it.Life.Start(ProcessBuyItemAsync(it, cell));
    };
    // A menu that is still valid needs no request. Otherwise loading stays unfinished until the
    // renewal succeeds.
    if (ExpireTime() > _player.GetCurrentServerUTCTime()) return;
    it.IsCompleteLoading = false;
    it.Life.Start(RenewMenuAsync(it));
}

void UIPointShopModel::ShowAccount(Showing& it) {
    SetupTopCellInfo(it);
    // The same end means the same menu, so the cells alone are replaced, with fresh holdings and
    // taken marks, and the countdown runs on.
    if (it.MenuEnds != ExpireTime())
        BeginMenu(it);
    else
        it.ItemCellInfos.Replace(ItemCellInfos());
}

const PointShopData* UIPointShopModel::Level() const {
    const PointShopTable& levels = Service<PointShopTable>();
    return levels.Find(levels.GetLevel(_player.Data.PointShop.Exp));
}

DateTime UIPointShopModel::ExpireTime() const { return DateTime{int64_t(_player.Data.PointShop.ExpireTime)}; }

void UIPointShopModel::SetupTopCellInfo(Showing& it) {
    const PointShopData& level = *Level();
    const PointShopData* next = Service<PointShopTable>().Find(level.Index + 1);
    const uint32_t exp = _player.Data.PointShop.Exp;
    it.TopCell =
        TopCellInfo{NameOf(level), TextTable::Get(level.Ment),
                    next ? Format(TextTable::Get("UI_Cafeteria_EXP"), next->Exp - exp) : "",
                    Service<PointShopTable>().GetExpRate(exp), _player.Items->GetItemCount(ItemTable::DIA_INDEX)};
    std::vector<const SkillData*> skills;
    for (const int32_t index : level.SkillGroups) skills.push_back(Service<SkillTable>().Find(index));
    // Brings the list to exactly three; the added entries are null, and a tap on them does
    // nothing.
    skills.resize(3);
    it.SkillCellInfos.Replace(std::move(skills));
}

std::vector<UIPointShopModel::ItemCellInfo> UIPointShopModel::ItemCellInfos() const {
    const PointShopInfo& menu = _player.Data.PointShop;
    std::vector<ItemCellInfo> cells;
    for (int32_t slot = 0; slot < SlotCount; slot++) {
        const ItemInfo* price = menu.GetReqItemInfo(slot);
        cells.push_back({slot, menu.GetItemInfo(slot), price,
                         price ? _player.Items->GetItemCount(price->DataIndex) : 0, menu.IsGetedItemInfo(slot)});
    }
    return cells;
}

void UIPointShopModel::BeginMenu(Showing& it) {
    it.ItemCellInfos = ItemCellInfos();
    // Remembered so that ShowAccount can recognise the next menu.
    it.MenuEnds = ExpireTime();
    const auto count = [this, &it](int64_t seconds) {
        // Hours are not cut at a day: 93,784 seconds read 26:03:04.
        const std::string time = Format("{0:#0}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
        it.TextRefreshTime = Format(TextTable::Get("UI_Cafeteria_Refresh_Time"), time);
        if (seconds == 0) it.Life.Start(RenewMenuAsync(it));
    };
    Countdown(_player, it.MenuEnds, count, it.Menu.Renew(it.Life));
}

// Without a valid menu there is nothing to show: then it closes, and the next opening asks again.
Task<> UIPointShopModel::RenewMenuAsync(Showing& it) {
    // The game's clock is ahead of the server's, which would refuse it until its own has come so far.
    constexpr int64_t ahead = 2 * OneSecond;
    // Waits while the screen is blocked, too. A menu that ends at 12:00:00 is asked for from
    // 12:00:02 by the game's clock.
    const auto mayAsk = [this, &it] {
        return !it.BlockReasons.Any() && ExpireTime() + ahead <= _player.GetCurrentServerUTCTime();
    };
    co_await Until(mayAsk, it.Menu.Renew(it.Life));
    if (co_await RequestAsync(it, _server, CS_PointShopRefresh{.ByCurrency = false}))
        it.IsCompleteLoading = true;
    else
        it.Close();
}

// The question closes with the menu that it is about.
Task<> UIPointShopModel::On(Showing& it, eEventType) {
    // The end is kept from the moment of the press. The question falls if a new menu arrives or if
    // the clock reaches the end of this one.
    const auto stands = [this, end = ExpireTime()] {
        return end == ExpireTime() && _player.GetCurrentServerUTCTime() < end;
    };
    const MessageBox box{.Title = TextTable::Get("UI_Cafeteria_Refresh"),
                         .Text = TextTable::Get("UI_Cafeteria_Refresh_Dia"),
                         .Button2 = "UI_Cancle"};
    if (co_await AskWhileAsync<UIMessageBoxModel>(_ui, it.Life, stands, box))
        co_await RequestAsync(it, _server, CS_PointShopRefresh{.ByCurrency = true});
}

// The cell is taken by value because the rows can be replaced while this waits for the server.
Task<> UIPointShopModel::ProcessBuyItemAsync(Showing& it, ItemCellInfo cell) {
    if (!cell.IsCanBuy()) co_return;
    // Kept from before the purchase, which may add points. Both pointers lead into the same table,
    // so comparing them compares levels.
    const PointShopData* before = Level();
    const auto tellChanged = [this] { _boxes.Tell("UI_Cafeteria_Refresh", "UI_Cafeteria_Purchase_Fail"); };
    // If the menu has expired on the server, the player is told so by this box.
    const Sending how{.OnError = {{int32_t(eErrorCode::FailPointShopBuyItemExpireTime), tellChanged}}};
    const CS_PointShopBuyItem request{.SlotIndex = cell.Slot};
    const auto reply = co_await (cell.IsAd() ? _purchases.RequestForAdAsync(it, request, how)
                                             : RequestAsync(it, _server, request, how));
    if (!reply) co_return;
    // The rewards are awaited first, so the level-up screen opens after them.
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
    if (const PointShopData* level = Level(); level != before)
        _ui.Open<UIPointShopLevelUpResultModel>(NameOf(*level), Service<SkillTable>().Find(level->NewSkillGroup));
}
