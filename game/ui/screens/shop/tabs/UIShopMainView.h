/*
 * Binds the shop's tab buttons to fixed cells, with a step of 0 between them, for the life of the
 * showing.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/shop/tabs/UIShopMainModel.h"

struct UIShopMainView final : UIViewOf<UIShopMainModel::Showing> {
    Ref<SceneObject> TabSlotCells;
    FIELDS_OF(UIView, TabSlotCells)

    void Initialize(UIShopMainModel::Showing& it) override {
        ShowRows(it.Tabs.Buttons, *TabSlotCells, it.Life, {.Step = 0}, eCells::Fixed);
    }
};
