/*
 * Holds the state of the bag popup: the tabs and the rows for the selected tab. WhenOpenView must
 * run before ShowAccount, which reads the second tab.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

struct ItemInfo;

// Everything that lies in the player's bag.
class UICurrencyListModel final : public GameScreen<UICurrencyListModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICurrencyList", .Dim = true};

    struct CurrencyRow {
        // Shared, so the item stays alive as long as a row shows it.
        std::shared_ptr<ItemInfo> Info;
        bool IsRedDot = false;  // can be used from its tooltip
    };
    struct Showing : CallUIEvent {
        Rows<TabRow> Tabs;
        Rows<CurrencyRow> Currencies;
    };

    using GameScreen::GameScreen;
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { it.Currencies.Replace(List(it.Tabs[1].IsSelect)); }

private:
    std::vector<CurrencyRow> List(bool onlyUsable) const;
};
