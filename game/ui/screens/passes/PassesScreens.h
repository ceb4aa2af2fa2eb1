#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The passes and their rewards.
ScreenFamily PassesScreens();
