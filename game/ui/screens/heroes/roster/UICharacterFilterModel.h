/*
 * Holds the popup's working copy of the filter together with the rows that offer its choices. The
 * copy is read from the settings on opening and written back on closing.
 */
#pragma once

#include "game/player/HeroFilter.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/framework/stack/UIModel.h"

// Narrows the roster: one choice in each of four groups, saved however the popup closes.
class UICharacterFilterModel final : public ScreenModel<UICharacterFilterModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UICharacterFilter", .Dim = true, .Repeat = eRepeat::Single};

    struct Showing : CallUIEvent {
        HeroFilter Filter;
        Rows<TabRow> Property, AttackType, Get, Class;
    };

    UICharacterFilterModel(UIController& ui, LocalSettingsController& settings)
        : ScreenModel(ui),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    // The roster waits for the popup and then reads the filter from the settings again, so the new
    // choices must be saved by the time it closes.
    void WhenCloseView(Showing& it) { it.Filter.Save(_settings); }

private:
    LocalSettingsController& _settings;
};
