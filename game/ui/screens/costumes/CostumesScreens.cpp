#include "game/ui/screens/costumes/CostumesScreens.h"

ScreenFamily CostumesScreens() { return {}; }
