#include "game/ui/screens/heroes/HeroesScreens.h"

ScreenFamily HeroesScreens() { return {}; }
