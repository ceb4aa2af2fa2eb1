/*
 * Holds the state of a screen that sells tickets for diamonds. Showing carries the ticket rows,
 * the count to buy and the diamonds at hand; the view draws itself from it, and a press of the buy
 * button is an event for On.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"

class GachaHelper;
struct ItemData;

// Turns diamonds into tickets of one kind.
class UIGachaTicketManageModel final : public GameScreen<UIGachaTicketManageModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGachaTicketManage", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Buy)

    struct TicketItemInfo {
        const ItemData* Data = nullptr;
        int32_t HaveCount = 0;
        bool IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Rows<TicketItemInfo> TicketInfos;
        CountChoice Count;
        // Price is for a single ticket, so the view multiplies it by the count to show a total.
        int32_t Diamonds = 0, Price = 0;  // of one of the chosen tickets
    };

    UIGachaTicketManageModel(ScreenServices& services, GachaHelper& gacha) : GameScreen(services), _gacha(gacha) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void ShowPrice(Showing& it) const;
    const char* WarningFor(int32_t ticket) const;

    GachaHelper& _gacha;
};
