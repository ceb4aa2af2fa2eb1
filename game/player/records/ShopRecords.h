#pragma once

#include <cstdint>

#include "game/net/ServerRecords.h"

struct ItemInfo;
struct RandomBoxData;
struct RollingOfferData;

// The player's side of shops and draws. Times are server time.

struct GachaInfo : GachaServerInfo {
    int32_t Index = 0;
};

using IAPShopPurchaseInfo = IAPShopPurchaseServerInfo;
using ShopTreasureInfo = ShopTreasureServerInfo;

struct PointShopInfo : PointShopServerInfo {
    // What a slot sells and what it takes; nothing for a slot without an offer.
    const ItemInfo* GetItemInfo(int32_t slot) const;
    const ItemInfo* GetReqItemInfo(int32_t slot) const;
    bool IsGetedItemInfo(int32_t slot) const;

private:
    const RandomBoxData* OfferOf(int32_t slot) const;
};

struct RollingOfferInfo {
    int32_t Index = 0;
    double EndTime = 0;  // on the Korea clock
    int32_t Geted = 0;   // steps taken
    const RollingOfferData* Data = nullptr;
};
