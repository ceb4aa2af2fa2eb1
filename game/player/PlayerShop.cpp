/*
 * Joins what the server has recorded about purchases, offers, draws and mail with the rows of the
 * shop tables, and answers from both. The Setup methods write the records; the other methods
 * mostly look one up, and a missing record has its own answer, such as 0, null or the smallest
 * date. Two clocks are in use and must not be mixed: expiry times of purchases are compared in
 * UTC, while sale periods, rolling offers and the day of the card's reward go by the Korea clock.
 */
#include "game/player/PlayerShop.h"

#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/data/GachaTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/data/base/DateWindow.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/ShopRecords.h"

namespace {

// A special row without a duration or a limit has no expiry to speak of, so it never counts as a
// timed offer.
bool IsLimitedSpecial(const ShopData& row) {
    return row.PackageType == ePackageType::Special && row.Duration > 0 && row.LimitCount > 0;
}

// Takes any row with a start and an end. The end itself still belongs to the period, unlike the
// expiry times below, which are over once they are reached.
bool RunsAt(DateTime gameClock, const auto& row) {
    return DateWindow{row.StartTime, row.EndTime, DateWindow::LastMoment::Included}.Runs(gameClock);
}

}  // namespace

bool PlayerShop::IsRunning(const ShopData& row) const { return RunsAt(_player.GetCurrentServerKrTime(), row); }
bool PlayerShop::IsRunning(const GachaMainData& banner) const {
    return RunsAt(_player.GetCurrentServerKrTime(), banner);
}

// An unknown product and one without a record both give 0. For a row with resets, CountForLimit
// takes the count since the last one: Count 9 and CountR 2 give 2.
int32_t PlayerShop::GetIAPShopPurchaseCount(int32_t shopIndex) const {
    const ShopData* row = Service<ShopTable>().FindByShopIndex(shopIndex);
    const auto* info = row ? GetIAPShopPurchaseInfo(*row) : nullptr;
    return info ? CountForLimit(*row, *info) : 0;
}
// Records are kept by ShopIndex, not by the row's Index, so rows with the same ShopIndex share
// one.
const IAPShopPurchaseInfo* PlayerShop::GetIAPShopPurchaseInfo(const ShopData& row) const {
    return FindIn(_data.IAPShopPurchaseInfos, row.ShopIndex);
}
bool PlayerShop::IsPurchasedMultipleShopData(const ShopData& row) const {
    const auto* info = GetIAPShopPurchaseInfo(row);
    // A record can exist for something that was offered and not yet bought, hence the look at
    // Count.
    return row.MultipleIndex > 0 && info && info->Count > 0;
}
int32_t PlayerShop::GetRealCashPurchaseCount() const {
    int32_t count = 0;
    for (const auto& [shopIndex, info] : _data.IAPShopPurchaseInfos) {
        const ShopData* row = Service<ShopTable>().FindByShopIndex(shopIndex);
        // Adds the plain Count, which resets don't lower. Products that the table no longer has
        // are left out.
        if (row && row->CurrencyType == eCurrencyType::RealCash) count += info.Count;
    }
    return count;
}
bool PlayerShop::IsGetedFirstIAPBonus() const { return _data.IsGetedFirstIAPBonus; }

bool PlayerShop::IsShowedSpecialPackageShopData(const ShopData& row) const {
    // The record alone shows that the package was offered; it may have run out or be sold out.
    return row.PackageType == ePackageType::Special && GetIAPShopPurchaseInfo(row);
}
bool PlayerShop::IsValidSpecialPackageShopData(const ShopData& row) const {
    const auto end = TryGetSpecialPackageExpireTime(row);
    // An end exists only together with a record, so the pointer needs no check of its own, as long
    // as end is tested first. With a limit of 2 and an end of 101, a count of 1 is valid at 100,
    // but not at 101.
    return end && _player.GetCurrentServerUTCTime() < *end && GetIAPShopPurchaseInfo(row)->Count < row.LimitCount;
}
std::optional<DateTime> PlayerShop::TryGetSpecialPackageExpireTime(const ShopData& row) const {
    const auto* info = GetIAPShopPurchaseInfo(row);
    if (!info || !IsLimitedSpecial(row)) return {};
    return DateTime{info->ExpireTime};
}
std::optional<DateTime> PlayerShop::TryGetValidCoolTimeShopData(const ShopData& row) const {
    if (row.CoolTime() <= 0) return {};
    const auto* info = GetIAPShopPurchaseInfo(row);
    // Without a record there is nothing to wait for, and the smallest date has passed already. A
    // stored time may have passed too, so the caller has to compare it.
    return info ? DateTime{info->ExpireTime} : DateTime::Smallest();
}

