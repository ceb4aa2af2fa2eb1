/*
 * Declares the model that opens a socket for a price. Showing holds the weapon and the cost;
 * ShowAccount works out the cost, and On checks it before it sends the request.
 */
#pragma once

#include "game/player/records/ItemRecords.h"
#include "game/ui/framework/cells/MaterialCost.h"
#include "game/ui/framework/stack/GameScreen.h"

// Opens a closed socket of a weapon, for one item. The server chooses which.
class UIGemSlotOpenModel final : public GameScreen<UIGemSlotOpenModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGemSlotOpen", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)
    struct Showing : CallUIEvent {
        explicit Showing(std::shared_ptr<EquipInfo> weapon) : Info(std::move(weapon)) {}
        // The shared record itself, whose Gems are compared before and after the request to tell
        // whether a socket has opened.
        const std::shared_ptr<EquipInfo> Info;
        ReactiveProperty<MaterialCost> Cost;
    };

    using GameScreen::GameScreen;
    void ShowAccount(Showing& it);
    // Does nothing while the cost is not covered.
    Task<> On(Showing& it, eEventType event);
};
