#pragma once

#include "game/battle/flow/BattleController.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/battle/PartySkills.h"
#include "game/ui/screens/battle/result/DamageShares.h"

// Over a battle that stands: the party with its skills, what each has done, and the way out.
class UIBattlePauseModel final : public GameScreen<UIBattlePauseModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattlePause", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, CloseBattle)

    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<BattleController> battle) : Battle(std::move(battle)), Shares(*Battle) {}
        const std::shared_ptr<BattleController> Battle;
        PartySkills Party;
        Rows<const CombineTeacherSkillInfo*> Teachers;  // who are complete
        DamageShares Shares;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
