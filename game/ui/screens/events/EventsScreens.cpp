#include "game/ui/screens/events/EventsScreens.h"

ScreenFamily EventsScreens() { return {}; }
