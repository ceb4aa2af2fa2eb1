#include "game/ui/screens/passes/PassesScreens.h"

ScreenFamily PassesScreens() { return {}; }
