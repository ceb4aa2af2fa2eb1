/*
 * Starts with the selected option as the answer, so closing without a tap keeps the order; a tap
 * replaces it and closes.
 */
#include "game/ui/framework/popups/UISortOptionModel.h"

UISortOptionModel::Showing::Showing(std::vector<SortOption> options) {
    Options = std::move(options);
    if (const SortOption* selected = Options.Selected()) Answer = selected->Type;
    Options.WhenTapped = [this](const SortOption& option) {
        Options.Select(option);
        Answer = option.Type;
        Close();
    };
}
