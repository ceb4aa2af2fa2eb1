#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Dates.h"
#include "game/data/ItemInfo.h"

struct ShopData;

// One of the things in a package.
struct PackageItemCellInfo {
    ItemInfo Info;
    std::string Header = {};  // a key of the text table
    bool IsShowCount = true;
};

// A package as its card shows it. Packages makes them.
struct PackageCellInfo {
    const ShopData* Data = nullptr;
    std::vector<PackageItemCellInfo> ItemCellInfos;
    std::string PackageName, Cost;
    std::string TextEfficiency, LimitBuyCount;  // empty: not shown
    std::optional<DateTime> End;                // in UTC
    bool IsSoldOut = false;
    bool IsActivePackage = false, IsGetedDailyReward = false;  // of the student card
};
