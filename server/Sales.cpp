#include "server/Sales.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/platform/Codec.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/services/local/LocalReceipt.h"

namespace {

// Each receipt pays once. Kept as its hash, as it is a secret of the store's.
void TakeReceipt(Change& change, const std::string& receipt) {
    const std::string hash = Sha256::Of(receipt);
    Change::Require(!receipt.empty(), eErrorCode::FailIAPInvalidReceipts);
    Change::Require(!std::ranges::count(change.Account.Receipts, hash), eErrorCode::FailIAPExistsReceipts);
    change.Account.Receipts.push_back(hash);
}

// In yen: only where a store sells in them does the game ask for the birthday. Who has not answered there yet may
// be of any age.
std::optional<int32_t> MonthlyLimit(const Account& account, DateTime today, bool isInYen) {
    constexpr int32_t lowest = 5'000;
    const DateTime born = GetDateFromyyyyMMdd(account.BirthDay);
    if (!born.IsReal()) return isInYen ? std::optional(lowest) : std::nullopt;
    const bool hadBirthday = std::pair(today.Month(), today.Day()) >= std::pair(born.Month(), born.Day());
    const int age = today.Year() - born.Year() - (hadBirthday ? 0 : 1);
    if (age >= 18) return std::nullopt;
    return age < 16 ? lowest : 20'000;
}

// A purchase that is refused here stays with the store, which brings it again until a month has room for it.
void KeepToMonthlyLimit(Change& change, const std::string& receipt, const Decimal& price) {
    Account& account = change.Account;
    const DateTime today = DateTime{change.Now}.ToGameClock();
    const auto limit = MonthlyLimit(account, today, IsPaidInYen(receipt));
    if (!limit) return;
    const int32_t month = today.Year() * 100 + today.Month();
    if (std::exchange(account.SpendingMonth, month) != month) account.SpentInMonth = 0;
    account.SpentInMonth += price;
    Change::Require(price >= 0);
    Change::Require(account.SpentInMonth <= *limit, eErrorCode::FailIAPPurchaseMonthLimit);
}

}  // namespace

void Sell(Change& change, const ShopData& row, const std::string& receipt, const Decimal& price) {
    // The receipt comes first: a store that brings a purchase again has to hear that it has arrived.
    const bool isPaid = row.CurrencyType == eCurrencyType::RealCash;
    if (isPaid) TakeReceipt(change, receipt);
    if (isPaid) KeepToMonthlyLimit(change, receipt, price);
    Change::Require(row.CurrencyType != eCurrencyType::None);

    IAPShopPurchaseServerInfo& bought = change.Account.IAPShopPurchaseInfos[row.ShopIndex];
    Change::Require(!IsSoldOut(row, bought), eErrorCode::FailIAPPurchaseLimitCount);
    const bool isOffer = row.PackageType == ePackageType::Special;
    const int64_t coolTime = row.CoolTime();
    Change::Require(!isOffer || bought.ExpireTime > 0);
    // What was paid for arrives, however long the payment took.
    if (!isPaid) {
        Change::Require(change.IsRunning(row.StartTime, row.EndTime));
        Change::Require(!isOffer || change.Now < bought.ExpireTime);
        Change::Require(coolTime <= 0 || change.Now >= bought.ExpireTime);
    }

    bought.Count++;
    bought.CountR++;
    if (coolTime > 0) bought.ExpireTime = change.Now + coolTime;
    if (row.PackageType == ePackageType::StudentID)
        bought.ExpireTime = std::max(change.Now, bought.ExpireTime) + row.Duration * OneDay;
    if (row.CurrencyType == eCurrencyType::Ad) change.Count(eAchievementMissionType::AdViewCount);
}

// One that is open already, as it was bought on another device meanwhile, is refused like whatever is sold out:
// then the store gives the money back.
void OpenPass(Change& change, const ItemInfo& item) {
    const auto open = [](auto& mark) {
        Change::Require(!mark, eErrorCode::FailIAPPurchaseLimitCount);
        mark = true;
    };
    const auto value = item.Value1.To<int32_t>();
    switch (Change::Need(Service<ItemTable>().Find(item.DataIndex)).ItemType) {
    case eItemType::BuyActorPassDefine: return open(change.Character(value).Pass2Geted);
    case eItemType::BuyStoryStagePassDefine:
        return open(MarksOf(change.Account.StoryStagePassInfos, value).Geted2);
    case eItemType::BuyAcademyPassDefine: return open(MarksOf(change.Account.AcademyPassInfos, value).Geted2);
    case eItemType::BuyBattlePass2: return open(change.Account.BattlePassInfos.IsOpen2);
    default: return;
    }
}
