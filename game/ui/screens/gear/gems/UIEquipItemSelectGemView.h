/*
 * Declares the view of the gem choice with its two kinds of cells, one for a colour tab and one
 * for a gem. The view binds the lists of the model to Tabs and ScrollView, and the cells turn each
 * entry into pictures and marks.
 */
#pragma once

#include "engine/scene/Beside.h"
#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/gems/UIEquipItemSelectGemModel.h"
#include "game/ui/screens/gear/gems/UIGemLine.h"

// The Toggle is a component beside this one on the same object, so it is reached with Get and is
// not among the FIELDS.
struct UIEquipItemSelectGemTabSlotCell final : SlotCell<UIEquipItemSelectGemModel::TabCellInfo>, Beside<Toggle> {
    Ref<UIImage> ImageIcon;
    FIELDS(ImageIcon)
    void Show(UIEquipItemSelectGemModel::TabCellInfo& tab) override;
};

struct UIEquipItemSelectGemSlotCell final : SlotCell<UIEquipItemSelectGemModel::CellInfo> {
    Ref<UIGemLine> GemLine;
    // The first is tinted in the gem's colour, the second shows the weapon that the gem sits in
    // now.
    Ref<UIImage> ImageGemBack, ImageEquipItem;
    Ref<SceneObject> RectTEquipItem, Selected;
    FIELDS(GemLine, ImageGemBack, ImageEquipItem, RectTEquipItem, Selected)
    void Show(UIEquipItemSelectGemModel::CellInfo& row) override;
};

struct UIEquipItemSelectGemView final : UIViewOf<UIEquipItemSelectGemModel::Showing> {
    Ref<UIText> TextTitle;
    // Empty is handed to ShowRows together with the gem list, not with the tabs.
    Ref<SceneObject> Tabs, Empty;
    Ref<ScrollList> ScrollView;
    Ref<Button> ButtonEquipActive;
    FIELDS_OF(UIView, TextTitle, Tabs, Empty, ScrollView, ButtonEquipActive)

    // For tutorials: the cell of that gem in the present tab, scrolled into sight, or nothing.
    UIEquipItemSelectGemSlotCell* GetFirstActiveSlotCell(int32_t dataIndex) const;

private:
    void Initialize(UIEquipItemSelectGemModel::Showing& it) override;
};
