#pragma once

#include "game/ui/framework/cells/UIItemSlotCell.h"

struct EquipInfo;

// What a weapon is and does. The template "WeaponSheet" is one.
struct UIWeaponSheet final : Component {
    Ref<UIItemSlotCell> EquipSlotCell;
    Ref<UIText> TextLevel, TextName, TextType, TextGrade, TextBP, TextBaseOption, TextWeaponOption;
    Ref<UIImage> ImageGrade, ImageType, ImageDotIlust;
    Ref<SceneObject> RectTOwner;
    FIELDS(EquipSlotCell, TextLevel, TextName, TextType, TextGrade, TextBP, TextBaseOption, TextWeaponOption,
           ImageGrade, ImageType, ImageDotIlust, RectTOwner)
    bool NeedsItsParts() const override { return true; }

    // Grade and options are those of `showGrade`, a row of its family.
    void Setup(const EquipInfo& weapon, const EquipData& showGrade);
};
