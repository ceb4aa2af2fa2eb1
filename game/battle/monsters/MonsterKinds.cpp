#include "game/battle/monsters/MonsterKinds.h"

#include "game/battle/core/bases/LauncherKind.h"
#include "game/battle/monsters/ContactLaunchers.h"
#include "game/battle/monsters/GimmickLaunchers.h"
#include "game/battle/monsters/MonsterLimiterLauncher.h"
#include "game/battle/monsters/ShotLaunchers.h"
#include "game/battle/monsters/bosses/BarrageLaunchers.h"
#include "game/battle/monsters/bosses/LaneLaunchers.h"
#include "game/battle/monsters/bosses/SpellLaunchers.h"
#include "game/battle/monsters/bosses/SpinLaunchers.h"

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
