/*
 * Declares the level-up popup and the popup that shows its result. Count and Offer come from the
 * LevelUpShowing base, while each Showing adds the card it is about. The model keeps a scope of
 * its own for work that must outlast a Showing.
 */
#pragma once

#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/cards/CardRules.h"
#include "game/ui/screens/gear/shared/LevelUp.h"

class EventOnBoardingObserver;
class ITutorial;
class RollingOfferHelper;

// The levels that a card has gained.
class UICardItemLevelUpResultModel final : public ScreenModel<UICardItemLevelUpResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItemLevelUpResult"};
    struct Showing : CallUIEvent {
        Showing(Card card, int32_t prevLevel) : Info(std::move(card)), PrevLevel(prevLevel) {}
        const Card Info;
        // The level before the request. The card itself has just its present level, so the gain
        // can't be told without this: from 10 to 13 is 3.
        const int32_t PrevLevel;
    };

    explicit UICardItemLevelUpResultModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) { PlayAsResult(it); }
};

// Raises a card by as many levels as the player chooses and can pay for.
class UICardItemLevelUpModel final : public GameScreen<UICardItemLevelUpModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItemLevelUp", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_LevelUp, Button_Goto)

    struct Showing : LevelUpShowing {
        explicit Showing(Card card) : Info(std::move(card)) {}
        const Card Info;
    };

    // Takes three references beyond the common services; it doesn't own them, so they must outlive
    // the model.
    UICardItemLevelUpModel(ScreenServices& services, EventOnBoardingObserver& onBoarding,
                           RollingOfferHelper& offers, ITutorial& tutorial)
        : GameScreen(services),
          _onBoarding(onBoarding),
          _offers(offers),
          _tutorial(tutorial) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    // Changes nothing: it reads the card, the chosen count and what the player holds, and returns
    // the whole offer.
    LevelUpOffer OfferOf(const CardInfo& card, int32_t levels) const;
    Task<> LevelUpAsync(Showing& it);
    // Takes the card by value, so the coroutine holds a share of it after the popup is gone.
    Task<> ShowResultAsync(Card card, int32_t prevLevel);

    EventOnBoardingObserver& _onBoarding;
    RollingOfferHelper& _offers;
    ITutorial& _tutorial;
    Scope _life;  // an offer that has become due doesn't end with the popup
};
