#pragma once

#include "game/data/ShopTables.h"
#include "server/Change.h"

// Takes the payment for a product, keeps to its limits and counts it. What the player gets for it is the caller's
// to grant.
void Sell(Change& change, const ShopData& row, const std::string& receipt, const Decimal& price);

// A product or a treasure, by what was bought of it.
bool IsSoldOut(const auto& row, const auto& bought) {
    return row.LimitCount > 0 && CountForLimit(row, bought) >= row.LimitCount;
}

// What an item of a product may be besides: the bought track of a pass.
void OpenPass(Change& change, const ItemInfo& item);

// What was taken of one pass.
template <class Map>
auto& MarksOf(std::optional<Map>& passes, int32_t index) {
    if (!passes) passes.emplace();
    return (*passes)[index];
}
