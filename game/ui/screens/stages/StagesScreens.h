#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Choosing a lesson or mode, and the squad for it.
ScreenFamily StagesScreens();
