/*
 * Declares the view of the result screen. Some parts serve both kinds of growth, the others just
 * one, and Initialize fills the shared ones before it turns to the matching set.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/UISetIllustData.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/heroes/levels/UICharacterResultModel.h"

struct UICharacterResultView final : UIViewOf<UICharacterResultModel::Showing> {
    Ref<UIText> TextTitle, TextName, TextBattlePoint;
    Ref<SceneObject> RectTContainer;
    // Of a level.
    Ref<UISetIllustData> SetIllustData;
    // Gets its text in either case, but is visible just for a level.
    Ref<UIText> TextLevel;
    // Of a grade.
    Ref<SceneObject> GradePicture, GradeTexts;
    Ref<UIImage> ImageSkill;
    Ref<UIGradeSlotCell> UIGrade;
    Ref<UIText> TextSkillName, TextSkillExplain;
    FIELDS_OF(UIView, TextTitle, TextName, TextBattlePoint, RectTContainer, SetIllustData, TextLevel, GradePicture,
              GradeTexts, ImageSkill, UIGrade, TextSkillName, TextSkillExplain)

private:
    void Initialize(UICharacterResultModel::Showing& it) override;
    void ShowGrade(const ActorData& grade);
    // Runs on after Initialize has returned, as a task started on the showing's life.
    Task<> ShowIllustAsync(std::string address, Scope& scope);
};
