/*
 * Fills the cards of shop packages and the small cells of the things inside them. ShowPackageItems
 * is the shared way to lay out plain items, which the steps of rolling offers use too. The student
 * card runs the Show of the ordinary card first and then changes what differs.
 */
#include "game/ui/screens/shop/packages/PackageCells.h"

#include "engine/base/ColorText.h"
#include "engine/base/Services.h"
#include "game/data/ShopTables.h"
#include "game/ui/framework/popups/UITooltipModel.h"

void UIShopPackageItemSlotCell::Setup(const PackageItemCellInfo& item, bool isTaken) {
    // A copy, because the tap comes later and ShowPackageItems passes a temporary that is gone
    // after the call.
    _item = item.Info;
    if (item.IsShowCount)
        ItemSlotCell->Setup(item.Info);
    else
        ItemSlotCell->Setup(Thing(item.Info));
    TextHeader->Object().SetActive(!item.Header.empty());
    if (!item.Header.empty()) TextHeader->SetKey(item.Header);
    Block->SetActive(isTaken);
}

void UIShopPackageItemSlotCell::OnClickSlotCell() { Service<UIController>().Open<UITooltipModel>(_item); }

std::span<const Operation> UIShopPackageItemSlotCell::Operations() const {
    // Static, since the returned span only points at the array.
    static constexpr Operation operations[] = {Do<&UIShopPackageItemSlotCell::OnClickSlotCell>("OnClickSlotCell")};
    return operations;
}

void ShowPackageItems(std::span<const ItemInfo> items, SceneObject& container, bool areTaken) {
    BindCells<UIShopPackageItemSlotCell>(
        items, container, [areTaken](auto& cell, const ItemInfo& item) { cell.Setup({item}, areTaken); });
}

void UIShopPackageBaseSlotCell::Show(PackageCellInfo& card) {
    BindCells<UIShopPackageItemSlotCell>(card.ItemCellInfos, *Contaniner,
                                         [](auto& cell, const auto& item) { cell.Setup(item); });
    TextName->Set(card.PackageName);
    TextCost->Set(card.Cost);
    CostObject->SetActive(!card.IsSoldOut);
    SoldOutObject->SetActive(card.IsSoldOut);
    TextLimitBuyCount->Set(card.LimitBuyCount);
    TextLimitBuyCount->Object().SetActive(!card.IsSoldOut && !card.LimitBuyCount.empty());
    // A sold out card shows no deadline even if its row has one; it gets the same smallest date as
    // a card without an end.
    ExpireTimeRoot->Setup(card.End && !card.IsSoldOut ? *card.End : DateTime::Smallest());
    TextDiscount->Set(card.TextEfficiency);
    DiscountObject->SetActive(!card.TextEfficiency.empty());
    SkinPreviewObject->SetActive(card.Data->PackageType == ePackageType::Skin);
    ShowLook(*card.Data);
}

void UIShopPackageBaseSlotCell::ShowLook(const ShopData& row) {
    int type = 0;
    // Turns on the child whose place equals BgType, counted from 0: with 2, only the third pattern
    // shows. A number beyond the children turns all of them off.
    for (SceneObject& pattern : BgGroups->Children()) pattern.SetActive(type++ == row.BgType);
    if (const auto color = ReadColor(row.BgColor)) ImageBgColor->Tint = *color;
    ImageCenter->ShowIcon("ShopPackageAtlas", row.BgSprite);
    ImageCenterIcon->ShowIcon("ShopPackageAtlas", row.BgIconSprite);
}

void UIShopStudentIDPackageSlotCell::Show(PackageCellInfo& card) {
    // Must come first: it sets CostObject from IsSoldOut, and the line for CostObject below has to
    // win, so that the price gives way to the daily button.
    UIShopPackageBaseSlotCell::Show(card);
    TextExplain->SetKey(card.Data->Explain);
    CostObject->SetActive(!card.IsActivePackage);
    // Once the reward is taken, the button stays in view but disabled.
    ButtonGetDailyReward->Setup(card.IsGetedDailyReward ? eUIStateType::Disable : eUIStateType::Normal);
    ButtonGetDailyReward->Object().SetActive(card.IsActivePackage);
    // Taken from the row itself, because the card's own list holds the fixed benefits instead.
    if (!card.Data->ItemInfos.empty()) ExtraSlotCell->Setup({card.Data->ItemInfos.front()});
}
