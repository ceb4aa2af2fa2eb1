/*
 * Lays out the scene objects of the stamina window: a cell that shows one payment row, and a view
 * that ties the model's rows to a container, a text and a button.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/stages/hub/UILackStaminaModel.h"

struct UILackStaminaSlotCell final : SlotCell<UILackStaminaModel::CellInfo> {
    /* Show turns on just one of NormalText and LackText, by whether the count covers the price. */
    Ref<SceneObject> Select, NormalText, LackText;
    Ref<UIItemSlotCell> ItemSlotCell;
    FIELDS(Select, NormalText, LackText, ItemSlotCell)
    void Show(UILackStaminaModel::CellInfo& row) override;
};

struct UILackStaminaView final : UIViewOf<UILackStaminaModel::Showing> {
    Ref<SceneObject> RectTSlotCellContainer, RectTTutorialFocusArea;
    Ref<UIText> TextExplain;
    Ref<UIState> UIState_Button;
    FIELDS_OF(UIView, RectTSlotCellContainer, RectTTutorialFocusArea, TextExplain, UIState_Button)

private:
    void Initialize(UILackStaminaModel::Showing& it) override;
};
