/*
 * Shows a lane's warning to its end while a callback on each physics step turns the owner after
 * its target for the first part of it.
 */
#include "game/battle/monsters/bosses/TurningWarning.h"

#include "game/battle/core/CommonBattleController.h"

Task<> WarnWhileTurningAsync(SkillContext it, const SkillLauncherIndicatorUnit_Rect& lane, Vec2 start,
                             std::function<BattleTarget()> choose, float turnSeconds, Scope& firing) {
    double turned = 0;
    const auto turn = [&] {
        turned += FrameLoop::Current().PhysicsStep;
        if (turned >= turnSeconds) return;
        // From foot to foot, as the warning lies on the ground.
        if (const BattleTarget target = choose())
            it.Owner->LookAt(it.Owner->PositionCenter() + target.Position() - it.Owner->Position());
    };
    // Ends with this coroutine, since the callback holds its locals by reference.
    Scope turning(firing);
    // Turns once before the lane is shown, so that its first frame already points at the target.
    turn();
    EachFrame(Phase::PhysicsStep, turn, turning);
    lane.IndicatingTarget(it, start, {}, firing);
    co_await Delay(lane.IndicatorDuration, Clock::Game, firing);
}
