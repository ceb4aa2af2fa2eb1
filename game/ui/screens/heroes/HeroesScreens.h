#pragma once

#include "game/ui/framework/ScreenFamily.h"

// The roster, and how a hero grows.
ScreenFamily HeroesScreens();
