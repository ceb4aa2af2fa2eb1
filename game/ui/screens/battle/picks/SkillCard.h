#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UIText.h"
#include "game/battle/flow/growth/Choices.h"
#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/SmallCells.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/CallUIEvent.h"

// A choice as the player reads it: on offer in a pick, or won in a bonus.
struct SkillCard {
    explicit SkillCard(SkillChoice choice);

    SkillChoice Choice;
    std::string Name, Explain;
    std::optional<float> TeacherGage;  // on offer: where the gauge of its teacher would stand
};

// The popups of a run go on by themselves while auto play has the battle: after so many seconds in which no guide
// speaks and nothing lies open above them, such as a description or the pause.
bool IsPlayingByItself(const BattleController& battle);
Task<> QuietAsync(CallUIEvent& it, double seconds);

class UIBattleAttachSkillSlotCell final : public SlotCell<SkillCard> {
public:
    Ref<Group> CanvasGroupRoot;
    Ref<SceneObject> SkillRoot, JoinRoot, SkillBack, JoinBack;  // its two looks
    Ref<UIText> TextName, TextExplain;
    Color SkillTextColor, JoinTextColor;
    Ref<UIImage> ImageSkillIcon;
    Ref<UIGradeSlotCell> GradeSlotCell;
    Ref<SceneObject> RectTHeaderActive, RectTHeaderSupport, RectTHeaderBonus, RecommendObject;
    Ref<SceneObject> RectTNewSkill, RectTSkillUp, ButtonBaseSkillInfo;
    Ref<FigureSlot> Figure, FigureJoining;
    Ref<UIImage> ImageDotIllust, ImageDotIllust2;  // in their place, for a hero without a figure
    Ref<SceneObject> TeacherRoot, TeacherGauge;
    Ref<UIImage> ImageTeacherPortrait, ImageActiveGage;
    Ref<UIText> TextTeacher, TextActiveGage;
    FIELDS(CanvasGroupRoot, SkillRoot, JoinRoot, SkillBack, JoinBack, TextName, TextExplain, SkillTextColor,
           JoinTextColor, ImageSkillIcon, GradeSlotCell, RectTHeaderActive, RectTHeaderSupport, RectTHeaderBonus,
           RecommendObject, RectTNewSkill, RectTSkillUp, ButtonBaseSkillInfo, Figure, FigureJoining,
           ImageDotIllust, ImageDotIllust2, TeacherRoot, TeacherGauge, ImageTeacherPortrait, ImageActiveGage,
           TextTeacher, TextActiveGage)

    void PlaySelectFx(bool isSelect);  // the chosen one shakes, the others fade

private:
    void Show(SkillCard& card) override;
    void ShowKind(const SkillChoice& choice);
    void ShowTeacher(const SkillCard& card);

    TweenSlot _fades;
};
