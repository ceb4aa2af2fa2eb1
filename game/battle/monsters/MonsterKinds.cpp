#include "game/battle/monsters/MonsterKinds.h"

#include "game/battle/monsters/ContactLaunchers.h"
#include "game/battle/monsters/ShotLaunchers.h"
#include "game/battle/monsters/bosses/BarrageLaunchers.h"

void AddMonsterKinds() {
    AddContactLauncherKinds();
    AddShotLauncherKinds();
    AddBarrageLauncherKinds();
}
