#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The lobby, its HUD, and the ways that lead from it.
ScreenFamily LobbyScreens();
