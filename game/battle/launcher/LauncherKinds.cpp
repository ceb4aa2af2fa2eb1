#include "game/battle/launcher/LauncherKinds.h"

#include "game/battle/launcher/shared/SharedLaunchers.h"

void AddLauncherKinds() {
    AddSharedLauncherKinds();
    AddSupportLauncherKinds();
}
