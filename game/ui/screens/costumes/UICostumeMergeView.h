/*
 * Declares the merge screen's view and the cell of its material list. The view listens to the
 * Showing and passes the parts on to widgets, while each cell draws one row with its selection
 * mark. All state of the screen stays in the Showing, except the scope of the running preview.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/CostumeWidgets.h"
#include "game/ui/screens/costumes/UICostumeMergeModel.h"

struct UICostumeMergeSlotCell final : SlotCell<UICostumeMergeModel::CellInfo> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<SceneObject> Selected;
    FIELDS(ItemSlotCell, Selected)
    void Show(UICostumeMergeModel::CellInfo& row) override;
};

class UICostumeMergeView final : public UIViewOf<UICostumeMergeModel::Showing> {
public:
    Ref<SceneObject> Root1, Root2, Empty, SelectRoot, SelectHint;
    Ref<UIMarkedCostume> Base, Material, Preview;
    Ref<Button> ButtonMerge, ButtonConfirm;
    Ref<UICostumeSheet> SelectInfo;
    Ref<ScrollList> ScrollView;
    FIELDS_OF(UIView, Root1, Root2, Empty, SelectRoot, SelectHint, Base, Material, Preview, ButtonMerge,
              ButtonConfirm, SelectInfo, ScrollView)

private:
    void Initialize(UICostumeMergeModel::Showing& it) override;
    void ShowMaterial(UICostumeMergeModel::Showing& it);
    void ShowSelected(Rows<UICostumeMergeModel::CellInfo>& rows);
    /* The results come by value, so the coroutine keeps its own copy while it is suspended. */
    Task<> CycleAsync(CostumeRows results, Scope& scope);

    ScopeSlot _cycle;
};
