#include "game/ui/screens/gear/GearScreens.h"

ScreenFamily GearScreens() { return {}; }
