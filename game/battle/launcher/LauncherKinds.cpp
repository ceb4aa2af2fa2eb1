#include "game/battle/launcher/LauncherKinds.h"

void AddLauncherKinds() {}
