#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The story player and the talk boxes.
ScreenFamily TalkScreens();