const ShopData* PlayerShop::GetStudentIDPackageData() {
    for (const ShopData* row : Service<ShopTable>().GetValues())
        if (row->PackageType == ePackageType::StudentID) return row;
    return nullptr;
}
bool PlayerShop::IsActiveStudentIDPackage() const { return TryGetedStudentIDPackageExpireTime().has_value(); }
std::optional<DateTime> PlayerShop::TryGetedStudentIDPackageExpireTime() const {
    const ShopData* row = GetStudentIDPackageData();
    const auto* info = row ? GetIAPShopPurchaseInfo(*row) : nullptr;
    if (!info || info->Count <= 0 || _player.GetCurrentServerUTCTimeMilliseconds() >= info->ExpireTime) return {};
    return DateTime{info->ExpireTime};
}
std::optional<bool> PlayerShop::TryGetedStudentIDPackageDailyReward() const {
    // An active card proves that both the row and its record exist, which the next line relies on.
    if (!IsActiveStudentIDPackage()) return {};
    const DateTime last{GetIAPShopPurchaseInfo(*GetStudentIDPackageData())->Value1.To<int64_t>()};
    // Whole dates are compared on the Korea clock, so the same day of another year doesn't count.
    // 15:00 UTC on 2 March is already 3 March there.
    return last.ToGameClock().Date() == _player.GetCurrentServerKrTime().Date();
}
int32_t PlayerShop::GetStudentIDPackageBuffIndex() {
    const ItemData* row = Service<ItemTable>().Find(ItemTable::STUDENTIDBUFF_INDEX);
    return row ? ToWhole(row->Value1) : 0;
}

int32_t PlayerShop::GetShopTreasurePurchaseCount(const ShopTreasureData& row) const {
    return CountForLimit(row, ValueOf(_data.ShopTreasureInfos, row.Index));
}
DateTime PlayerShop::GetShopTreasureExpireTime(const ShopTreasureData& row) const {
    if (row.LimitCount < 1) return DateTime::Smallest();
    if (const auto* info = FindIn(_data.ShopTreasureInfos, row.Index)) return {info->ExpireTime};
    // With no stored time, the reset is worked out from now. At noon UTC, a daily one comes at
    // 15:00 UTC, which is midnight in Korea.
    return NextReset(_player.GetCurrentServerUTCTime(), row.ResetTiming);  // never bought
}

std::vector<RollingOfferInfo> PlayerShop::GetValidRollingOfferInfos() const {
    std::vector<RollingOfferInfo> valid;
    // EndTime is on the Korea clock, so UTC would keep an offer nine hours too long. The list
    // holds copies, which later replies don't change.
    for (const auto& [index, offer] : _data.RollingOfferInfos)
        if (offer.EndTime > double(_player.GetCurrentServerKrTime().Milliseconds)) valid.push_back(offer);
    return valid;
}
// Also true for an offer whose time is over, as long as its record is there.
bool PlayerShop::IsExistRollingOffer(int32_t offer) const { return _data.RollingOfferInfos.contains(offer); }
const RollingOfferInfo* PlayerShop::GetRollingOfferInfo(int32_t offer) const {
    return FindIn(_data.RollingOfferInfos, offer);
}
const GachaInfo* PlayerShop::GetGachaInfo(int32_t gacha) const { return FindIn(_data.Gachas, gacha); }
int32_t PlayerShop::GetDrawCount(int32_t gacha) const {  // ever
    const GachaInfo* drawn = GetGachaInfo(gacha);
    return drawn ? drawn->TotalCounter : 0;
}
bool PlayerShop::HasAdDrawLeft(const GachaMainData& banner) const {
    // With three ad draws a day, a count of 2 leaves one and 3 leaves none.
    return ValueOf(_data.Gachas, banner.Index).DailyAdGacha < banner.DailyAdGacha;
}

void PlayerShop::SetupIAPShopPurchaseInfos(const std::map<int32_t, IAPShopPurchaseServerInfo>& infos) {
    // Replaces the records that the reply names and keeps the others. Changed follows the loop, so
    // listeners see the whole reply at once.
    for (const auto& [index, info] : infos) _data.IAPShopPurchaseInfos[index] = info;
    _player.Changed();
}

void PlayerShop::SetupShopTreasureInfos(const std::map<int32_t, ShopTreasureServerInfo>& infos) {
    for (const auto& [index, info] : infos) _data.ShopTreasureInfos[index] = info;
    _player.Changed();
}

void PlayerShop::SetupRollingOfferInfos(const std::map<int32_t, RollingOfferServerInfo>& infos) {
    // An offer without a table row is dropped, so each record stored here has its row.
    for (const auto& [index, info] : infos)
        if (const auto* row = Service<RollingOfferTable>().Find(index))
            _data.RollingOfferInfos[index] = {index, info.EndTime, info.Geted, row};
}
void PlayerShop::SetGetMailListTime() { GetMailListTime = _player.GetCurrentServerUTCTimeMilliseconds(); }

void PlayerShop::SetupMailInfo(const std::map<int32_t, MailServerInfo>& infos) {
    // Rewards are converted on arrival, so the stored mail holds them ready to show.
    for (const auto& [index, info] : infos)
        _data.MailInfos[index] = {info.Index, info.ExpireTime, _player.Items->ToRewardInfos(info.ItemInfos),
                                  info.Message};
}
