/*
 * Chooses, orders and shows the packages of one tab. ShowAccount takes the rows of the wanted type
 * from the shop table, drops those that IsValidShopData refuses, sorts the rest with a key that
 * depends on the type, and turns them into cards. WhenForwarded reuses the open screen for another
 * type or outfit by changing the Showing and running ShowAccount again.
 */
#include "game/ui/screens/shop/tabs/UIShopPackageModel.h"

#include <algorithm>

#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerShop.h"
#include "game/player/SpecialShelf.h"
#include "game/ui/framework/popups/Purchases.h"

namespace {

bool CostsSomething(const ShopData* row) { return row->CurrencyType != eCurrencyType::Free; }

// An item may come without data, so that is tested before its type is read.
bool IsOutfit(const ItemInfo& item) { return item.Data && item.Data->ItemType == eItemType::ActorSkin; }

bool HoldsOutfit(const ShopData& row, auto test) {
    return std::ranges::any_of(row.ItemInfos, [&test](const ItemInfo& item) {
        // Items that carry no outfit are passed over, so the test can take its argument by
        // reference.
        const auto* skin = item.Extra<ActorSkinData>();
        return skin && test(*skin);
    });
}

}  // namespace

void UIShopPackageModel::WhenForwarded(Showing& it, Showing& request) {
    it.PackageType = request.PackageType;
    it.TopOrderIndex = request.TopOrderIndex;
    it.PackageCellInfos.Set({}, std::nullopt);  // the list begins at its top
    ShowAccount(it);
}

void UIShopPackageModel::ShowAccount(Showing& it) {
    std::vector<const ShopData*> rows;
    for (const ShopData* row : _shop.GetValues())
        if (row->PackageType == it.PackageType && IsValidShopData(*row)) rows.push_back(row);
    Sort(rows, it);
    it.PackageCellInfos.Replace(_packages.CardsOf(rows));
    // Reads the new cards, so it has to follow Replace.
    it.ShowsUntil = _packages.NextEndOf(it.PackageCellInfos);
    // Building the special list counts as a visit, even if the list turns out empty.
    if (it.PackageType == ePackageType::Special) _marks.SetRedDotSpecialPackageVisit(true);
}

bool UIShopPackageModel::IsValidShopData(const ShopData& row) const {
    switch (row.PackageType) {
    case ePackageType::Normal:
        // A free package stays listed after it has been taken, while a paid one leaves the list
        // once it is sold out.
        return _player.Shop->IsRunning(row) && (!CostsSomething(&row) || !_purchases.IsSoldOut(row));
    case ePackageType::Special: return IsOnSpecialShelf(row, *_player.Shop);
    case ePackageType::Skin:
        // The package needs at least one outfit and goes as soon as the player owns any outfit in
        // it: of two outfits, owning one is enough.
        return std::ranges::any_of(row.ItemInfos, IsOutfit) &&
               !HoldsOutfit(row,
                            [this](const ActorSkinData& skin) { return _player.Heroes->IsHasSkinData(skin); });
    case ePackageType::RollingOffer: return false;
    default: return true;
    }
}

// Rows stand one behind the other, so their places keep the order of the table.
void UIShopPackageModel::Sort(std::vector<const ShopData*>& rows, const Showing& it) const {
    // False sorts before true, so free packages lead. The row's address comes last and settles
    // ties.
    const auto usual = [](const ShopData* row) { return std::tuple(CostsSomething(row), row->SortingOrder, row); };
    const auto outfits = [&it](const ShopData* row) {
        const bool isTop =
            HoldsOutfit(*row, [&it](const ActorSkinData& skin) { return skin.Index == it.TopOrderIndex; });
        // The wanted outfit makes the first key false and so leads. After it the table's order
        // outweighs the price: a paid row with order 1 stands before a free one with order 2.
        return std::tuple(!isTop, row->SortingOrder, CostsSomething(row), row);
    };
    const auto byEnd = [this](const ShopData* row) {
        const bool isUndated = row->StartTime.empty() && row->EndTime.empty();
        // Within the free and the paid rows, one without an end gets the smallest date and so
        // precedes those with an end. At equal ends, rows that have a start or end time precede
        // undated ones.
        return std::tuple(CostsSomething(row), _purchases.EndOf(*row).value_or(DateTime::Smallest()), isUndated,
                          row);
    };
    if (it.PackageType == ePackageType::Normal)
        std::ranges::sort(rows, {}, usual);
    else if (it.PackageType == ePackageType::Skin)
        std::ranges::sort(rows, {}, outfits);
    else
        std::ranges::sort(rows, {}, byEnd);
}
