#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/gear/shared/LevelUp.h"
#include "game/ui/screens/gear/shared/LevelUpResult.h"

class EventOnBoardingObserver;
class ExplainGetter;

using UIEquipItemLevelUpResultModel = LevelUpResultModel<ScreenId::UIEquipItemLevelUpResult>;

// Raises a weapon by as many levels as the player chooses and can pay for.
class UIEquipItemLevelUpModel final : public GameScreen<UIEquipItemLevelUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = ScreenId::UIEquipItemLevelUp, .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_LevelUp, Button_Goto)

    struct Showing : LevelUpShowing {
        explicit Showing(Weapon weapon) : Info(std::move(weapon)) {}
        const Weapon Info;
    };

    UIEquipItemLevelUpModel(ScreenServices& services, ExplainGetter& explains, EventOnBoardingObserver& onBoarding)
        : GameScreen(services),
          _explains(explains),
          _onBoarding(onBoarding) {}
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void SetupCount(Showing& it) const;
    LevelUpOffer OfferOf(const EquipInfo& weapon, int32_t levels) const;
    Task<> LevelUpAsync(Showing& it);

    ExplainGetter& _explains;
    EventOnBoardingObserver& _onBoarding;
};
