/*
 * Declares the model and the view of the bonus result. The prizes come in as choices and become
 * cards when the popup is created, so the view finds them ready.
 */
#pragma once

#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/battle/picks/SkillCard.h"

// What each hero has won on the bonus board.
class UIBattleBonusSkillResultModel final : public ScreenModel<UIBattleBonusSkillResultModel> {
public:
    // Used both by the screen settings and by the delay in WhenOpenView, so that keys and cards
    // wake at the same time.
    static constexpr double DeafSeconds = 0.5;  // to the back key and to taps on cards
    static constexpr ScreenInfo Screen{.Id = "UIBattleBonusSkillResult", .DeafSeconds = DeafSeconds};

    struct Showing : CallUIEvent {
        // Each prize is copied into a card of its own, so the list passed in need not outlive the
        // call.
        Showing(const SkillChoices& prizes, bool isActiveAuto) : IsActiveAuto(isActiveAuto) {
            Cards = std::vector<SkillCard>(prizes.begin(), prizes.end());
        }
        const bool IsActiveAuto;
        Rows<SkillCard> Cards;
    };

    explicit UIBattleBonusSkillResultModel(UIController& ui) : ScreenModel(ui) {}
    Task<> WhenOpenView(Showing& it);
};

struct UIBattleBonusSkillResultView final : UIViewOf<UIBattleBonusSkillResultModel::Showing> {
    Ref<UIImage> ImageTeacherPortrait;
    Ref<SceneObject> Container;
    FIELDS_OF(UIView, ImageTeacherPortrait, Container)

private:
    void Initialize(UIBattleBonusSkillResultModel::Showing& it) override;
};
