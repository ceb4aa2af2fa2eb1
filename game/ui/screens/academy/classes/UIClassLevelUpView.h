/*
 * Gives the level cell, the level-up screen and the result screen their widgets and the methods
 * that fill them. The cell draws one CellInfo; the views receive their Showing in Initialize, and
 * the level-up view subscribes there so that ShowPanel runs for later selections as well.
 */
#pragma once

#include "engine/ui/Button.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIReqItemSlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/academy/classes/UIClassLevelUpModel.h"

struct UIClassLevelUpSlotCell final : SlotCell<UIClassLevelUpModel::CellInfo> {
    Ref<UIText> STextTitle, TextLevel;
    /* Show picks one by IsReached and gives it to the number and the title alike. */
    Color ColorLevelActive, ColorLevelDisable;
    FIELDS(STextTitle, TextLevel, ColorLevelActive, ColorLevelDisable)
    void Show(UIClassLevelUpModel::CellInfo& row) override;
};

struct UIClassLevelUpView final : UIViewOf<UIClassLevelUpModel::Showing> {
    Ref<UIText> TextClassName, TextTeacherName, TextClassLevel;
    Ref<UIImage> ImageClassEmblem;
    /* Its rows count from 0, so ShowLevels converts to and from the level in both directions. */
    Ref<Carousel> ScrollView;
    Ref<UIClassSkillCard> BaseSkill, NewSkill;
    /* ShowPanel activates exactly one of the two: GetedObject for a reached level, MaterialObject
       for the others. */
    Ref<SceneObject> MaterialObject, GetedObject;
    Ref<UIReqItemSlotCell> Gold, LevelUpMaterial;
    Ref<Button> ButtonLevelUp;
    Ref<UIRect> RectTTutorlaiFocusArea;
    FIELDS_OF(UIView, TextClassName, TextTeacherName, TextClassLevel, ImageClassEmblem, ScrollView, BaseSkill,
              NewSkill, MaterialObject, GetedObject, Gold, LevelUpMaterial, ButtonLevelUp, RectTTutorlaiFocusArea)

private:
    void Initialize(UIClassLevelUpModel::Showing& it) override;
    void ShowLevels(UIClassLevelUpModel::Showing& it);
    void ShowPanel(const UIClassLevelUpModel::SelectCellInfo& panel);
};

struct UIClassLevelUpResultView final : UIViewOf<UIClassLevelUpResultModel::Showing> {
    Ref<UIImage> ImageClassIcon;
    Ref<UIText> TextLevel;
    FIELDS_OF(UIView, ImageClassIcon, TextLevel)
    void Initialize(UIClassLevelUpResultModel::Showing& it) override;
};
