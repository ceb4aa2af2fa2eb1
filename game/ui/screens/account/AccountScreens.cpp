#include "game/ui/screens/account/AccountScreens.h"

ScreenFamily AccountScreens() { return {}; }
