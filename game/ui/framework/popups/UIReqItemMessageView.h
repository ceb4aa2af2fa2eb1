/*
 * Binds the cost question's panel and the item cell, which Initialize fills or hides according to
 * the box.
 */
#pragma once

#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/popups/BoxPanel.h"
#include "game/ui/framework/popups/UIReqItemMessageModel.h"
#include "game/ui/framework/stack/UIView.h"

struct UIReqItemMessageView final : UIViewOf<UIReqItemMessageModel::Showing> {
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<BoxPanel> Panel;
    FIELDS_OF(UIView, ReqItemSlotCell, Panel)

private:
    void Initialize(UIReqItemMessageModel::Showing& it) override;
};
