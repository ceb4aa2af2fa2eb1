#pragma once

#include <span>

#include "game/ui/framework/ScreenFamily.h"

// Every folder of game/ui/screens.
std::span<const ScreenFamily> AllFamilies();
std::vector<ScreenSample> SamplesOfFamilies(UIController& ui);
