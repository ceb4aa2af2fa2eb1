#include "game/ui/screens/gacha/GachaScreens.h"

ScreenFamily GachaScreens() { return {}; }
