#pragma once

#include <functional>
#include <string_view>
#include <vector>

class UIController;

// Each shared popup in each of its forms, filled from the season's tables: for the gallery and for tests.
struct SamplePopup {
    std::string_view Group, Name;
    std::function<void()> Open;
};
std::vector<SamplePopup> SamplePopups(UIController& ui);
