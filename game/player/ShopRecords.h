#pragma once

#include <cstdint>
#include <vector>

#include "game/net/ServerRecords.h"

struct RollingOfferData;

// The player's side of shops and draws. Times are server time.

struct GachaInfo : GachaServerInfo {
    int32_t Index = 0;
};

using IAPShopPurchaseInfo = IAPShopPurchaseServerInfo;
using ShopTreasureInfo = ShopTreasureServerInfo;
using PointShopInfo = PointShopServerInfo;

struct RollingOfferInfo {
    int32_t Index = 0;
    double EndTime = 0;  // on the Korea clock
    int32_t Geted = 0;   // steps taken
    const RollingOfferData* Data = nullptr;
};
