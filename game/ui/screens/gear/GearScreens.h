#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Weapons, gems, cards and things to use.
ScreenFamily GearScreens();
