/*
 * Binds the guide's Showing to its widgets: the package rows fill SlotCells, and DoNotShowToday
 * sets the toggle's state. Both bindings are tied to the Showing's Life, so they end with it.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/shop/offers/UIBattleFailGuideModel.h"

struct UIBattleFailGuideView final : UIViewOf<UIBattleFailGuideModel::Showing> {
    Ref<SceneObject> SlotCells;
    Ref<UIState> ToggleDoNotShowToday;
    FIELDS_OF(UIView, SlotCells, ToggleDoNotShowToday)

    void Initialize(UIBattleFailGuideModel::Showing& it) override {
        ShowRows(it.MainCellInfos, *SlotCells, it.Life);
        it.DoNotShowToday.Subscribe([this](bool isOn) { ToggleDoNotShowToday->Setup(isOn); }, it.Life);
    }
};
