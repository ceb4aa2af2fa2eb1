#include "game/battle/missile/MissileKinds.h"

void AddMissileKinds() {}
