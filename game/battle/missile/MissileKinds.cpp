#include "game/battle/missile/MissileKinds.h"

#include "game/battle/missile/nodes/MissileExpressV2.h"

void AddMissileKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<MissileExpressV2>("MissileExpressV2"),
    };
    AddComponentKinds(kinds);
}
