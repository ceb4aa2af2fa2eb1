#include "game/battle/monsters/MonsterKinds.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/monsters/ContactLaunchers.h"
#include "game/battle/monsters/MonsterLimiterLauncher.h"
#include "game/battle/monsters/ShotLaunchers.h"
#include "game/battle/monsters/bosses/BarrageLaunchers.h"

void AddMonsterKinds() {
    static constexpr LauncherKind kinds[] = {InWorld<MonsterLimiterLauncher>("MonsterLimiterLauncher")};
    AddLauncherKinds(kinds);
    AddContactLauncherKinds();
    AddShotLauncherKinds();
    AddBarrageLauncherKinds();
}
