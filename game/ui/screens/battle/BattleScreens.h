#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The battle's HUD, its picks and its result.
ScreenFamily BattleScreens();
