#pragma once

#include "game/ui/framework/cells/UIItemSlotCell.h"

struct CostumeInfo;

// The marks of a costume's grade and place. Both hide without a costume.
struct UICostumeGrade final : Component {
    Ref<SceneObject> Normal, Rare, Epic;
    FIELDS(Normal, Rare, Epic)
    void Setup(const CostumeData* costume);
};
struct UICostumeType final : Component {
    Ref<SceneObject> Head, Back;
    FIELDS(Head, Back)
    void Setup(const CostumeData* costume);
};

// A costume's picture above one of its marks, or an empty frame. The template "MarkedCostume" is one.
struct UIMarkedCostume final : Component {
    Ref<UIItemSlotCell> SlotCell;
    Ref<UICostumeGrade> CostumeGrade;
    Ref<UICostumeType> CostumeType;
    bool ShowsType = false;  // in place of the grade
    FIELDS(SlotCell, CostumeGrade, CostumeType, ShowsType)
    void Setup(const CostumeData* costume);
};

// What there is to say of a costume that the player owns. The template "CostumeSheet" is one.
struct UICostumeSheet final : Component {
    Ref<UIItemSlotCell> SlotCell;
    Ref<UICostumeGrade> CostumeGrade;
    Ref<UICostumeType> CostumeType;
    Ref<SceneObject> Set;
    Ref<UIText> TextName, TextBattlePoint, TextOption;
    FIELDS(SlotCell, CostumeGrade, CostumeType, Set, TextName, TextBattlePoint, TextOption)
    void Setup(const CostumeInfo& costume);
};
