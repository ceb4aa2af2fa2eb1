#pragma once

#include "game/battle/core/bases/MissileBase.h"

// The ways in which a missile stays with its owner.

// On its body.
struct OwnerRide {
    float Duration = -1;        // 0 or less: without end
    std::string ExtraPosition;  // none: the centre
    FIELDS(Duration, ExtraPosition)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Round its centre, beginning on the side of the target. It shrinks away when its launcher stops.
struct OwnerOrbit {
    float Duration = 0;
    float MovePower = 0;  // degrees a second
    float Distance = 0;
    FIELDS(Duration, MovePower, Distance)
    bool EndsWhenShrunk = false;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Round its feet, beginning to the right, and outwards.
struct OwnerSpiral {
    float Duration = -1;  // 0 or less: without end
    std::string ExtraPosition;
    float Distance = 1, DistanceDelta = 0;  // at first, and more with each second
    float RotateSpeed = 1;                  // radians a second
    FIELDS(Duration, ExtraPosition, Distance, DistanceDelta, RotateSpeed)

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};
