/*
 * Declares the bag popup's view and its cell, which wraps the common item slot and adds a red dot.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/popups/UICurrencyListModel.h"

struct UICurrencyListSlotCell final : SlotCell<UICurrencyListModel::CurrencyRow> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> RedDot;
    FIELDS(ItemSlotCell, RedDot)
    void Show(UICurrencyListModel::CurrencyRow& row) override;
};

struct UICurrencyListView final : UIViewOf<UICurrencyListModel::Showing> {
    /* Tabs is the parent for the tab cells; EmptySlotCell goes to ShowRows together with
       ScrollView for the items. */
    Ref<SceneObject> Tabs, EmptySlotCell;
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, Tabs, EmptySlotCell, ScrollView)

private:
    void Initialize(UICurrencyListModel::Showing& it) override;
};
