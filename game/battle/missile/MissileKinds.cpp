/*
 * Registers the two missile components under the names that templates use for them, then has the
 * steps and the reactors registered too.
 */
#include "game/battle/missile/MissileKinds.h"

#include "game/battle/missile/nodes/MissileExpressV2.h"
#include "game/battle/missile/steps/MissileExpress.h"

void AddMissileKinds() {
    static constexpr ComponentKind kinds[] = {
        KindOf<MissileExpress>("MissileExpress"),
        KindOf<MissileExpressV2>("MissileExpressV2"),
    };
    AddComponentKinds(kinds);
    AddMissileStepKinds();
    AddMissileReactorKinds();
}
