#pragma once

#include "server/Requests.h"

struct ShopData;

// Takes the payment for a product, keeps to its limits and counts it. What
// the player gets for it is the caller's to grant.
void Sell(Change& change, const ShopData& row, const std::string& receipt, const Decimal& price);

// What an item of a product may be besides: the bought track of a pass.
void OpenPass(Change& change, const ItemInfo& item);
