#pragma once

#include "game/data/ShopTables.h"
#include "game/player/PlayerShop.h"

// What the shop has on the shelf of special packages, to which its dot leads. Draws sell theirs themselves.
inline bool IsOnSpecialShelf(const ShopData& row, const PlayerShop& shop) {
    return shop.IsValidSpecialPackageShopData(row) && !row.IsSpecialActorGacha;
}
