#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/CommonTable.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/base/DateWindow.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/GrowthEnds.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/ShopRecords.h"
#include "server/Calendar.h"
#include "server/PlayerView.h"
#include "server/Requests.h"
#include "server/Sales.h"

namespace {

// --- Products ---

// The step of an offer that is bought with the product, when it is the player's next one.
void TakeStepOf(Change& change, const ShopData& product) {
    if (product.PackageType != ePackageType::RollingOffer) return;
    for (auto& [index, offer] : change.Account.RollingOfferInfos) {
        const RollingOfferData* row = Service<RollingOfferTable>().Find(index);
        if (!row || size_t(offer.Geted) >= row->RewardInfos.size()) continue;
        const auto& next = row->RewardInfos[size_t(offer.Geted)];
        if (!std::ranges::count(next, product.ShopIndex, &ItemInfoRollingOffer::ShopIndex)) continue;
        offer.Geted++;
        return;
    }
}

// Only the device that has paid knows what else it was for. Another one, to which the store brings the purchase,
// names the product alone.
void Purchase(Change& change, const CS_IAPPurchase& request, SC_IAPPurchase&) {
    const ShopData& row = Change::Need(Service<ShopTable>().Find(request.Index));
    Change::Require(!row.IsSpecialActorGacha);  // it is sold with the choice of a hero, or not at all
    Sell(change, row, request.Receipts, request.Price);
    for (const ItemInfo& item : row.ItemInfos) OpenPass(change, item);
    change.Grant(row.ItemInfos);
    TakeStepOf(change, row);
}

// A special package is on offer for some minutes from the moment at which the player sees it first. Others are
// shown as well, and nothing follows from it.
void ShowPackage(Change& change, const CS_IAPShowPackage& request, SC_IAPShowPackage& reply) {
    for (const int32_t index : request.Indexes) {
        const ShopData& row = Change::Need(Service<ShopTable>().FindByShopIndex(index));
        if (row.PackageType != ePackageType::Special) continue;
        const IAPShopPurchaseServerInfo shown{.ExpireTime = change.Now + row.Duration * OneMinute};
        reply.IAPShopPurchaseInfos[index] =
            change.Account.IAPShopPurchaseInfos.try_emplace(index, shown).first->second;
    }
}

// The diamonds that a student ID brings every day.
void StudentPackage(Change& change, const CS_IAPStudentPackage& request, SC_IAPStudentPackage&) {
    const ShopData& row = Change::Need(PlayerShop::GetStudentIDPackageData());
    // The lobby names the row, the shop the product.
    Change::Require(request.Index == row.Index || request.Index == row.ShopIndex);
    IAPShopPurchaseServerInfo& bought = change.Account.IAPShopPurchaseInfos[row.ShopIndex];
    const auto day = [](int64_t time) { return DateTime{time}.ToGameClock().Date(); };
    Change::Require(change.Now < bought.ExpireTime);
    Change::Require(day(bought.Value1.To<int64_t>()) < day(change.Now));
    bought.Value1 = change.Now;
    const auto daily = std::ranges::find(row.ItemInfos, ItemTable::STUDENTIDDAILYDIA_INDEX, &ItemInfo::DataIndex);
    if (daily != row.ItemInfos.end()) change.Grant(ItemTable::DIA_INDEX, daily->Count);
}

void FirstBonus(Change& change, const CS_IAPFirstBonus&, SC_IAPFirstBonus&) {
    Change::Require(change.Account.IAPFirstBonus < 2 && !change.Account.Receipts.empty());
    change.Account.IAPFirstBonus = 2;
    change.Grant(CommonTable::Data().IAPFirstBonusItemInfos);
}

void BuyTreasure(Change& change, const CS_BuyShopTreasure& request, SC_BuyShopTreasure&) {
    const ShopTreasureData& row = Change::Need(Service<ShopTreasureTable>().Find(request.Index));
    ShopTreasureServerInfo& bought = change.Account.ShopTreasureInfos[row.Index];
    Change::Require(!IsSoldOut(row, bought));
    if (row.ItemInfo.DataIndex == ItemTable::INVENTORYSIZE_INDEX) {
        const PlayerView player(change.Account, change.Now);
        Change::Require(player.Items->GetMaxEquipInventoryCount() < player.Items->GetFinalEquipInventoryCount());
    }
    change.Spend(row.ReqItemInfo);
    bought.Count++;
    bought.CountR++;
    bought.ExpireTime = NextReset(change, row.ResetTiming);
    change.Grant(row.ItemInfo);
}

// --- The point shop: goods drawn for each slot, each to be had once ---

void PointShopRefresh(Change& change, const CS_PointShopRefresh& request, SC_PointShopRefresh&) {
    PointShopServerInfo& shop = change.Account.PointShopInfo;
    const PointShopData& level = Change::Need(Service<PointShopTable>().GetData(shop.Exp));
    if (request.ByCurrency)
        change.Spend(ItemTable::DIA_INDEX, PointShopRefreshPrice);
    else
        Change::Require(double(change.Now) >= shop.ExpireTime);
    shop = {.Exp = shop.Exp, .ExpireTime = double(change.Now + level.RefreshTime * OneHour)};
    const PlayerView player(change.Account, change.Now);
    const auto isOfUse = [&](const RandomBoxData& goods) { return IsOfUse(player, goods.BoxItemInfo.DataIndex); };
    for (int32_t slot = 0; slot < level.OpenSlot; slot++)
        shop.Items.push_back(
            Change::Need(Service<RandomBoxTable>().OpenBoxData(level.RandomGroup, isOfUse)).Index);
}

void PointShopBuyItem(Change& change, const CS_PointShopBuyItem& request, SC_PointShopBuyItem&) {
    PointShopServerInfo& shop = change.Account.PointShopInfo;
    const int32_t slot = request.SlotIndex;
    Change::Require(double(change.Now) < shop.ExpireTime, eErrorCode::FailPointShopBuyItemExpireTime);
    Change::Require(size_t(slot) < shop.Items.size() && !std::ranges::count(shop.Geted, slot));
    const RandomBoxData& goods = Change::Need(Service<RandomBoxTable>().Find(shop.Items[size_t(slot)]));
    const bool isForAnAd = goods.ReqItemInfo.Count > 0 && goods.ReqItemInfo.DataIndex == ItemTable::ADSHOW_INDEX;
    if (isForAnAd)
        change.Count(eAchievementMissionType::AdViewCount);
    else
        change.Spend(goods.ReqItemInfo);
    shop.Geted.push_back(slot);
    shop.Exp++;
    change.Grant(goods.BoxItemInfo);
    change.Count(eAchievementMissionType::BuyPointShopItem);
}

// --- Rolling offers: steps that open one after the other. Their end is told on the game's clock ---

double GameClockOf(const Change& change) { return double(DateTime{change.Now}.ToGameClock().Milliseconds); }

// An offer stays in the account after its end, so that it comes only once.
void RollingOfferShow(Change& change, const CS_RollingOfferShow& request, SC_RollingOfferShow& reply) {
    for (const int32_t index : request.Indexes) {
        const RollingOfferData& row = Change::Need(Service<RollingOfferTable>().Find(index));
        // The player's clock is a moment ahead or behind: an offer out of its days is left out and no error.
        if (!DateWindow{row.StartTime, row.EndTime}.Contains(DateTime{change.Now}.ToGameClock())) continue;
        const double end = row.LifeType == eRollingOfferLifeType::Personal
                               ? GameClockOf(change) + double(row.Duration * OneMinute)
                               : double(GetDateFromyyyyMMdd(row.EndTime).Milliseconds);
        reply.RollingOfferInfos[index] =
            change.Account.RollingOfferInfos.try_emplace(index, RollingOfferServerInfo{end}).first->second;
    }
}

void RollingOfferBuy(Change& change, const CS_RollingOfferBuy& request, SC_RollingOfferBuy&) {
    const RollingOfferData& row = Change::Need(Service<RollingOfferTable>().Find(request.DataIndex));
    const int32_t number = request.RewardIndex;  // of the step, from 1
    Change::Require(change.Account.RollingOfferInfos.contains(row.Index));
    Change::Require(number >= 1 && size_t(number) <= row.RewardInfos.size());
    RollingOfferServerInfo& offer = change.Account.RollingOfferInfos[row.Index];
    const auto& step = row.RewardInfos[size_t(number - 1)];

    const auto sold = std::ranges::find_if(step, &ItemInfoRollingOffer::ShopIndex);
    const ShopData* product =
        sold == step.end() ? nullptr : &Change::Need(Service<ShopTable>().FindByShopIndex(sold->ShopIndex));
    const bool isPaid = product && product->CurrencyType == eCurrencyType::RealCash;  // that arrives in any case
    Change::Require(isPaid || GameClockOf(change) < offer.EndTime);
    if (product) {
        Change::Require(product->Index == request.ShopIndex);
        Sell(change, *product, request.Receipts, request.Price);
        change.Grant(product->ItemInfos);
    } else {
        for (const ItemInfo& item : step) change.Grant(item);
        change.Count(eAchievementMissionType::AdViewCount,
                     std::ranges::any_of(step, &ItemInfoRollingOffer::IsReqAd));
    }
    // Two devices may have paid for the same step: what was paid for arrives all the same.
    if (!isPaid || number > offer.Geted) Change::Require(++offer.Geted == number);
}

}  // namespace

const RequestTable& ShopRequests() {
    static const RequestTable table = {
        On<Purchase>(),
        On<ShowPackage>(),
        On<StudentPackage>(),
        On<FirstBonus>(),
        On<BuyTreasure>(),
        On<PointShopRefresh>(eContentsType::PointShop),
        On<PointShopBuyItem>(eContentsType::PointShop),
        On<RollingOfferShow>(),
        On<RollingOfferBuy>(),
    };
    return table;
}
