#pragma once

#include <vector>

#include "game/ui/framework/popups/SamplePopups.h"

class Services;

// What one folder of screens brings to the game. game/app/Families.cpp lists them all.
struct ScreenFamily {
    void (*AddComponents)() = nullptr;                             // the classes that its templates name
    void (*AddModels)(Services&) = nullptr;                        // its models, and what they share
    std::vector<SamplePopup> (*Samples)(UIController&) = nullptr;  // each screen in each of its forms
};
