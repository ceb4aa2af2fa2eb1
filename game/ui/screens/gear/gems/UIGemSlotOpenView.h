/*
 * Declares the view for opening a socket: the weapon, the required item and the confirm button.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/gems/UIGemSlotOpenModel.h"

struct UIGemSlotOpenView final : UIViewOf<UIGemSlotOpenModel::Showing> {
    Ref<UIItemSlotCell> ItemSlotCell;
    /* Drawn together with the button by ShowCost, from one and the same cost. */
    Ref<UIReqItemSlotCell> ReqItem;
    Ref<Button> ButtonConfirmActive;
    FIELDS_OF(UIView, ItemSlotCell, ReqItem, ButtonConfirmActive)

private:
    void Initialize(UIGemSlotOpenModel::Showing& it) override;
};
