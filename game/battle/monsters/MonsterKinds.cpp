/*
 * Registers the launcher kinds of monsters in one call: MonsterLimiterLauncher directly, as an
 * InWorld kind, and the rest through the function that each group of launchers supplies.
 */
#include "game/battle/monsters/MonsterKinds.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/monsters/MonsterLimiterLauncher.h"

void AddMonsterKinds() {
    static constexpr LauncherKind kinds[] = {InWorld<MonsterLimiterLauncher>("MonsterLimiterLauncher")};
    AddLauncherKinds(kinds);
    AddContactLauncherKinds();
    AddShotLauncherKinds();
    AddGimmickLauncherKinds();
    AddBarrageLauncherKinds();
    AddLaneLauncherKinds();
    AddSpellLauncherKinds();
    AddSpinLauncherKinds();
}
