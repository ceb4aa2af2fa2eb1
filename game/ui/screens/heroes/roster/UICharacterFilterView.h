/*
 * Shows the four groups of filter choices, each under a scene object of its own, from the rows in
 * the model's Showing.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/roster/UICharacterFilterModel.h"

struct UICharacterFilterView final : UIViewOf<UICharacterFilterModel::Showing> {
    Ref<SceneObject> Properties, AttackTypes, Gets, Classes;
    FIELDS_OF(UIView, Properties, AttackTypes, Gets, Classes)

private:
    void Initialize(UICharacterFilterModel::Showing& it) override {
        /* The rows are shown with the Showing's Life, which bounds how long they stay bound to
           these objects. */
        ShowRows(it.Property, *Properties, it.Life);
        ShowRows(it.AttackType, *AttackTypes, it.Life);
        ShowRows(it.Get, *Gets, it.Life);
        ShowRows(it.Class, *Classes, it.Life);
    }
};
