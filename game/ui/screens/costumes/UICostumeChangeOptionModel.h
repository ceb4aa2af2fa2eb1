/*
 * Declares the model of the option screen and the state its view listens to. ShowAccount fills the
 * text and the cost from the account, and On spends the cost when the button is pressed.
 */
#pragma once

#include "game/ui/framework/cells/MaterialCost.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/costumes/CostumeRules.h"

// Draws another option for an Epic costume, as often as the spare buttons last.
class UICostumeChangeOptionModel final : public GameScreen<UICostumeChangeOptionModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICostumeChangeOption", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_ChangeOption)

    struct Showing : CallUIEvent {
        explicit Showing(OwnedCostume costume) : Info(std::move(costume)) {}
        // The shared pointer keeps the record alive while the screen is open.
        const OwnedCostume Info;
        ReactiveProperty<std::string> BaseOption;
        ReactiveProperty<MaterialCost> Cost;
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
