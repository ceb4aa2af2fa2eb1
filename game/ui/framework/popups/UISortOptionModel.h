#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

struct SortOption {
    int32_t Type = 0;  // the caller's own number
    std::string Name;
    bool IsUp = false;
    bool IsSelect = false;
};

// Lets the player choose the order of a list. Gives the Type of the row that is selected in the end, or -1:
//
//     const int order = co_await ui.OpenAsync<UISortOptionModel>(it.Life, options);
class UISortOptionModel final : public ScreenModel<UISortOptionModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UISortOption", .Dim = true};
    struct Showing : CallUIEvent {
        explicit Showing(std::vector<SortOption> options);
        Rows<SortOption> Options;
        int32_t Answer = -1;
    };

    explicit UISortOptionModel(UIController& ui) : ScreenModel(ui) {}
};
