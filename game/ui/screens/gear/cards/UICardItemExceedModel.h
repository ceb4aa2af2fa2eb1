/*
 * Declares the exceed popup's model and the state it shares with its view.
 */
#pragma once

#include "game/ui/framework/cells/MaterialCost.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/gear/cards/CardRules.h"

// Makes an Epic card at its last level Legendary.
class UICardItemExceedModel final : public GameScreen<UICardItemExceedModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItemExceed", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Exceed)

    struct Showing : CallUIEvent {
        explicit Showing(Card card) : Info(std::move(card)) {}
        const Card Info;
        // Set by WhenOpenView, which closes the popup if the group has no such row. The view reads
        // it through the pointer.
        const CardData* Legendary = nullptr;
        // Reactive, so the view redraws the price when ShowAccount assigns a new one.
        ReactiveProperty<MaterialCost> Cost;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
