/*
 * Draws the goods and shelves of the normal and ad tabs. A shelf binds its rows to item cells,
 * hides or shows itself whenever they change, and fades in a little after the shelf before it. A
 * change of tab also resets the scroll position.
 */
#include "game/ui/screens/shop/tabs/UIShopNormalView.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ShopTables.h"

void UIShopNormalItemSlotCell::Show(UIShopNormalModel::Goods& goods) {
    const ShopData& row = *goods.Data;
    const bool isForAnAd = row.CurrencyType == eCurrencyType::Ad;
    ImageItem->ShowIcon("ItemIconAtlas", row.IconSprite);
    TextName->Set(ExplainGetter::GetName(goods.Info));
    TextCount->Set("x" + TransformNumber(goods.Info.Count));
    // Reads the row being sold. After the first purchase that is the usual row, so the badge goes
    // once that row has no MultipleIndex.
    ImageMultiple->SetActive(!isForAnAd && row.MultipleIndex > 0);
    RectTBest->SetActive(row.IsBest);
    RectTSoldOut->SetActive(goods.IsSoldOut);
    ButtonNormal->Object().SetActive(!isForAnAd);
    ButtonAd->Object().SetActive(isForAnAd);
    (isForAnAd ? TextButtonAd : TextButton)->Set(goods.TextButton);
    (isForAnAd ? ButtonAd : ButtonNormal)->Off = goods.IsSoldOut;
}

void UIShopItemRowListSlotCell::Setup(UIShopNormalModel::Shelf& shelf, float showDelay, Scope& scope) {
    ShowRows(shelf.ItemCellInfos, *ItemSlotCellContainer, scope);
    const auto show = [this, &shelf](eRows) {
        Object().SetActive(!shelf.ItemCellInfos.empty());
        if (!shelf.ItemCellInfos.empty()) TextRowListName->SetKey(shelf.Name);
    };
    // The same shelf serves both tabs, so its name and visibility are renewed with its rows rather
    // than once in Setup.
    shelf.ItemCellInfos.Subscribe(show, scope);
    Get<Group>()->Alpha = 0;
    TweenTo(AlphaOf(*Get<Group>()), 1, 0.3f).After(showDelay).Play(Clock::Real, scope);
}

void UIShopNormalView::Initialize(UIShopNormalModel::Showing& it) {
    ShowRows(it.PackageCell, *StudentRoot, it.Life);
    float delay = 0.1f;
    // The delay grows before it is passed on, so the three shelves wait 0.15, 0.2 and 0.25.
    BindCells<UIShopItemRowListSlotCell>(
        it.Shelves, *Container, [&](auto& cell, auto& shelf) { cell.Setup(shelf, delay += 0.05f, it.Life); });
    it.Tab.Subscribe([this](auto) { Scroll->SetPosition({0, 1}); }, it.Life);
}
