/*
 * Declares the view of the single gem. Initialize sets the fixed parts and subscribes ShowGem to
 * the rest.
 */
#pragma once

#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/gems/UIGemItemModel.h"

struct UIGemItemView final : UIViewOf<UIGemItemModel::Showing> {
    Ref<UIItemSlotCell> GemSlotCell;
    Ref<UIText> TextLevel, TextName, TextBP, TextOption;
    Ref<UIImage> ImageEquipItem;
    /* The first is hidden for a gem without a weapon, the second whenever the model offers no
       crafting. */
    Ref<SceneObject> RectTEquipItem, ButtonLevelUp;
    FIELDS_OF(UIView, GemSlotCell, TextLevel, TextName, TextBP, TextOption, ImageEquipItem, RectTEquipItem,
              ButtonLevelUp)

private:
    void Initialize(UIGemItemModel::Showing& it) override;
    void ShowGem(const GemInfo& gem, const UIGemItemModel::CellInfo& cell);
};
