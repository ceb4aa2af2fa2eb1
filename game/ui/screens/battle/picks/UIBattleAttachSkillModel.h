#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/battle/PartySkills.h"
#include "game/ui/screens/battle/picks/SkillCard.h"

// The pick of one level-up: the player, or auto play, takes one of the cards. Nothing else closes it.
class UIBattleAttachSkillModel final : public GameScreen<UIBattleAttachSkillModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleAttachSkill", .Back = eBackKey::Ignore};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonReroll)

    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<BattleController> battle) : Battle(std::move(battle)) {}
        const std::shared_ptr<BattleController> Battle;

        PartySkills Party;
        Rows<SkillCard> Cards;
        bool IsActiveAuto = false;
        ReactiveCommand<size_t> WhenSelect;  // which card

        size_t BestCard();  // what auto play takes
    };

    UIBattleAttachSkillModel(ScreenServices& services, ITutorial& tutorial)
        : GameScreen(services),
          _tutorial(tutorial) {}
    Task<> WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    void DrawCards(Showing& it);
    Task<> PickTheBestAsync(Showing& it);
    Task<> PickAsync(Showing& it, size_t index);

    ITutorial& _tutorial;
};
