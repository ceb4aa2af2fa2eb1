/*
 * Declares the view of a single costume: its sheet, the block for its set and the buttons for what
 * can be done to it. Initialize subscribes once, and ShowSet is called from that subscription.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/costumes/CostumeWidgets.h"
#include "game/ui/screens/costumes/UICostumeModel.h"

struct UICostumeView final : UIViewOf<UICostumeModel::Showing> {
    Ref<UICostumeSheet> CostumeSheet;
    Ref<SceneObject> SetBlock, SetMembers, SetActive;
    Ref<UIText> TextSetName, TextSetOption;
    Ref<SceneObject> ButtonEquip, ButtonUnequip, ButtonChangeOption, ButtonGradeUp;
    FIELDS_OF(UIView, CostumeSheet, SetBlock, SetMembers, SetActive, TextSetName, TextSetOption, ButtonEquip,
              ButtonUnequip, ButtonChangeOption, ButtonGradeUp)

private:
    void Initialize(UICostumeModel::Showing& it) override;
    /* Accepts an info without a set and then hides the whole block. */
    void ShowSet(const UICostumeModel::CellInfo& info);
};
