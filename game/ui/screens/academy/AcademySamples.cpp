#include "game/ui/screens/academy/AcademySamples.h"

#include "game/ui/screens/academy/hub/UIRudevavevModel.h"

std::vector<ScreenSample> AcademySamples(UIController& ui) {
    return {
        {"Studies", "Menu", [&ui] { ui.Open<UIRudevavevModel>(); }},
    };
}
