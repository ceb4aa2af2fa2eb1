#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"

// What moves by itself, without a line of code in a screen.

// Turns without end, on real time: evenly, or in so many steps a turn.
struct TweenUIRotate final : Component {
    float Duration = 1;  // seconds a turn
    int Steps = 0;
    FIELDS(Duration, Steps)

private:
    void Update() override;
};

// Comes with a small bounce whenever it is shown.
struct PopIn final : Component {
    float Duration = 0.2f;
    float From = 0.85f;
    FIELDS(Duration, From)

private:
    void WhenEnabled() override;
    TweenSlot _opens;
};
