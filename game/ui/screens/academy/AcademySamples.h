/*
 * Declares the list of sample states for the academy screens.
 */
#pragma once

#include "game/ui/framework/ScreenFamily.h"

std::vector<ScreenSample> AcademySamples(UIController& ui);
