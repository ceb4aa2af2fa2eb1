/*
 * Keeps what one opening shows, the box and the chosen count, apart from the model that answers
 * its events.
 */
#pragma once

#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"

struct ItemData;

// Opens some boxes of one kind at once.
class UIConsumeItemModel final : public GameScreen<UIConsumeItemModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIConsumeItem", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct Showing : CallUIEvent {
        explicit Showing(const ItemData* box) : Data(box) {}
        // Set once on opening. The model reads its Index and the view its Name, so the row must
        // outlive the showing.
        const ItemData* const Data;
        CountChoice Count{1};
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);
};
