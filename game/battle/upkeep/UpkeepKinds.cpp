#include "game/battle/upkeep/UpkeepKinds.h"

void AddUpkeepKinds() {
    AddAbilityKinds();
    AddDamageKinds();
    AddStateKinds();
}
