#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The account's screens: empty, as usual, and as full as they can be.
std::vector<ScreenSample> AccountSamples(UIController& ui);
