#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The dormitory and its furniture.
ScreenFamily DormitoryScreens();
