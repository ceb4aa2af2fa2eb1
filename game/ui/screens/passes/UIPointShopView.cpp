/*
 * Draws the point shop. Initialize ties the model's reactive values and row lists to widgets until
 * it.Life ends, so a change in the model redraws its part without another call. The cells hold no
 * state of the shop and are drawn anew from the row they get.
 */
#include "game/ui/screens/passes/UIPointShopView.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/SkillTables.h"

void UIPointShopSkillSlotCell::Show(const SkillData*& skill) {
    ImageSkill->ShowIcon("SkillIconAtlas", skill ? skill->IconSprite : "");
}

void UIPointShopSlotCell::Show(UIPointShopModel::ItemCellInfo& cell) {
    // A closed slot has no item, so that is tested first and IsGeted counts only for an open one.
    State->Setup(!cell.SellItemInfo ? eUIStateType::Disable
                 : cell.IsGeted     ? eUIStateType::Normal
                                    : eUIStateType::Active);
    ItemSlotCell->Object().SetActive(cell.SellItemInfo);
    ButtonBuy->Object().SetActive(cell.SellItemInfo);
    // Both item infos may be null in a closed slot, and the lines below dereference them.
    if (!cell.SellItemInfo) return;
    ItemSlotCell->Setup(*cell.SellItemInfo);
    ButtonBuy->Off = !cell.IsCanBuy();
    const int32_t price = cell.ReqItemInfo->Count;
    // A bought dish passes its price as the amount held: at a price of 50 it shows 50 of 50,
    // whatever the player has left.
    ReqItem->SetupPrice(Thing(*cell.ReqItemInfo), cell.IsGeted ? price : cell.Held, price);
    ReqItem->Object().SetActive(!cell.IsAd());
    RectTAd->SetActive(cell.IsAd());
}

void UIPointShopView::Initialize(UIPointShopModel::Showing& it) {
    it.TopCell.Subscribe([this](const auto& top) { ShowTop(top); }, it.Life);
    it.TextRefreshTime.Subscribe([this](const std::string& text) { TextRefreshTime->Set(text); }, it.Life);
    ShowRows(it.SkillCellInfos, *SkillSlotCells, it.Life);
    ShowRows(it.ItemCellInfos, *RectTContainer, it.Life);
}

void UIPointShopView::ShowTop(const UIPointShopModel::TopCellInfo& top) {
    TextName->Set(top.TextName);
    TextMent->Set(top.TextMent);
    TextExp->Set(top.TextExp);
    SliderExp->Fill = top.SliderExp;
    ButtonRefresh->Off = top.Diamonds < PointShopRefreshPrice;
    ReqRefresh->SetupPrice(Service<ItemTable>().Find(ItemTable::DIA_INDEX), top.Diamonds, PointShopRefreshPrice);
}
