#include "game/ui/screens/dormitory/DormitoryScreens.h"

ScreenFamily DormitoryScreens() { return {}; }
