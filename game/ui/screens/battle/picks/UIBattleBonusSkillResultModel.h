#pragma once

#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/picks/SkillCard.h"

// What each hero has won on the bonus board.
class UIBattleBonusSkillResultModel final : public ScreenModel<UIBattleBonusSkillResultModel> {
public:
    static constexpr double DeafSeconds = 0.5;  // to the back key and to taps on cards
    static constexpr ScreenInfo Screen{.Id = ScreenId::UIBattleBonusSkillResult, .DeafSeconds = DeafSeconds};

    struct Showing : CallUIEvent {
        Showing(const SkillChoices& prizes, const TeacherData* teacher, bool isActiveAuto)
            : Teacher(teacher),
              IsActiveAuto(isActiveAuto) {
            Cards = std::vector<SkillCard>(prizes.begin(), prizes.end());
        }
        const TeacherData* const Teacher;  // who hands them over
        const bool IsActiveAuto;
        Rows<SkillCard> Cards;
    };

    explicit UIBattleBonusSkillResultModel(UIController& ui) : ScreenModel(ui) {}
    Task<> WhenOpenView(Showing& it);
};

struct UIBattleBonusSkillResultView final : UIViewOf<UIBattleBonusSkillResultModel::Showing> {
    Ref<UIImage> ImageTeacher;
    Ref<SceneObject> Container;
    FIELDS_OF(UIView, ImageTeacher, Container)

private:
    void Initialize(UIBattleBonusSkillResultModel::Showing& it) override;
};
