#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The timed events.
ScreenFamily EventsScreens();
