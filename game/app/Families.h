#pragma once

#include <span>

#include "game/ui/framework/ScreenFamily.h"

struct NamedFamily : ScreenFamily {
    NamedFamily(const char* name, ScreenFamily family) : ScreenFamily(family), Name(name) {}
    const char* Name;
};

// Every folder of game/ui/screens, and the tutorials'.
std::span<const NamedFamily> AllFamilies();
std::vector<ScreenSample> SamplesOfFamilies(UIController& ui);
