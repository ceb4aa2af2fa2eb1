/*
 * Declares a screen that is opened with a teacher and an automatic flag, and the view that draws
 * it. The showing takes both out of the battle's teacher info and never changes them, so the view
 * can read them without subscribing. The model alone decides when an automatic showing closes.
 */
#pragma once

#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "game/battle/flow/growth/CombineTeachers.h"
#include "game/ui/framework/heroes/FigureSlot.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

class SoundController;

// Announces a teacher who joins the battle, and the skill that they bring.
class UIBattleCombineTeacherSkillResultModel final : public ScreenModel<UIBattleCombineTeacherSkillResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleCombineTeacherSkillResult", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonSkillTooltip)

    struct Showing : CallUIEvent {
        Showing(const CombineTeacherSkillInfo& teacher, bool isActiveAuto)
            : Teacher(*teacher.Data),
              Skill(teacher.CombineSkillData),
              IsActiveAuto(isActiveAuto) {}
        // A reference into the data behind the info, which must outlive the showing. The
        // constructor dereferences that pointer, so it can't be null.
        const TeacherData& Teacher;
        const SkillData* const Skill;  // the table may have none
        // True closes the screen without a tap, once the tutorial and the quiet wait are over.
        const bool IsActiveAuto;
    };

    UIBattleCombineTeacherSkillResultModel(UIController& ui, ITutorial& tutorial, SoundController& sound)
        : ScreenModel(ui),
          _tutorial(tutorial),
          _sound(sound) {}
    Task<> WhenOpenView(Showing& it);
    // Handles the tap on the skill, which opens its tooltip if there is one.
    void On(Showing& it, eEventType event);

private:
    ITutorial& _tutorial;
    SoundController& _sound;
};

struct UIBattleCombineTeacherSkillResultView final : UIViewOf<UIBattleCombineTeacherSkillResultModel::Showing> {
    Ref<UIImage> ImageTeacherPortrait, ImageSkillIcon;
    Ref<FigureSlot> Figure;
    Ref<UIText> TextMent1, TextMent2, TextSkillName, TextSkillExplain;
    Ref<SceneObject> RectTTutorialFocusArea;  // the skill
    FIELDS_OF(UIView, ImageTeacherPortrait, ImageSkillIcon, Figure, TextMent1, TextMent2, TextSkillName,
              TextSkillExplain, RectTTutorialFocusArea)

private:
    void Initialize(UIBattleCombineTeacherSkillResultModel::Showing& it) override;
};
