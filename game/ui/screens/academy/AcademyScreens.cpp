#include "game/ui/screens/academy/AcademyScreens.h"

ScreenFamily AcademyScreens() { return {}; }
