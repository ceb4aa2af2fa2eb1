#include "game/ui/screens/stages/StagesScreens.h"

ScreenFamily StagesScreens() { return {}; }
