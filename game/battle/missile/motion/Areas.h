#pragma once

#include "engine/animation/Ease.h"
#include "game/battle/core/bases/MissileBase.h"

// Motions that take in more than the missile and its target.

// Straight on, bouncing off the edges of the screen.
struct ScreenLineFlight {
    float Speed = 3;
    float Duration = 5;  // 0 or less: without end
    bool IsRotateDirection = false;
    FIELDS(Speed, Duration, IsRotateDirection)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// The missile stays, and pulls all enemies but bosses towards it.
struct BlackHolePull {
    float MovePower = 0, MaxDistance = 0;
    float UpkeepTime = -1;  // 0 or less: without end
    FIELDS(MovePower, MaxDistance, UpkeepTime)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// The missile is on the target at once, and shells that are only seen follow it there one by one.
struct SiegeVolley {
    std::vector<Ref<SceneObject>> Missiles;  // the shells, which point to +x
    eEase EaseTween = eEase::Linear;
    float TweenTime = 1, TweenDelay = 1;  // of a flight, and between two
    float JumpPower = 2;
    FIELDS(Missiles, EaseTween, TweenTime, TweenDelay, JumpPower)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;

private:
    Task<> LobAsync(SceneObject& shell, float delay, Vec2 from, Vec2 to, Scope& step) const;
};
