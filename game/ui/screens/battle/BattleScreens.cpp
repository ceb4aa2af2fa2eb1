#include "game/ui/screens/battle/BattleScreens.h"

ScreenFamily BattleScreens() { return {}; }
