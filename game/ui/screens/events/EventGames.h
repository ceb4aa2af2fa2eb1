#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The part of the family that is played with a material or tokens: the heroes' events, the board and the walk.
void AddEventGameComponents();
void AddEventGameModels(Services& services);
std::vector<ScreenSample> EventGameSamples(UIController& ui);
