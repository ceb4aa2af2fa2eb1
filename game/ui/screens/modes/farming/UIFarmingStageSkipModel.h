/*
 * Declares the skip dialog, whose state ties a chosen count to the two costs that follow from it.
 * ShowAccount sets the slider's range, and the confirm button depends on IsEnableSkip.
 */
#pragma once

#include "game/data/PricesAndLimits.h"
#include "game/ui/framework/cells/MaterialCost.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"

struct StageFarmingData;

// A sweep: the rewards of a few field trips without their battles, for their cost and a ticket each.
class UIFarmingStageSkipModel final : public GameScreen<UIFarmingStageSkipModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIFarmingStageSkip", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Confirm)

    struct CellInfo {
        MaterialCost Entry, Tickets;
        // The slider may stand at 0, where nothing is needed, so the count itself has to be
        // checked as well.
        bool IsEnableSkip() const { return Tickets.Needed > 0 && Tickets.IsEnough() && Entry.IsEnough(); }
    };
    struct Showing : CallUIEvent {
        // The stage is kept by reference: the pointer must not be null, and its row must outlive
        // the dialog.
        explicit Showing(const StageFarmingData* stage) : Stage(*stage) {}
        const StageFarmingData& Stage;
        CountChoice SliderInfo{1};
        ReactiveProperty<CellInfo> MainCellInfo;
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { it.SliderInfo.SetRange(0, MostFieldTripsSkipped); }
    Task<> On(Showing& it, eEventType event);
};
