#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Each shared popup in each of its forms, filled from the season's tables.
std::vector<ScreenSample> SamplePopups(UIController& ui);
