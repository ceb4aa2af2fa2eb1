#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Costumes: wearing, merging, their options.
ScreenFamily CostumesScreens();
