/*
 * Binds the hub's showing to its scene objects: a cell for each tab button, and a view for the
 * backgrounds and the title.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/UIComplexButton.h"
#include "game/ui/screens/stages/hub/UIStageMainModel.h"

// Its button sends the event of its tab.
struct UIStageMainTabSlotCell final : SlotCell<UIStageMainModel::TabCellInfo> {
    // Show turns on one of the two, by whether the tab is selected.
    Ref<SceneObject> RectTNormal, RectTActive;
    Ref<UIUnlockFxPlayer> Lock;
    FIELDS(RectTNormal, RectTActive, Lock)
    void Show(UIStageMainModel::TabCellInfo& row) override;
};

struct UIStageMainView final : UIViewOf<UIStageMainModel::Showing> {
    Ref<SceneObject> TabSlotCells, TabBackgroundList;  // each in the order of the tabs
    Ref<UIText> TextTabName;
    FIELDS_OF(UIView, TabSlotCells, TabBackgroundList, TextTabName)

private:
    void Initialize(UIStageMainModel::Showing& it) override;
};
