#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/shared/LevelUp.h"
#include "game/ui/screens/gear/shared/LevelUpResult.h"

class EventOnBoardingObserver;
class ExplainGetter;

using UIGemItemLevelUpResultModel = LevelUpResultModel<ScreenId::UIGemItemLevelUpResult>;

// Crafts a gem: so many tries for a level, each of which may fail. The gold shown is what they cost if none does.
class UIGemItemLevelUpModel final : public GameScreen<UIGemItemLevelUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = ScreenId::UIGemItemLevelUp, .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, LevelUp, LevelUpMax, Button_Goto)

    struct Showing : LevelUpShowing {
        explicit Showing(std::shared_ptr<GemInfo> gem) : Info(std::move(gem)) {}
        const std::shared_ptr<GemInfo> Info;
    };

    UIGemItemLevelUpModel(ScreenServices& services, ExplainGetter& explains, EventOnBoardingObserver& onBoarding)
        : GameScreen(services),
          _explains(explains),
          _onBoarding(onBoarding) {}
    void WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void SetupCount(Showing& it) const;
    LevelUpOffer OfferOf(const GemInfo& gem, int32_t tries) const;
    Task<> CraftMostAsync(Showing& it);
    Task<> CraftAsync(Showing& it, const auto& request, auto... values);
    void ShowResult(const GemInfo& gem, int32_t prevLevel, int32_t tryCount);

    ExplainGetter& _explains;
    EventOnBoardingObserver& _onBoarding;
};
