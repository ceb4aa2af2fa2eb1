/*
 * Declares the view of a pass's contents and its row cell. The cell draws one ItemInfo; the view
 * holds the title, the price and the container that the rows fill.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/passes/UIPassItemListModel.h"

struct UIPassItemListSlotCell final : SlotCell<ItemInfo> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIText> TextName, TextCount;
    FIELDS(ItemSlotCell, TextName, TextCount)
    void Show(ItemInfo& item) override;
};

struct UIPassItemListView final : UIViewOf<UIPassItemListModel::Showing> {
    Ref<UIText> TextTitle, TextCost;
    Ref<SceneObject> Container;
    FIELDS_OF(UIView, TextTitle, TextCost, Container)

private:
    void Initialize(UIPassItemListModel::Showing& it) override;
};
