/*
 * Moves interface objects on real time: one turns a little each frame, the other grows into place
 * when enabled.
 */
#include "game/ui/framework/Display.h"

#include <cmath>

#include "engine/animation/ObjectTweens.h"

void TweenUIRotate::Update() {
    double turns = FrameLoop::Current().Now(Clock::Real) / Duration;
    // With 8 steps, 0.3 turns become floor(2.4) / 8 = 0.25, which is -90 degrees.
    if (Steps > 0) turns = std::floor(turns * Steps) / Steps;
    Object().SetLocalEuler({0, 0, float(-360 * (turns - std::floor(turns)))});
}

void PopIn::WhenEnabled() {
    _opens = TweenTo(ScaleOf(Object()), {1, 1, 1}, Duration)
                 .From({From, From, 1})
                 .Ease(eEase::OutBack)
                 .Play(Clock::Real, Life());
}
