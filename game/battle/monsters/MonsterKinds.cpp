#include "game/battle/monsters/MonsterKinds.h"

#include "game/battle/monsters/ContactLaunchers.h"

void AddMonsterKinds() { AddContactLauncherKinds(); }
