/*
 * Names the widgets of the teacher screen and of the cell for one support skill. The view takes a
 * filled Showing in Initialize; the cell takes a SkillCellInfo in Show and sets card, lock and
 * arrows from it.
 */
#pragma once

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/academy/classes/UIClassTeacherModel.h"

struct UIClassTeacherSlotCell final : SlotCell<UIClassTeacherModel::SkillCellInfo> {
    /* Show fills it from the skill and then greys its icon if the skill is locked. */
    Ref<UIClassSkillCard> Card;
    Ref<UIImage> ImageSkillIconHeader;
    Ref<SceneObject> ButtonLeft, ButtonRight, Lock;
    /* IsLock chooses between them for the header. */
    Color IconHeaderNormalColor, IconHeaderLockColor;
    FIELDS(Card, ImageSkillIconHeader, ButtonLeft, ButtonRight, Lock, IconHeaderNormalColor, IconHeaderLockColor)
    void Show(UIClassTeacherModel::SkillCellInfo& row) override;
};

struct UIClassTeacherView final : UIViewOf<UIClassTeacherModel::Showing> {
    Ref<UIImage> ImageClassEmblem, ImageTeacherPortrait;
    Ref<UIText> TextTeacherName, TextTeacherMent;
    Ref<UIClassSkillCard> MainSkill;
    Ref<ScrollList> ScrollView;
    Ref<UIRect> RectTTutorlaiFocusArea;
    FIELDS_OF(UIView, ImageClassEmblem, ImageTeacherPortrait, TextTeacherName, TextTeacherMent, MainSkill,
              ScrollView, RectTTutorlaiFocusArea)
    void Initialize(UIClassTeacherModel::Showing& it) override;
};
