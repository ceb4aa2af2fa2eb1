/*
 * Fills the popup once as it opens: the box stays the same throughout, while the picker follows
 * the count.
 */
#pragma once

#include "game/data/ItemTable.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/items/UIConsumeItemModel.h"
#include "game/ui/screens/gear/shared/UICountPicker.h"

struct UIConsumeItemView final : UIViewOf<UIConsumeItemModel::Showing> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextName;
    Ref<UICountPicker> CountPicker;
    Ref<Button> ButtonConfirm;
    FIELDS_OF(UIView, ItemSlotCell, TextName, CountPicker, ButtonConfirm)

private:
    void Initialize(UIConsumeItemModel::Showing& it) override {
        ItemSlotCell->Setup(it.Data);
        TextName->SetKey(it.Data->Name);
        /* With the button handed over, the picker turns it off at 0, the same count at which the
           model ignores a confirm. */
        CountPicker->Setup(it.Count, it.Life, ButtonConfirm.Get());
    }
};
