#include "game/battle/upkeep/UpkeepKinds.h"

void AddUpkeepKinds() {}
