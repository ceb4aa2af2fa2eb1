/*
 * Fills the student card and three shelves for either the money tab or the ad tab. WhenOpenView
 * wires selling, buying and tooltips once and subscribes to Tab; from then on a change of Tab runs
 * ShowAccount, which rebuilds the card and the shelves from the shop table and the player's
 * purchases. That is why a forwarded request has only to set Tab.
 */
#include "game/ui/screens/shop/tabs/UIShopNormalModel.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UITooltipModel.h"

namespace {

struct ShelfRow {
    int32_t Group = 0;  // of the shop's rows; 0: there is no such shelf
    const char* Name = "";
};
// The third entry is left at group 0, so the money tab fills two shelves and the last one stays
// empty.
constexpr ShelfRow MoneyShelves[3] = {{201, "UI_Shop_Purchase_Dia"}, {301, "UI_Shop_Purchase_Gold"}};
constexpr ShelfRow AdShelves[3] = {{601, "UI_Shop_Purchase_Ads_Currency"},
                                   {602, "UI_Shop_Purchase_Ads_Training"},
                                   {603, "UI_Shop_Purchase_Ads_Enhace"}};

}  // namespace

void UIShopNormalModel::WhenOpenView(Showing& it) {
    _packages.Sell(it, it.PackageCell, {});
    for (Shelf& shelf : it.Shelves) {
        shelf.ItemCellInfos.WhenTapped = [this, &it](const Goods& goods) {
            it.Life.Start(_purchases.BuyAsync(it, goods.Data));
        };
        shelf.ItemCellInfos.WhenPressed = [this](const Goods& goods, std::string_view) {
            _ui.Open<UITooltipModel>(*goods.Data, goods.Info);
        };
    }
    it.Tab.Subscribe([this, &it](eTab) { ShowAccount(it); }, it.Life);
}

void UIShopNormalModel::ShowAccount(Showing& it) {
    if (const ShopData* card = _player.Shop->GetStudentIDPackageData())
        it.PackageCell.Replace({_packages.CardOf(*card)});
    it.ShowsUntil = _packages.NextEndOf(it.PackageCell);
    // Both arrays must be as long as Shelves, because the loop below indexes them by its size.
    const auto& shelves = it.Tab == eTab::Ad ? AdShelves : MoneyShelves;
    for (size_t i = 0; i < it.Shelves.size(); i++) {
        // The name goes first: the view reads it when the rows are replaced, and would otherwise
        // show the name from the previous tab.
        it.Shelves[i].Name = shelves[i].Name;
        it.Shelves[i].ItemCellInfos.Replace(GoodsOf(shelves[i].Group, it.Tab));
    }
}

std::vector<UIShopNormalModel::Goods> UIShopNormalModel::GoodsOf(int32_t group, eTab tab) const {
    std::vector<Goods> goods;
    for (const ShopData* row : _shop.GetValues()) {
        // Group 0 stands for a missing shelf and must match nothing, even if a row of the table
        // has that group.
        if (group == 0 || row->Group != group) continue;
        const bool isForAnAd = row->CurrencyType == eCurrencyType::Ad;
        // An empty row has no front item to show, and an ad row among the money shelves, or the
        // reverse, would get the wrong button. Such rows are logged and left out.
        if (row->ItemInfos.empty() || isForAnAd != (tab == eTab::Ad))
            LogError(Format("Row {0} of the shop is empty, or has the wrong currency for its tab", row->Index));
        else
            goods.push_back(isForAnAd ? ForAnAd(*row) : ForMoney(*row));
    }
    return goods;
}

// The first purchase gives more: the cell shows the usual amount all the time, and a badge until then.
UIShopNormalModel::Goods UIShopNormalModel::ForMoney(const ShopData& row) const {
    // If this row gives 200 and its MultipleIndex leads to a row that gives 100, the cell shows
    // 100 throughout. The 200 row is sold until it has been bought once, then the 100 row, and the
    // price follows the row sold. When the linked row is missing or empty, this row plays both
    // parts.
    const ShopData* usual = row.MultipleIndex > 0 ? _shop.Find(row.MultipleIndex) : nullptr;
    if (!usual || usual->ItemInfos.empty()) usual = &row;
    const ShopData* sold = _player.Shop->IsPurchasedMultipleShopData(row) ? usual : &row;
    return {sold, usual->ItemInfos.front(), _purchases.PriceLabel(*sold)};
}

UIShopNormalModel::Goods UIShopNormalModel::ForAnAd(const ShopData& row) const {
    // A limit of 3 with 1 purchase leaves 2; a count above the limit is shown as 0.
    const int32_t left = row.LimitCount - _player.Shop->GetIAPShopPurchaseCount(row.ShopIndex);
    const std::string text = Format(TextTable::Get("UI_Shop_Free_Count"), std::max(left, 0));
    return {&row, row.ItemInfos.front(), text, _purchases.IsSoldOut(row)};
}
