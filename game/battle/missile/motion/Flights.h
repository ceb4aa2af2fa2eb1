#pragma once

#include "engine/animation/Curve.h"
#include "game/battle/core/bases/MissileBase.h"

// The ways in which a missile moves with respect to its target, for both kinds of missiles. Each ends when the
// missile has arrived, and at once when it has no direction to go in.

Vec2 WayToTarget(const MissileBase& missile);   // of length 1, or none
float SecondsFor(float distance, float speed);  // without speed it gets nowhere, at once
// Puts it on a share of the way. Turning, it points along the arc with its x axis.
void MoveAlongArc(SceneObject& object, Vec2 from, Vec2 to, float height, float way, bool turns);

// A fixed way towards where the target is.
struct StraightFlight {
    float MovePower = 10;  // units a second
    float MaxDistance = 10;
    eEase EaseMove = eEase::Linear;
    bool IsStopByTriggerEnter = false;  // at the first unit that it can hit
    FIELDS(MovePower, MaxDistance, EaseMove, IsStopByTriggerEnter)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Out and, after a rest, back to where the owner is then; both ways bend to the same side.
struct BentReturnFlight {
    float MovePower = 10, MaxDistance = 5;
    eEase EaseFire = eEase::Linear, EaseReturn = eEase::Linear;
    float Angle1 = 0, Angle2 = 0;  // the bend is drawn between them
    float StopDuration = 0.5f;
    FIELDS(MovePower, MaxDistance, EaseFire, EaseReturn, Angle1, Angle2, StopDuration)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Straight out, then after its owner, for as long as that lives.
struct StraightReturnFlight {
    float MovePower1 = 10, MovePower2 = 10;  // out, and back
    float MaxDistance = 5;
    float CheckReturnDistance = 0.3f;  // so near, it is back
    FIELDS(MovePower1, MovePower2, MaxDistance, CheckReturnDistance)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Stays on its target, until that is gone.
struct TargetRide {
    float Duration = -1;        // 0 or less: without end
    std::string ExtraPosition;  // none: the centre
    FIELDS(Duration, ExtraPosition)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// One arc onto where the target stands.
struct JumpFlight {
    float Speed = 3;  // the height
    float Duration = 5;
    eEase TweenEase = eEase::Linear;
    Curve JumpGraph;  // with the ease "Curve"
    bool IsRotate = true;
    bool IsFollowTarget = false;  // it lands where that stands by then
    FIELDS(Speed, Duration, TweenEase, JumpGraph, IsRotate, IsFollowTarget)
    enum class eLanding { Feet, Center } Landing = eLanding::Feet;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};
