/*
 * Ties the reaction names that templates use to the answers that carry them out, and adds one
 * answer of its own, which shakes the camera of the battle.
 */
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/missile/motion/Hits.h"
#include "game/battle/missile/motion/Parts.h"
#include "game/battle/missile/nodes/MissileExpressV2.h"

namespace {

// Makes a MissileReaction of an answer that need not derive from it; CameraShake, for one, knows
// only EventAnswer.
template <class Answer>
using Reaction = WithAnswer<MissileReaction, Answer>;

struct CameraShake : EventAnswer {
    float UpkeepTime = 0, Amplitude = 0, Frequency = 0;
    FIELDS_OF(EventAnswer, UpkeepTime, Amplitude, Frequency)

    void Process(MissileBase& missile) const override {
        missile.Context.Battle->ShakeCamera(UpkeepTime, Amplitude, Frequency);
    }
};

}  // namespace

NameTable<MissileReaction>& MissileReaction::Kinds() {
    // Built on the first call, so that it doesn't depend on the order in which the statics of
    // other files are set up.
    static NameTable<MissileReaction> kinds{
        Entry<Reaction<AreaHit>, MissileReaction>("MREventApplyByCollider"),
        Entry<Reaction<TouchHit>, MissileReaction>("MEEventApplyByTriggerEnter"),
        Entry<Reaction<TargetHit>, MissileReaction>("MREventApply2MissileTarget"),
        Entry<Reaction<EventSound>, MissileReaction>("MRPlaySFX"),
        Entry<Reaction<CameraShake>, MissileReaction>("MRShakeCamera"),
    };
    return kinds;
}
