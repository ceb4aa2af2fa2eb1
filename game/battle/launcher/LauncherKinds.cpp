/*
 * Registers the launcher tree, then has the shared and support launchers register theirs.
 */
#include "game/battle/launcher/LauncherKinds.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/launcher/shared/SharedLaunchers.h"
#include "game/battle/launcher/tree/LauncherExpress.h"

void AddLauncherKinds() {
    static constexpr LauncherKind kinds[] = {OnBody<LauncherExpress>("LauncherExpress")};
    // Calls the overload that takes a table, not this function.
    AddLauncherKinds(kinds);
    AddSharedLauncherKinds();
    AddSupportLauncherKinds();
}
