#pragma once

#include <functional>
#include <string_view>
#include <vector>

class Services;
class UIController;

// A screen in one of its forms, for an account that owns everything. The gallery shows it, and tests open all.
struct ScreenSample {
    std::string_view Group, Name;
    std::function<void()> Open;
    bool Stays = false;  // has no way out of its own: in the gallery the back key ends it
};

// What one folder of screens brings to the game. game/app/Families.cpp lists them all.
struct ScreenFamily {
    void (*AddComponents)() = nullptr;                              // the classes that its templates name
    void (*AddModels)(Services&) = nullptr;                         // its models, and what they share
    std::vector<ScreenSample> (*Samples)(UIController&) = nullptr;  // each screen in each of its forms
};
