/*
 * Lays out two views, one for the offer before a weapon is raised and one for the weapon
 * afterwards. They share no state, as each reads the Showing of its own model. The slot cell
 * serves the offer, with one cell for each weapon that is needed.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gear/weapons/UIEquipItemGradeUpModel.h"

// A place for material: filled (Active) or not (Disable).
struct UIEquipItemGradeUpSlotCell final : SlotCell<Weapon> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIState> UiState;
    FIELDS(ItemSlotCell, UiState)
    void Show(Weapon& weapon) override;
};

struct UIEquipItemGradeUpView final : UIViewOf<UIEquipItemGradeUpModel::Showing> {
    Ref<UIItemSlotCell> MainItemCell;
    // The object that ShowRows fills with material cells.
    Ref<SceneObject> MaterialItemCells;
    Ref<UIReqItemSlotCell> ReqGoldCell;
    // Tinted in the colour of the next grade, or of the present one when there is no next.
    Ref<UIImage> ImageResult;
    Ref<UIText> TextResult, TextOption;
    // Set to true when the weapon can go no higher.
    Ref<UIState> UIStateMaxGrade;
    Ref<Button> ButtonGradeUpActive;
    FIELDS_OF(UIView, MainItemCell, MaterialItemCells, ReqGoldCell, ImageResult, TextResult, TextOption,
              UIStateMaxGrade, ButtonGradeUpActive)

private:
    void Initialize(UIEquipItemGradeUpModel::Showing& it) override;
    // Redraws all but the material cells, which ShowRows looks after.
    void ShowOffer(const UIEquipItemGradeUpModel::Showing& it);
};

struct UIEquipItemGradeUpResultView final : UIViewOf<UIEquipItemGradeUpResultModel::Showing> {
    Ref<UIItemSlotCell> ItemSlotCell;
    Ref<UIImage> ImageResultGrade;
    // TextAfterOption is worked out from the weapon's own row, since no further grade is on offer
    // here.
    Ref<UIText> TextResultGrade, TextAfterOption;
    Ref<UISpecialWeaponTemplateSlotCell> SpecialSkill;
    FIELDS_OF(UIView, ItemSlotCell, ImageResultGrade, TextResultGrade, TextAfterOption, SpecialSkill)

private:
    void Initialize(UIEquipItemGradeUpResultModel::Showing& it) override;
};
