#pragma once

#include "server/Requests.h"

struct ShopData;

// Takes the payment for a product, which stands in the body's "Receipts", keeps to its limits and counts it. What
// the player gets for it is the caller's to grant.
void Sell(Change& change, const ShopData& row, const Body& body);

// What an item of a product may be besides: the bought track of a pass.
void OpenPass(Change& change, const ItemInfo& item);
