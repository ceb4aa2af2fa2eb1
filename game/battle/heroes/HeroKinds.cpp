#include "game/battle/heroes/HeroKinds.h"

#include "game/battle/heroes/zozovu/FrostLaunchers.h"

void AddHeroKinds() { AddFrostLauncherKinds(); }
