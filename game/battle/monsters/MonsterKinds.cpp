#include "game/battle/monsters/MonsterKinds.h"

void AddMonsterKinds() {}
