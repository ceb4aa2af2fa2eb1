/*
 * Binds the tabs and the catalogue rows to their containers, and draws a costume as a picture with
 * its name. Picking another tab replaces the rows, and the scroll list follows through ShowRows.
 */
#pragma once

#include "game/data/CostumeTables.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/UICostumeListModel.h"

struct UICostumeListSlotCell final : SlotCell<const CostumeData*> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextName;
    FIELDS(ItemSlotCell, TextName)
    void Show(const CostumeData*& row) override {
        /* The row needs no null check, as ObtainableCostumes lists only addresses of table rows. */
        ItemSlotCell->Setup(row);
        TextName->SetKey(row->Name);
    }
};

struct UICostumeListView final : UIViewOf<UICostumeListModel::Showing> {
    Ref<SceneObject> TabSlotCells;
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, TabSlotCells, ScrollView)

private:
    void Initialize(UICostumeListModel::Showing& it) override {
        ShowRows(it.Tabs, *TabSlotCells, it.Life);
        ShowRows(it.CellInfos, *ScrollView, it.Life, {.Step = 0.1f, .Together = 6});
    }
};
