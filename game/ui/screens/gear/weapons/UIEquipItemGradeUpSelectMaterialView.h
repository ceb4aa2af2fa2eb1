/*
 * Names the scene parts of the weapon picker: a cell for one candidate, and a view with the list,
 * the count, the confirm button and the info panel. Each Ref is also named in the FIELDS list of
 * its type, so a new part goes in both places.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpSelectMaterialModel.h"
#include "game/ui/screens/gear/weapons/UIWeaponSheet.h"

struct UIEquipItemGradeUpSelectMaterialSlotCell final : SlotCell<UIEquipItemGradeUpSelectMaterialModel::CellInfo> {
    Ref<UIItemSlotCell> ItemSlotCell;
    /* Selected marks a picked weapon and Focus the one in the info panel; both can be on at once. */
    Ref<SceneObject> Selected, Focus;
    FIELDS(ItemSlotCell, Selected, Focus)
    void Show(UIEquipItemGradeUpSelectMaterialModel::CellInfo& row) override;
};

struct UIEquipItemGradeUpSelectMaterialView final : UIViewOf<UIEquipItemGradeUpSelectMaterialModel::Showing> {
    Ref<ScrollList> ScrollView;
    Ref<UIText> TextCount;
    Ref<Button> ButtonConfirm;
    /* The add and remove buttons are only shown or hidden here, while ButtonConfirm stays visible
       and is switched off. */
    Ref<SceneObject> SelectInfoRoot, ButtonAdd, ButtonRemove;
    Ref<UIWeaponSheet> WeaponSheet;
    FIELDS_OF(UIView, ScrollView, TextCount, ButtonConfirm, SelectInfoRoot, ButtonAdd, ButtonRemove, WeaponSheet)

private:
    void Initialize(UIEquipItemGradeUpSelectMaterialModel::Showing& it) override;
    void ShowChoice(UIEquipItemGradeUpSelectMaterialModel::Showing& it);
};
