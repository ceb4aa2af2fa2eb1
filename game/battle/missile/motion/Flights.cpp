/*
 * Gives the helpers for direction, time and arcs that other motions use too, and the flights built
 * on them. The flights that go out fix their direction once at the start and end at once if there
 * is none; those that come back look up the owner only when they turn round. Tweens get their
 * length in seconds from a distance and a speed, while the steered return and the ride run their
 * own loops. The ride and the jump can follow a target that moves.
 */
#include "game/battle/missile/motion/Flights.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/core/CRandom.h"

Vec2 WayToTarget(const MissileBase& missile) {
    // Zero when the missile is already on the target, which callers must test for before they
    // build a flight on it.
    return (missile.Target.PositionCenter() - missile.Position()).Normalized();
}

float SecondsFor(float distance, float speed) { return speed > 0 ? distance / speed : 0; }

void MoveAlongArc(SceneObject& object, Vec2 from, Vec2 to, float height, float way, bool turns) {
    // The lift is 0 at both ends and reaches the full height halfway: with a height of 3 it is
    // 2.25 at a quarter of the way and 3 at half. It goes up the y axis, whatever the direction of
    // the flight.
    const Vec2 last = object.Position().XY(), place = Lerp(from, to, way) + Vec2{0, 4 * height * way * (1 - way)};
    // The angle comes from the step since the last place. Without a step there is no direction,
    // and the object keeps the rotation it had.
    if (turns && place != last) object.SetRotation(Quat::Euler({0, 0, AngleOf(place - last)}));
    object.SetPosition(place);
}

namespace {

Tween BentWay(MissileBase& missile, Vec2 to, float bend, float speed, eEase ease) {
    const Vec2 from = missile.Position(), way = to - from;
    // The middle point lies half the distance away, in a direction turned by the bend: for a way
    // of length 4 and a bend of 60 degrees, 2 units off at 60 degrees. A bend of 0 puts it on the
    // straight line.
    Path path({from, from + Turned(way, bend) * (way.Length() / 2), to});
    // Taken from the length of the path and not of the straight line, so that a stronger bend does
    // not make the missile faster. It must be read before the path is moved away.
    const float seconds = SecondsFor(path.Length(), speed);
    return Follow(PositionOf(missile.Object()), std::move(path), seconds).Ease(ease);
}

}  // namespace

Task<> StraightFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const Vec2 way = WayToTarget(missile);
    if (way == Vec2{}) co_return;
    auto flight = TweenTo(PositionOf(missile.Object()), missile.Position() + way * MaxDistance,
                          SecondsFor(MaxDistance, MovePower));
    if (IsStopByTriggerEnter) missile.WhenTouches.Subscribe([flight](BattleUnitInfo*) { flight.Stop(); }, step);
    co_await flight.Ease(EaseMove).Play(Clock::Game, step);
}

Task<> BentReturnFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const Vec2 way = WayToTarget(missile);
    if (way == Vec2{}) co_return;
    // Drawn once for both ways. As the way back points the other way, the same angle puts its
    // middle on the opposite side of the line, and the two ways form a loop.
    const float bend = CRandom.Range(Angle1, Angle2);
    co_await BentWay(missile, missile.Position() + way * MaxDistance, bend, MovePower, EaseFire)
        .Play(Clock::Game, step);
    co_await Delay(StopDuration, Clock::Game, step);

    // Read after the rest and then fixed: an owner who walks on during the way back is not
    // followed.
    const Vec2 home = missile.Context.Owner->PositionCenter();
    if ((home - missile.Position()).Normalized() == Vec2{}) co_return;
    co_await BentWay(missile, home, bend, MovePower, EaseReturn).Play(Clock::Game, step);
}

Task<> StraightReturnFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const Vec2 out = WayToTarget(missile);
    if (out == Vec2{}) co_return;
    const SkillContext& it = missile.Context;
    for (float flown = 0; it.Battle->IsValidBattleTarget(it.Owner); co_await NextFrame(step)) {
        const auto seconds = float(FrameLoop::Current().Delta(Clock::Game));
        Vec2 move = out * (seconds * MovePower1);
        // The way out is measured in time: 5 units at a speed of 10 take 0.5 seconds. From then on
        // the way home is worked out anew in each frame, so it follows the owner.
        if (flown >= SecondsFor(MaxDistance, MovePower1)) {
            const Vec2 home = it.Owner->PositionCenter() - missile.Position();
            // Without a speed for the way back the missile would never come near enough, and the
            // loop would go on as long as the owner lives.
            if (home.Length() <= CheckReturnDistance || MovePower2 <= 0) co_return;
            // The last stride is cut to what is left: 0.4 units from home, a stride of 0.5 becomes
            // 0.4 and does not shoot past the owner.
            move = home.Normalized() * std::min(seconds * MovePower2, home.Length());
        }
        missile.Object().SetPosition(missile.Position() + move);
        flown += seconds;
    }
}

Task<> TargetRide::RunAsync(MissileBase& missile, Scope& step) const {
    const BattleTarget& target = missile.Target;
    const double end = FrameLoop::Current().Now(Clock::Game) + Duration;
    const auto sit = [&] {
        missile.Object().SetPosition(ExtraPosition.empty() ? target.PositionCenter()
                                                           : target.GetExtraPosition(ExtraPosition));
    };
    // A scope of its own, which ends with this coroutine: the handler refers to local variables
    // and must not outlive them.
    Scope riding(step);
    if (target) EachFrame(Phase::LateUpdate, sit, riding);  // where the target is drawn, or it would judder
    // A point cannot go away, so only a target that is a unit can end the ride here.
    while (target && (target.IsPoint() || !target.Unit()->IsDisposed())) {
        sit();
        if (Duration > 0 && HasCome(end, Clock::Game)) co_return;
        co_await LastPoint(step);  // where the target will be drawn
    }
}

Task<> JumpFlight::RunAsync(MissileBase& missile, Scope& step) const {
    // A target can hold a place as well as a unit. If there is a unit, only that is kept, so that
    // the landing is where the unit stands.
    const BattleTarget target = missile.Target.Unit() ? missile.Target.Unit() : missile.Target;
    const Vec2 from = missile.Position();
    const auto goal = [&] { return Landing == eLanding::Feet ? target.Position() : target.PositionCenter(); };
    Vec2 to = goal();
    const auto show = [&](float share) {
        // Once the target is no longer valid, the last goal stays and the arc is finished there.
        if (IsFollowTarget && missile.Context.Battle->IsValidBattleTarget(target)) to = goal();
        // The easing is applied here, since it may need the curve; the tween itself therefore runs
        // linearly, or the share would be eased twice.
        MoveAlongArc(missile.Object(), from, to, Speed, float(Eased(TweenEase, JumpGraph, share)), IsRotate);
    };
    co_await TweenValue(0.f, 1, Duration, show).Ease(eEase::Linear).Play(Clock::Game, step);
}
