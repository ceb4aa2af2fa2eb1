/*
 * Builds a filter group's buttons from a map and writes the tapped key back.
 */
#include "game/ui/framework/cells/FilterChoices.h"

void OfferChoices(Rows<TabRow>& rows, int32_t& chosen, FilterChoices choices) {
    choices[0] = {.Name = "UI_CharacterFilter_All"};
    std::vector<TabRow> buttons;
    for (const auto& [value, choice] : choices)
        buttons.push_back(
            {.Name = choice.Name, .IsSelect = value == chosen, .Atlas = choice.Atlas, .Icon = choice.Icon});
    rows = std::move(buttons);
    rows.WhenTapped = [&rows, &chosen, choices](const TabRow& row) {
        // Buttons follow the map's order, so a button's place finds its key. The captured
        // references must outlive this handler.
        chosen = std::next(choices.begin(), int(rows.IndexOf(row)))->first;
        rows.Select(row);
    };
}
