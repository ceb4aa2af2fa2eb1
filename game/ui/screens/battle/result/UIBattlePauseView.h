/*
 * Declares the pause view and the cell for one teacher in it. The cell's row is a pointer to the
 * battle's teacher info, so it owns nothing, and the damage part is the component shared with the
 * end screen.
 */
#pragma once

#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/result/UIBattlePauseModel.h"

struct UIBattlePauseCombineTeacherSlotCell final : SlotCell<const CombineTeacherSkillInfo*> {
    Ref<UIImage> ImagePortrait, ImageSkillIcon;
    FIELDS(ImagePortrait, ImageSkillIcon)
    void Show(const CombineTeacherSkillInfo*& teacher) override;
};

struct UIBattlePauseView final : UIViewOf<UIBattlePauseModel::Showing> {
    Ref<SceneObject> Container, CombineTeacherRoot, ContainerCombineTeacher;
    Ref<UIDamageShares> DamageShares;
    FIELDS_OF(UIView, Container, CombineTeacherRoot, ContainerCombineTeacher, DamageShares)

private:
    void Initialize(UIBattlePauseModel::Showing& it) override;
};
