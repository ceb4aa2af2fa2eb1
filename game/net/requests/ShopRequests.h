/*
 * Holds the requests of the shops: purchases with receipts, packages and offers to be shown, the
 * point shop and the rolling offers. The purchases that need proof send Receipts and Price along
 * with the index. Replies to the show requests bring the state of the offers and no rewards, while
 * the buying ones add WithRewards and the records that may have changed.
 */
#pragma once

#include "game/net/PacketTypes.h"
#include "game/net/ReplyParts.h"

struct SC_IAPPurchase
    : Reply<ePacketType::IAPPurchase, WithPID, WithPurchases, WithCharacters, WithEquips, WithGems, WithCostumes,
            WithRewards, WithBattlePass, WithStoryPasses, WithAcademyPasses, WithRollingOffers> {};
struct CS_IAPPurchase : Request<"IAPPurchase/Purchase", SC_IAPPurchase> {
    int32_t Index = 0;
    std::string Receipts;
    // A Decimal rather than a double, which could not hold a price such as 0.99 exactly.
    Decimal Price;
    FIELDS(Index, Receipts, Price)
};

struct SC_IAPShowPackage : Reply<ePacketType::IAPShowPackage, WithPID, WithPurchases> {};
struct CS_IAPShowPackage : Request<"IAPPurchase/ShowPackage", SC_IAPShowPackage> {
    std::vector<int32_t> Indexes;
    FIELDS(Indexes)
};

struct SC_IAPStudentPackage : Reply<ePacketType::IAPStudentPackage, WithPID, WithPurchases, WithRewards> {};
struct CS_IAPStudentPackage : Request<"IAPPurchase/StudentPackage", SC_IAPStudentPackage> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_BuyShopTreasure : Reply<ePacketType::BuyShopTreasure, WithPID, WithCharacters, WithItems, WithEquips,
                                  WithGems, WithCards, WithCostumes, WithRewards, WithTreasures> {};
struct CS_BuyShopTreasure : Request<"IAPPurchase/BuyShopTreasure", SC_BuyShopTreasure> {
    int32_t Index = 0;
    FIELDS(Index)
};

struct SC_IAPFirstBonus : Reply<ePacketType::IAPFirstBonus, WithPID, WithCharacters, WithEquips, WithGems,
                                WithRewards, WithFirstBonus> {};
struct CS_IAPFirstBonus : Request<"IAPPurchase/IAPFirstBonus", SC_IAPFirstBonus> {};

struct SC_PointShopRefresh : Reply<ePacketType::PointShopRefresh, WithPID, WithItems, WithPointShop> {};
// Whether this spends depends on the object, so SpendsOrClaims is an ordinary const method here:
// true with ByCurrency set, false for the refresh that costs nothing. ByCurrency has to be set
// before anyone asks.
struct CS_PointShopRefresh : Request<"PointShop/Refresh", SC_PointShopRefresh> {
    bool ByCurrency = false;  // or in its time, which costs nothing
    FIELDS(ByCurrency)
    bool SpendsOrClaims() const { return ByCurrency; }
};

struct SC_PointShopBuyItem : Reply<ePacketType::PointShopBuyItem, WithPID, WithItems, WithCards, WithGems,
                                   WithPointShop, WithCostumes, WithRewards> {};
struct CS_PointShopBuyItem : Request<"PointShop/BuyItem", SC_PointShopBuyItem> {
    // Starts at -1, unlike the other numbers in this file, so a request whose slot was not set can
    // be told from one for slot 0.
    int32_t SlotIndex = -1;
    FIELDS(SlotIndex)
};

struct SC_RollingOfferShow : Reply<ePacketType::RollingOfferShow, WithPID, WithRollingOffers> {};
struct CS_RollingOfferShow : Request<"RollingOffer/Show", SC_RollingOfferShow> {
    std::vector<int32_t> Indexes;
    FIELDS(Indexes)
};

struct SC_RollingOfferBuy : Reply<ePacketType::RollingOfferBuy, WithPID, WithPurchases, WithCharacters, WithEquips,
                                  WithGems, WithCostumes, WithRewards, WithRollingOffers> {};
struct CS_RollingOfferBuy : Request<"RollingOffer/Buy", SC_RollingOfferBuy> {
    // All three have the same type, so the compiler does not notice when two of them are swapped.
    int32_t DataIndex = 0, RewardIndex = 0, ShopIndex = 0;
    std::string Receipts;
    Decimal Price;
    FIELDS(DataIndex, RewardIndex, ShopIndex, Receipts, Price)
};
