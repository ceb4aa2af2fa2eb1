#pragma once

#include "game/ui/framework/ScreenFamily.h"

// Profile, options, notices, mail and rankings.
ScreenFamily AccountScreens();
