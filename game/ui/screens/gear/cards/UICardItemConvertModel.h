/*
 * Holds the state of the convert popup and the events it answers. The view's picker and the model
 * work on the same Count, so what the player picks is what On sends.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/gear/cards/CardRules.h"

// Turns spare copies of a card into dust.
class UICardItemConvertModel final : public GameScreen<UICardItemConvertModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICardItemConvert", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Convert, Button_Material)

    struct Showing : CallUIEvent {
        explicit Showing(Card card) : Info(std::move(card)) {}
        const Card Info;
        // Null until WhenOpenView has looked it up.
        const ItemData* CardConvertItem = nullptr;
        CountChoice Count;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    // The range starts at 0, so choosing nothing is possible; with 7 copies it runs from 0 to 7.
    void ShowAccount(Showing& it) { it.Count.SetRange(0, it.Info->Count); }
    Task<> On(Showing& it, eEventType event);
};
