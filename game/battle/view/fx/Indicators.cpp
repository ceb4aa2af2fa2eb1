/*
 * Drives the warnings on the ground. Each set-up places and scales the shape, then hands Fill a
 * function that draws a share from 0 to 1. Fill runs one linear tween on game time, which draws,
 * fires once and at last destroys the object.
 */
#include "game/battle/view/fx/Indicators.h"

#include "engine/animation/Tween.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/units/BattleUnitInfo.h"

void IndicatorBase::Fill(float duration, float fireTiming, std::function<void(float)> show) {
    const auto fire = [this] {
        // The flag is set before the command runs, so the step and the finish together fire it
        // once.
        if (!std::exchange(_isFire, true)) WhenFires.Execute();
    };
    const auto step = [=, show = std::move(show)](float share) {
        show(share);
        // With a duration of 2 and a timing of 0.5 it fires from share 0.25 on. The shape is drawn
        // first, so listeners find it up to date.
        if (share > 0 && duration * share >= fireTiming) fire();
    };
    const auto finish = [this, fire] {
        fire();
        Object().Destroy();
    };
    Object().SetActive(true);
    TweenValue(0.f, 1, duration, step).Ease(eEase::Linear).WhenFinished(finish).Play(Clock::Game, Life());
}

void IndicatorCircle::Setup(Vec2 center, float radius, float duration, float fireActionTiming) {
    Object().SetPosition(center);
    ScaleObject->SetLocalScale({2 * radius, 2 * radius, 1});
    Fill(duration, fireActionTiming, [this](float share) { FillCircle->SetLocalScale({share, share, 1}); });
}

void IndicatorRect::Setup(Vec2 start, Vec2 size, Vec2 direction, float duration) {
    Setup(start, size, [direction] { return direction; }, duration);
}

void IndicatorRect::Setup(const BattleUnitInfo& owner, Vec2 start, Vec2 size, float duration) {
    // The direction is read anew at each step through this reference, so the owner must outlive
    // the indicator.
    Setup(start, size, [&owner] { return owner.Direction; }, duration);
}

void IndicatorRect::Setup(Vec2 start, Vec2 size, const std::function<Vec2()>& direction, float duration) {
    Object().SetPosition(start);
    ScaleObject->SetLocalScale({size.X, size.Y, 1});
    Fill(duration, duration, [this, direction](float share) {
        Object().SetLocalEuler({0, 0, AngleOf(direction())});
        FillRect->SetLocalScale({share, 1, 1});
    });
}
