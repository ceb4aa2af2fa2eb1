#pragma once

#include "game/data/ExplainGetter.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/shared/LevelUp.h"

class EventOnBoardingObserver;

// Raises the level of gear with one option. Cards have several, and a model of their own.
template <class Me, class Gear>
class LevelUpModel : public GameScreen<Me> {
public:
    struct Showing : LevelUpShowing {
        explicit Showing(std::shared_ptr<Gear> gear) : Info(std::move(gear)) {}
        const std::shared_ptr<Gear> Info;
    };

    LevelUpModel(ScreenServices& services, ExplainGetter& explains, EventOnBoardingObserver& onBoarding)
        : GameScreen<Me>(services),
          _explains(explains),
          _onBoarding(onBoarding) {}
    void ShowAccount(Showing& it) { SetupCount(it); }
    void WhenOpenView(Showing& it) {
        it.Count.Current.Subscribe([this, &it](int32_t count) { it.Offer = OfferOf(*it.Info, count); }, it.Life);
    }

protected:
    virtual void SetupCount(Showing& it) const = 0;  // how many the player can choose
    virtual LevelUpOffer OfferOf(const Gear& gear, int32_t count) const = 0;
    // Now and so many levels on; at the last one as it is.
    std::string OptionAfter(const auto& row, int32_t level, int32_t levels) const {
        return level >= Gear::GetMaxLevel() ? _explains.Get(row, level)
                                            : _explains.GetDiff(row, level, level + levels);
    }

    ExplainGetter& _explains;
    EventOnBoardingObserver& _onBoarding;
};
