#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The shop, its packages and offers.
ScreenFamily ShopScreens();
