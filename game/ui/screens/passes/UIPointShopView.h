/*
 * Declares the widgets of the point shop: one cell type for a skill, one for a dish, and the view
 * that holds both lists. The view fills them from the model's Showing. Dishes go in a scroll list,
 * while the skills sit under a plain scene object.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/passes/UIPointShopModel.h"

struct UIPointShopSkillSlotCell final : SlotCell<const SkillData*> {
    Ref<UIImage> ImageSkill;
    FIELDS(ImageSkill)
    void Show(const SkillData*& skill) override;
};

struct UIPointShopSlotCell final : SlotCell<UIPointShopModel::ItemCellInfo> {
    Ref<UIState> State;  // Active: on sale; Normal: bought; Disable: closed
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<Button> ButtonBuy;
    // Shown in place of ReqItem when the dish is paid for with an ad; one of the two is active in
    // an open slot.
    Ref<SceneObject> RectTAd;
    Ref<UIReqItemSlotCell> ReqItem;
    FIELDS(State, ItemSlotCell, ButtonBuy, RectTAd, ReqItem)
    void Show(UIPointShopModel::ItemCellInfo& cell) override;
};

struct UIPointShopView final : UIViewOf<UIPointShopModel::Showing> {
    Ref<UIText> TextName, TextMent, TextExp, TextRefreshTime;
    // An image used as a bar: its Fill is set from the model's SliderExp.
    Ref<UIImage> SliderExp;
    Ref<Button> ButtonRefresh;
    Ref<UIReqItemSlotCell> ReqRefresh;
    Ref<SceneObject> SkillSlotCells;
    Ref<ScrollList> RectTContainer;
    FIELDS_OF(UIView, TextName, TextMent, TextExp, TextRefreshTime, SliderExp, ButtonRefresh, ReqRefresh,
              SkillSlotCells, RectTContainer)

private:
    void Initialize(UIPointShopModel::Showing& it) override;
    void ShowTop(const UIPointShopModel::TopCellInfo& top);
};
