#include "game/battle/heroes/HeroKinds.h"

void AddHeroKinds() {}
