#pragma once

#include <map>
#include <vector>

#include "game/player/PlayerDataManager.h"

struct GachaInfo;
struct GachaMainData;
struct IAPShopPurchaseServerInfo;
struct MailServerInfo;
struct RollingOfferInfo;
struct RollingOfferServerInfo;
struct ShopData;
struct ShopTreasureData;
struct ShopTreasureServerInfo;

// What the player has bought and drawn, what is on offer, and the mail. The server counts; here it is only read. A
// pointer that it gives holds until the next reply.
class PlayerShop {
public:
    explicit PlayerShop(PlayerDataManager& player) : _player(player), _data(player.Data) {}

    // The days of a product or a banner; one that lacks either date is always there.
    bool IsRunning(const ShopData& row) const;
    bool IsRunning(const GachaMainData& banner) const;

    // Since the last reset, for what is sold so many times a day or a week.
    int32_t GetIAPShopPurchaseCount(int32_t shopIndex) const;
    // Nothing when it was never bought nor offered.
    const IAPShopPurchaseServerInfo* GetIAPShopPurchaseInfo(const ShopData& row) const;
    // The first purchase is over, and with it what it was worth more than later ones.
    bool IsPurchasedMultipleShopData(const ShopData& row) const;
    int32_t GetRealCashPurchaseCount() const;
    bool IsGetedFirstIAPBonus() const;

    // Packages that are offered to this player for some time, and which of them can be bought now.
    bool IsShowedSpecialPackageShopData(const ShopData& row) const;
    bool IsValidSpecialPackageShopData(const ShopData& row) const;
    std::optional<DateTime> TryGetSpecialPackageExpireTime(const ShopData& row) const;
    // When a row that takes a while to come back can be had again. Nothing for any other row.
    std::optional<DateTime> TryGetValidCoolTimeShopData(const ShopData& row) const;

    // The student card: bought for some days, with a reward on each.
    static const ShopData* GetStudentIDPackageData();
    bool IsActiveStudentIDPackage() const;
    std::optional<DateTime> TryGetedStudentIDPackageExpireTime() const;
    // Whether today's reward is taken; nothing without the card.
    std::optional<bool> TryGetedStudentIDPackageDailyReward() const;
    static int32_t GetStudentIDPackageBuffIndex();  // the effect that it has in battles

    int32_t GetShopTreasurePurchaseCount(const ShopTreasureData& row) const;
    // When it can be bought again; the smallest date when there is no limit.
    DateTime GetShopTreasureExpireTime(const ShopTreasureData& row) const;

    std::vector<RollingOfferInfo> GetValidRollingOfferInfos() const;
    bool IsExistRollingOffer(int32_t offer) const;
    const RollingOfferInfo* GetRollingOfferInfo(int32_t offer) const;

    // Nothing before the first draw.
    const GachaInfo* GetGachaInfo(int32_t gacha) const;
    int32_t GetDrawCount(int32_t gacha) const;
    bool HasAdDrawLeft(const GachaMainData& banner) const;  // today

    int64_t GetMailListTime = 0;  // when the mail was last fetched, by the server

    // What replies call.
    void SetupIAPShopPurchaseInfos(const std::map<int32_t, IAPShopPurchaseServerInfo>& infos);
    void SetupShopTreasureInfos(const std::map<int32_t, ShopTreasureServerInfo>& infos);
    void SetupRollingOfferInfos(const std::map<int32_t, RollingOfferServerInfo>& infos);
    void SetGetMailListTime();
    void SetupMailInfo(const std::map<int32_t, MailServerInfo>& infos);

private:
    PlayerDataManager& _player;
    PlayerData& _data;
};
