#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Banners, draws and their reveal.
ScreenFamily GachaScreens();
