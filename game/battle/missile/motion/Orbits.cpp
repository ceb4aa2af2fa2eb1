/*
 * Keeps a missile at a place that is a function of the seconds since it began. Each motion only
 * supplies that function, and one shared loop evaluates it and sets the position. The functions
 * read the owner's position at each call, so the whole figure moves along with the owner. The
 * orbit also runs a second task beside the loop, and whichever ends first ends the motion.
 */
#include "game/battle/missile/motion/Orbits.h"

#include <numbers>

#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleUnitInfo.h"
#include "game/battle/missile/motion/Parts.h"

namespace {

// At the last point of each frame, when the owner stands where it will be drawn: else the missile would judder.
Task<> KeepPlaceAsync(MissileBase& missile, float duration, std::function<Vec2(float seconds)> place,
                      Scope& step) {
    // The function is taken by value, since some callers return this task without waiting for it,
    // and their local variables are gone by the time it goes on.
    const FrameLoop& frames = FrameLoop::Current();
    const double start = frames.Now(Clock::Game);
    while (true) {
        // Placed before the time is tested, so the missile is set at least once and also gets its
        // place for the last moment.
        missile.Object().SetPosition(place(float(frames.Now(Clock::Game) - start)));
        if (duration > 0 && HasCome(start + duration, Clock::Game)) co_return;
        co_await LastPoint(step);
    }
}

Task<> ShrinkWhenStoppedAsync(MissileBase& missile, bool endsThen, Scope& step) {
    const Ref<SkillLauncher>& launcher = missile.Context.Launcher;
    // A launcher that no longer exists counts as stopped.
    co_await Until([&launcher] { return !launcher || launcher->IsStopLauncher(); }, step);
    co_await TweenTo(ScaleOf(missile.Object()), {}, 0.3f).Ease(eEase::Linear).Play(Clock::Game, step);
    // The first task to end would end the orbit too. Waiting here keeps the shrunken missile on
    // its way until the duration is over.
    if (!endsThen) co_await Forever(step);
}

}  // namespace

Task<> OwnerRide::RunAsync(MissileBase& missile, Scope& step) const {
    const auto place = [this, owner = missile.Context.Owner](float) {
        return ExtraPosition.empty() ? owner->PositionCenter() : owner->GetExtraPosition(ExtraPosition);
    };
    return KeepPlaceAsync(missile, Duration, place, step);
}

Task<> OwnerOrbit::RunAsync(MissileBase& missile, Scope& step) const {
    // The shared loop would take a duration of 0 or less as endless; an orbit ends at once
    // instead.
    if (Duration <= 0) co_return;
    const BattleUnitInfo* owner = missile.Context.Owner;
    // The angle to the target is taken once. With a MovePower of 90 the missile is a quarter of a
    // turn further after 1 second, wherever the target has gone.
    const float first = AngleOf(missile.Target.PositionCenter() - owner->PositionCenter());
    const auto place = [=, this](float seconds) {
        return owner->PositionCenter() + DirectionOf(first + seconds * MovePower) * Distance;
    };
    co_await AnyOf({[&](Scope& scope) { return KeepPlaceAsync(missile, Duration, place, scope); },
                    [&](Scope& scope) { return ShrinkWhenStoppedAsync(missile, EndsWhenShrunk, scope); }},
                   step);
}

Task<> OwnerSpiral::RunAsync(MissileBase& missile, Scope& step) const {
    const auto place = [this, owner = missile.Context.Owner](float seconds) {
        const Vec2 middle = ExtraPosition.empty() ? owner->Position() : owner->GetExtraPosition(ExtraPosition);
        // The speed is in radians and the direction wants degrees: at a speed of 1 it has turned
        // by about 57 degrees after 1 second. The radius grows apart from that: 1 with a
        // DistanceDelta of 0.5 is 2 after 2 seconds.
        const float degrees = RotateSpeed * seconds * 180 / std::numbers::pi_v<float>;
        return middle + DirectionOf(degrees) * (Distance + seconds * DistanceDelta);
    };
    return KeepPlaceAsync(missile, Duration, place, step);
}
