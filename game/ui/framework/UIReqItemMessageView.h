/*
 * Declares the view of a cost box with one item cell; UIViewOf hands it the opening already cast
 * to the model's Showing.
 */
#pragma once

#include "game/ui/framework/BoxPanel.h"
#include "game/ui/framework/UIReqItemMessageModel.h"
#include "game/ui/framework/UIReqItemSlotCell.h"
#include "game/ui/framework/UIView.h"

struct UIReqItemMessageView final : UIViewOf<UIReqItemMessageModel::Showing> {
    Ref<UIReqItemSlotCell> ReqItemSlotCell;
    Ref<BoxPanel> Panel;
    FIELDS_OF(UIView, ReqItemSlotCell, Panel)

private:
    void Initialize(UIReqItemMessageModel::Showing& it) override;
};
