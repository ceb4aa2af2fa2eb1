/*
 * Runs three motions as coroutines which wait on the scope of their step. One moves the missile
 * itself frame by frame, one leaves it where it is and moves the enemies around it with each
 * physics step, and one puts it on the target at once and sends shells after it as tasks that run
 * side by side. The endless ones test their duration before the end time, so an end that already
 * lies in the past does not matter to them.
 */
#include "game/battle/missile/motion/Areas.h"

#include "engine/animation/Tween.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/missile/motion/Flights.h"

namespace {

// The sign follows from the edge that was passed and is not simply flipped. With edges at 0 and
// 10, a way of 0.6 at place 10.2 becomes -0.6, and stays -0.6 if the next frame still finds the
// missile at 10.1; a flip would send it out again. The size is kept, so the speed stays the same.
float TurnedInwards(float way, float place, float least, float length) {
    return place <= least ? std::abs(way) : place >= least + length ? -std::abs(way) : way;
}

}  // namespace

Task<> ScreenLineFlight::RunAsync(MissileBase& missile, Scope& step) const {
    const FrameLoop& frames = FrameLoop::Current();
    const double end = frames.Now(Clock::Game) + Duration;
    for (Vec2 way = WayToTarget(missile); Duration <= 0 || !HasCome(end, Clock::Game);) {
        if (IsRotateDirection) missile.Object().SetLocalEuler({0, 0, AngleOf(way)});
        co_await NextFrame(step);
        // Read anew in each frame, so that the edges are those of the moment. The missile may pass
        // an edge by a part of one stride before it turns.
        const Rect seen = missile.Context.Battle->Seen();
        const Vec2 place = missile.Position() + way * (Speed * float(frames.Delta(Clock::Game)));
        missile.Object().SetPosition(place);
        way = {TurnedInwards(way.X, place.X, seen.X, seen.Width),
               TurnedInwards(way.Y, place.Y, seen.Y, seen.Height)};
    }
}

Task<> BlackHolePull::RunAsync(MissileBase& missile, Scope& step) const {
    constexpr float nearest = 0.1f;
    const FrameLoop& frames = FrameLoop::Current();
    const double end = frames.Now(Clock::Game) + UpkeepTime;
    while (UpkeepTime <= 0 || !HasCome(end, Clock::Game)) {
        co_await NextPhysicsStep(step);
        for (BattleUnitInfo* unit : missile.Context.Battle->GetEnemyContainer(*missile.Context.Owner)) {
            const Vec2 way = missile.Position() - unit->Position();
            // The pull is equally strong at each distance between the two limits, since the way is
            // brought to length 1. Units nearer than 0.1 are left alone: their direction would
            // jump about as they cross the centre.
            if (unit->UnitType != eUnitType::EnemyBoss && way.Length() > nearest && way.Length() < MaxDistance)
                unit->WhenMovePositionOther(way.Normalized(), float(frames.PhysicsStep) * MovePower);
        }
    }
}

Task<> SiegeVolley::RunAsync(MissileBase& missile, Scope& step) const {
    // Both places are read before the missile is moved, else the shells would set out from the
    // target.
    const Vec2 start = missile.Position(), aim = missile.Target.PositionCenter();
    missile.Object().SetPosition(aim);
    constexpr float scatter = 0.5f;
    std::vector<Task<>> flights;
    for (const Ref<SceneObject>& shell : Missiles) {
        const Vec2 from = start + RandomOffset(scatter), to = aim + RandomOffset(scatter);
        // The size before the push is the number of the shell: with a TweenDelay of 1 they wait 0,
        // 1 and 2 seconds. With a TweenTime of 1, three shells keep the step going for about 3
        // seconds.
        flights.push_back(LobAsync(*shell, TweenDelay * float(flights.size()), from, to, step));
    }
    co_await AllOf(std::move(flights));
}

// The two places are taken by value, because the coroutine goes on after the loop turn that drew
// them.
Task<> SiegeVolley::LobAsync(SceneObject& shell, float delay, Vec2 from, Vec2 to, Scope& step) const {
    shell.SetActive(false);
    shell.SetPosition(from);
    if (delay > 0) co_await Delay(delay, Clock::Game, step);
    const auto show = [&](float way) {
        MoveAlongArc(shell, from, to, JumpPower, way, true);
        // Switched on only after it has been placed and turned for this share of the way.
        shell.SetActive(true);
    };
    co_await TweenValue(0.f, 1, TweenTime, show).Ease(EaseTween).Play(Clock::Game, step);
    shell.SetActive(false);
}
