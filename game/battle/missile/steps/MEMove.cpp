/*
 * Moves a missile as one step of it. MoveType picks a motion, which is filled from the step's
 * fields and from FloatParams, and this runs beside a watch for a touch or for the loss of a unit
 * the motion depends on. Whichever of the two ends first ends the step.
 */
#include "game/battle/missile/steps/MEMove.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/missile/motion/Flights.h"
#include "game/battle/missile/motion/Homing.h"
#include "game/battle/missile/motion/Orbits.h"
#include "game/battle/missile/motion/Parts.h"

namespace {

// The motion lives in this task's frame.
Task<> RunMotionAsync(auto motion, MissileBase& missile, Scope& step) { co_await motion.RunAsync(missile, step); }

}  // namespace

Task<> MEMove::RunAsync(MissileBase& missile, Scope& step) {
    co_await AnyOf({[&](Scope& scope) { return UntilStoppedAsync(missile, scope); },
                    [&](Scope& scope) { return MoveAsync(missile, scope); }},
                   step);
}

Task<> MEMove::MoveAsync(MissileBase& missile, Scope& step) const {
    // Not a coroutine itself: it hands the motion by value to one whose frame keeps it, so the
    // task may outlive this method. The missile and the scope go by reference and have to outlast
    // the task.
    const auto run = [&](auto motion) { return RunMotionAsync(std::move(motion), missile, step); };
    const bool turns = IsRotation2Target;
    switch (MoveType) {
        using enum eMEMoveType;
    case Target_Guided_Missile: return run(GuidedFlight{MovePower, Param(0), turns});
    case Target_Attacked_Guided_Missile: return run(SureFlight{MovePower, turns});
    case Target_Guided_Hero_Missile: return run(HeroGuidedFlight{MovePower, Param(0), Param(1), Param(2), turns});
    case Target_AngularSpeed_Missile:
        return run(CurvedFlight{MovePower, MoveDuration, Param(0), Param(1), Param(2), turns});
    case Target_Dir_Missile: return run(StraightFlight{MovePower, MaxDistance, EaseParam(0)});
    case FromToDest:
        // The way is measured once, at the start: a target centre 4 away at a MovePower of 4 makes
        // a flight of 1 s.
        return run(StraightFlight{MovePower, (missile.Target.PositionCenter() - missile.Position()).Length(),
                                  EaseParam(0)});
    case Target_Dir_Worm_Missile:
        return run(WormFlight{MovePower, MaxDistance, EaseParam(0), Param(1), Param(2) > 0});
    case Target_Dir_Missile_Return: return run(StraightReturnFlight{MovePower, Param(0), MaxDistance, Param(1)});
    case Jump:
        return run(
            JumpFlight{Param(0), Param(1), EaseParam(2), JumpGraph, true, false, JumpFlight::eLanding::Center});
    // The orbit takes the turn before the radius, the reverse of FloatParams: [2, 180] is a radius
    // of 2 at 180 degrees a second.
    case OwnerCenter_Rotate: return run(OwnerOrbit{MoveDuration, Param(1), Param(0), true});
    case OwnerBody: return run(OwnerRide{.ExtraPosition = ExtraPosition});
    case TargetBody: return run(TargetRide{.ExtraPosition = ExtraPosition});
    case Target_Direct: break;
    }
    // Reached by Target_Direct, which has no end of its own, so only the watch or the end of the
    // missile stops it.
    return Forever(step);
}

// The unit whose loss ends the step early. An empty result means that the motion doesn't depend on
// one, and the watch then looks at touches alone.
std::optional<BattleTarget> MEMove::WhomItNeeds(const MissileBase& missile) const {
    switch (MoveType) {
        using enum eMEMoveType;
    case Target_Dir_Missile:
    case Target_Dir_Worm_Missile:
    case FromToDest:
    case OwnerBody: return missile.Context.Owner;
    case TargetBody: return missile.Target;
    default: return {};
    }
}

Task<> MEMove::UntilStoppedAsync(MissileBase& missile, Scope& step) const {
    using enum eMEMoveType;
    const bool heedsTouch =
        IsStopByTriggerEnter && MoveType != Jump && MoveType != OwnerCenter_Rotate && MoveType != Target_Direct;
    bool hasTouched = false;
    if (heedsTouch) missile.WhenTouches.Subscribe([&hasTouched](BattleUnitInfo*) { hasTouched = true; }, step);
    const auto needed = WhomItNeeds(missile);
    const CommonBattleController& battle = *missile.Context.Battle;
    // With no touch to heed and nobody needed this never comes true, and the motion alone decides
    // when the step ends. The flag lives in this frame, and the subscription that writes to it is
    // bound to the step.
    co_await Until([&] { return hasTouched || (needed && !battle.IsValidBattleTarget(*needed)); }, step);
}
