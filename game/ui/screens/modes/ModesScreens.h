#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The lobbies of the modes: field trips, olympiad, ability test, wardrobe and the heroes' stories.
ScreenFamily ModesScreens();
