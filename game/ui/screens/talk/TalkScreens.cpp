#include "game/ui/screens/talk/TalkScreens.h"

ScreenFamily TalkScreens() { return {}; }
