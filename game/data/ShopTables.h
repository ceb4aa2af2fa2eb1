#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Dates.h"
#include "game/data/ItemInfo.h"
#include "game/data/base/ExpTable.h"

ENUM(eStoreType, int32_t, None = 0, Google, Apple)
ENUM(eProductType, int32_t, Consumable = 0, NonConsumable, Subscription)
ENUM(eCurrencyType, int32_t, None = 0, RealCash, Free, Ad)
ENUM(ePackageType, int32_t, None = 0, Normal, Special, StudentID, Skin, RollingOffer)
ENUM(ePackageTrigger, int32_t, None = 0, AcademyLevelUp, ClearStoryMode, Date, GetCharacter, GetEquip, PackageBuy,
     ClearQuest, ClearOnBoarding, BattleFail)
ENUM(eShopResetTiming, int32_t, None = 0, Daily, Weekly, EndTime)

// When a limit begins anew: with a day of the game's clock, or with a Monday. The smallest date is never.
DateTime NextReset(DateTime now, eShopResetTiming timing);
// What was bought of a product or a treasure, as its limit counts.
int32_t CountForLimit(const auto& row, const auto& bought) {
    return row.ResetTiming == eShopResetTiming::None ? bought.Count : bought.CountR;
}

// A product or package of the shop.
struct ShopData {
    int32_t Index = 0;
    int32_t ShopIndex = 0;  // the product, as the server, the account and other tables name it
    int32_t Group = 0;
    std::vector<ItemInfo> ItemInfos;
    std::string Name;
    std::string Explain;
    eStoreType StoreType = eStoreType::None;
    eProductType ProductType = eProductType::Consumable;
    eCurrencyType CurrencyType = eCurrencyType::None;
    ePackageType PackageType = ePackageType::None;
    ePackageTrigger PackageTrigger = ePackageTrigger::None;
    float TriggerValue1 = 0;
    float TriggerValue2 = 0;
    std::string ProductId;
    std::string IconSprite;
    int32_t Duration = 0;
    int32_t LimitCount = 0;  // below 1: as often as one likes
    int32_t DiscountRate = 0;
    int32_t EfficiencyRate = 0;
    int32_t MultipleIndex = 0;  // the row that takes this one's place after the first purchase
    float BuyItemCoolTime = 0;
    eShopResetTiming ResetTiming = eShopResetTiming::None;
    std::string StartTime;
    std::string EndTime;
    int32_t BgType = 0;
    std::string BgSprite;
    std::string BgColor = "#58526D";
    std::string BgIconSprite;
    bool IsBest = false;
    int32_t SortingOrder = 0;
    bool IsSpecialActorGacha = false;
    bool IsBattleFail = false;

    void WhenColumnsRead() { DropEmptyItems(ItemInfos); }
    int64_t CoolTime() const;  // milliseconds from one purchase to the next; packages have none

    FIELDS(Index, ShopIndex, Group, ItemInfos, Name, Explain, StoreType, ProductType, CurrencyType, PackageType,
           PackageTrigger, TriggerValue1, TriggerValue2, ProductId, IconSprite, Duration, LimitCount, DiscountRate,
           EfficiencyRate, MultipleIndex, BuyItemCoolTime, ResetTiming, StartTime, EndTime, BgType, BgSprite,
           BgColor, BgIconSprite, Column(IsBest, "Best"), SortingOrder,
           Column(IsSpecialActorGacha, "SpecialActorGacha"), IsBattleFail)
};
class ShopTable : public BaseTable<ShopData> {
public:
    // Whose rows are for sale, whichever store the device has.
    void SetStore(eStoreType store);

    // What is for sale, in table order.
    const std::vector<const ShopData*>& GetValues() const { return _forSale; }
    const ShopData* FindByShopIndex(int32_t shopIndex) const;
    // The first that holds this item; with a value, as its Value1.
    const ShopData* FindSelling(int32_t item, std::optional<int32_t> value = {}) const;
    const ShopData* FindByProductId(std::string_view productId) const;

protected:
    void WhenLoaded() override;

private:
    eStoreType _store = eStoreType::Google;
    std::vector<const ShopData*> _forSale;
};

// An item that is paid with another item.
struct ShopTreasureData {
    int32_t Index = 0;
    ::ItemInfo ItemInfo;
    ::ItemInfo ReqItemInfo;
    int32_t LimitCount = 0;
    eShopResetTiming ResetTiming = eShopResetTiming::None;

    FIELDS(Index, ItemInfo, ReqItemInfo, LimitCount, ResetTiming)
};
class ShopTreasureTable : public BaseTable<ShopTreasureData> {};

// Index is the level of the point shop.
struct PointShopData {
    int32_t Index = 0;
    uint32_t PreExp = 0;
    uint32_t Exp = 0;
    std::string LevelName;
    std::string Ment;
    int32_t OpenSlot = 0;
    int32_t RefreshTime = 0;
    int32_t RandomGroup = 0;
    std::vector<int32_t> SkillGroups;  // keys of skill rows, as the next
    int32_t NewSkillGroup = 0;

    FIELDS(Index, PreExp, Exp, LevelName, Ment, OpenSlot, RefreshTime, RandomGroup, SkillGroups, NewSkillGroup)
};
class PointShopTable : public ExpTable<PointShopData> {};

ENUM(eRollingOfferLifeType, int32_t, Normal = 0, Personal)
ENUM(eRollingOfferTrigger, int32_t, StartTime = 0, ClearQuest, Gacha, ClearOnBoarding, GachaCount,
     CardLevelUpCount, ClearCostumeStage)

// Offers that open one after the other. A step is sold by the product that one of its entries names, else paid
// with an advertisement when one asks for it, else free.
struct RollingOfferData {
    int32_t Index = 0;
    std::string Name;
    std::string StartTime;
    std::string EndTime;
    std::string BannerImage;
    int32_t Duration = 0;
    eRollingOfferLifeType LifeType = eRollingOfferLifeType::Normal;
    eRollingOfferTrigger Trigger = eRollingOfferTrigger::StartTime;
    int32_t TriggerValue = 0;
    std::vector<std::vector<ItemInfoRollingOffer>> RewardInfos;

    FIELDS(Index, Name, StartTime, EndTime, BannerImage, Duration, LifeType, Trigger, TriggerValue,
           Column(RewardInfos, "Reward[0]"))
};
class RollingOfferTable : public BaseTable<RollingOfferData> {};
