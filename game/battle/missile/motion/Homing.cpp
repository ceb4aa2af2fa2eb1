/*
 * Steers missiles by small moves: wait for a frame, add up the time, look up the goal, turn, move.
 * As the wait comes first, nothing moves in the moment in which the step begins. The goal is kept
 * in a local variable and renewed only while the target is valid, so a lost target leaves its last
 * place behind. One flight differs: it lays out a random path beforehand and has a tween run along
 * it.
 */
#include "game/battle/missile/motion/Homing.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/missile/motion/Flights.h"
#include "game/core/CRandom.h"

namespace {

constexpr float HoverDistance = 0.1f;

float FrameSeconds() { return float(FrameLoop::Current().Delta(Clock::Game)); }

void Head(MissileBase& missile, Vec2 way) { missile.Object().SetLocalRotation(Facing(way)); }

}  // namespace

Task<> GuidedFlight::RunAsync(MissileBase& missile, Scope& step) const {
    BattleUnitInfo* unit = missile.Target.Unit();
    Vec2 goal = unit ? unit->PositionCenter() : missile.Target.PositionCenter();
    for (float flown = 0;;) {
        co_await NextFrame(step);
        // The time is tested before the move, so a duration of 0 ends the flight after one frame
        // without moving it.
        if ((flown += FrameSeconds()) >= Duration) co_return;
        if (missile.Context.Battle->IsValidBattleTarget(unit)) goal = unit->PositionCenter();
        const Vec2 way = goal - missile.Position();
        if (IsRotate) Head(missile, way);
        const Vec2 next = missile.Position() + way.Normalized() * (MovePower * FrameSeconds());
        // A stride that would end within 0.1 of the goal is left out. With strides of 0.12 from
        // 0.5 away, the missile comes to 0.38, 0.26 and 0.14 and waits there, as the next stride
        // would leave 0.02. It still turns towards the goal meanwhile.
        if ((goal - next).Length() > HoverDistance) missile.Object().SetPosition(next);
    }
}

Task<> SureFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const BattleTarget& target = missile.Target;
    Vec2 goal = target.GetExtraPosition("Attacked");
    // Without speed it could never arrive, and as there is no time limit the loop would not end.
    while (MovePower > 0) {
        co_await NextFrame(step);
        if (missile.Context.Battle->IsValidBattleTarget(target.Unit())) goal = target.GetExtraPosition("Attacked");
        const Vec2 way = goal - missile.Position();
        const float stride = MovePower * FrameSeconds();
        // Arrived when one stride would reach the goal. That last stride is not made: at a speed
        // of 10 and frames of 0.02 seconds the missile may end up to 0.2 units short.
        if (way.Length() <= stride) co_return;
        if (IsRotate) Head(missile, way);
        missile.Object().SetPosition(missile.Position() + way.Normalized() * stride);
    }
}

Task<> HeroGuidedFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const SkillContext& it = missile.Context;
    // The way is kept from frame to frame and changes only under guidance. With a GuideDelay of 1,
    // a GuideDuration of 2 and a Duration of 5, the missile keeps its first way for 1 second, goes
    // after the hero until second 3, and then keeps the last way it had.
    Vec2 goal = missile.Target.PositionCenter(), way = goal - missile.Position();
    for (float flown = 0;;) {
        co_await NextFrame(step);
        if (it.Owner->IsDisposed() || (flown += FrameSeconds()) >= Duration) co_return;
        const bool wasGuided = flown >= GuideDelay;
        if (const BattleUnitInfo* hero = it.Battle->HeroInfo;
            hero && wasGuided && flown - GuideDelay <= GuideDuration) {
            goal = hero->PositionCenter();
            way = goal - missile.Position();
        }
        if (IsRotate) Head(missile, way);
        const Vec2 next = missile.Position() + way.Normalized() * (MovePower * FrameSeconds());
        // Before the guidance begins the missile flies through its first goal and beyond.
        // Afterwards it stops just short of the goal, also when the guidance is over and the goal
        // stands still.
        if (!wasGuided || (goal - next).Length() > HoverDistance) missile.Object().SetPosition(next);
    }
}

Task<> CurvedFlight::RunAsync(MissileBase& missile, Scope& step) const {
    Vec2 way = WayToTarget(missile);
    if (way == Vec2{}) co_return;
    // Speed and turn rate are copied because they change on the way, while the fields must serve
    // the next run.
    for (float flown = 0, speed = MovePower, turnRate = TurnRate;;) {
        co_await NextFrame(step);
        const float seconds = FrameSeconds();
        if ((flown += seconds) >= Duration) co_return;
        way = Turned(way, turnRate * seconds);
        // Nothing stops the speed at 0: from 4 with a change of -2 it is used up after 2 seconds,
        // and then the missile goes backwards, its head still along the way. The turn rate can
        // change its sign likewise, which bends the curve to the other side.
        speed += SpeedChange * seconds;
        turnRate += TurnRateChange * seconds;
        if (IsRotate) Head(missile, way);
        missile.Object().SetPosition(missile.Position() + way * (speed * seconds));
    }
}

Task<> WormFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const Vec2 way = WayToTarget(missile);
    if (way == Vec2{} || Segments < 1) co_return;
    std::vector<Vec3> points{missile.Position()};
    // Each leg is turned from the straight way and not from the leg before, so the path cannot
    // curl back: even at 70 degrees a leg gains about a third of its length. A MaxDistance of 12
    // in 4 segments gives legs of 3, which together make up the distance that the time is worked
    // out from.
    for (int32_t i = 0; i < int32_t(Segments); i++)
        points.push_back(points.back().XY() +
                         Turned(way, float(CRandom.Range(-70, 70))) * (MaxDistance / Segments));

    const Path path(std::move(points));
    const auto show = [&](float share) {
        const Vec2 place = path.At(share).XY();
        // Turned before it is moved, because the direction is measured from where the missile
        // still stands.
        if (IsRotate && place != missile.Position()) Head(missile, place - missile.Position());
        missile.Object().SetPosition(place);
    };
    co_await TweenValue(0.f, 1, SecondsFor(MaxDistance, MovePower), show).Ease(Ease).Play(Clock::Game, step);
}
