#pragma once

#include "game/battle/flow/growth/BonusBoard.h"
#include "game/ui/framework/stack/UIModel.h"

// A bonus. The prizes are given as it opens; the race over the board only tells which they are.
class UIBattleBonusSkillModel final : public ScreenModel<UIBattleBonusSkillModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleBonusSkill", .Dim = true, .Back = eBackKey::Ignore};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonSkip, FinishFx)

    struct Showing : CallUIEvent {
        Showing(std::shared_ptr<BattleController> battle, int32_t heroCount)
            : Battle(std::move(battle)),
              HeroCount(heroCount) {}
        const std::shared_ptr<BattleController> Battle;
        const int32_t HeroCount;

        BonusBoard Board;
        const TeacherData* Teacher = nullptr;  // of the running wave, or else of the first
        bool IsActiveAuto = false;
        bool IsSkipped = false;
    };

    explicit UIBattleBonusSkillModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
