/*
 * Declares the list of gear samples, whose openers keep ui by reference.
 */
#pragma once

#include "game/ui/framework/ScreenFamily.h"

std::vector<ScreenSample> GearSamples(UIController& ui);
