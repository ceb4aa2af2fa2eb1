/*
 * Describes the popup that turns card folders into copies of one card, and the popup that filters
 * its list. What an opening shows lies in its Showing, which the models fill through their hooks.
 * Both models hold the local settings, and the filter passes from one to the other through them.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/framework/widgets/Widgets.h"
#include "game/ui/screens/gear/items/CardFilter.h"

// Narrows the cards to choose from: one choice in each of three groups, saved however the popup closes.
class UIRandomCardSelectFilterModel final : public ScreenModel<UIRandomCardSelectFilterModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIRandomCardSelectFilter", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        // This opening's own copy: read from the settings when the view opens, saved to them when
        // it closes.
        CardFilter Filter;
        Rows<TabRow> CardType, Get, FullGrade;
    };

    UIRandomCardSelectFilterModel(UIController& ui, LocalSettingsController& settings)
        : ScreenModel(ui),
          _settings(settings) {}
    void WhenOpenView(Showing& it);
    void WhenCloseView(Showing& it);

private:
    LocalSettingsController& _settings;
};

// Spends card folders on copies of the one card that the player picks.
class UIRandomCardSelectModel final : public GameScreen<UIRandomCardSelectModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIRandomCardSelect", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Filter, Button_Confirm, Button_Preview)

    struct CellInfo {
        // The cell and the preview follow it without a check, so a row must have it set before it
        // is listed.
        const CardData* Data = nullptr;
        bool IsGeted = false, IsSelect = false;
    };
    struct Showing : CallUIEvent {
        Rows<CellInfo> CellInfos;
        CountChoice Count{1};
    };

    UIRandomCardSelectModel(ScreenServices& services, LocalSettingsController& settings)
        : GameScreen(services),
          _settings(settings) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    // Reads the saved filter and the player's cards anew at each call. It leaves IsSelect false;
    // ShowAccount sets it afterwards.
    std::vector<CellInfo> ListCards() const;
    Task<> FilterAsync(Showing& it);
    Task<> TakeAsync(Showing& it, int32_t cardGroup);

    LocalSettingsController& _settings;
};
