/*
 * Works out when shop limits reset, and answers searches among the rows of one chosen store.
 * SetStore and WhenLoaded rebuild that list, which the Find methods read.
 */
#include "game/data/ShopTables.h"

DateTime NextReset(DateTime now, eShopResetTiming timing) {
    const DateTime here = now.ToGameClock();
    // Midnight of the game clock, put back on the clock of now. If the game is 9 hours ahead,
    // 20:00 becomes 05:00 tomorrow, and its midnight is 15:00 today.
    const DateTime midnight = here.Date() - (here - now);
    switch (timing) {
    case eShopResetTiming::Daily: return midnight + OneDay;
    // Day 1 gives 7 days and day 0 gives 1, so the reset falls on the next day 1, never today.
    case eShopResetTiming::Weekly: return midnight + (7 - (here.DayOfWeek() + 6) % 7) * OneDay;
    default: return DateTime::Smallest();
    }
}

int64_t ShopData::CoolTime() const {
    return PackageType == ePackageType::None ? int64_t(BuyItemCoolTime * OneSecond) : 0;
}

void ShopTable::SetStore(eStoreType store) {
    _store = store;
    WhenLoaded();
}

void ShopTable::WhenLoaded() {
    // The list holds pointers to rows, so it must be rebuilt after each load.
    _forSale.clear();
    for (const ShopData& row : Values())
        if (row.StoreType == _store) _forSale.push_back(&row);
}

const ShopData* ShopTable::FindByShopIndex(int32_t shopIndex) const {
    const auto found = std::ranges::find(_forSale, shopIndex, &ShopData::ShopIndex);
    return found == _forSale.end() ? nullptr : *found;
}

const ShopData* ShopTable::FindByProductId(std::string_view productId) const {
    const auto found = std::ranges::find(_forSale, productId, &ShopData::ProductId);
    return found == _forSale.end() ? nullptr : *found;
}

// Without a value, any Value1 will do; the first fitting row wins.
const ShopData* ShopTable::FindSelling(int32_t item, std::optional<int32_t> value) const {
    const auto isIt = [&](const ItemInfo& it) {
        return it.DataIndex == item && (!value || it.Value1.To() == *value);
    };
    for (const ShopData* row : _forSale)
        if (std::ranges::any_of(row->ItemInfos, isIt)) return row;
    return nullptr;
}
