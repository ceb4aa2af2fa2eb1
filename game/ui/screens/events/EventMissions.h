#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The family's events of missions (the orientation, the seven days, the skin), and the wheel whose tokens they
// pay.
void AddEventMissionComponents();
void AddEventMissionModels(Services& services);
std::vector<ScreenSample> EventMissionSamples(UIController& ui);
