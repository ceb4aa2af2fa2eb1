#pragma once

#include "engine/animation/Ease.h"
#include "game/battle/core/bases/MissileBase.h"

// Flights that steer. A missile that turns with them has its head up. A target that is lost is sought where it was
// last seen.

// After the target's centre, hovering just short of it until the time is over.
struct GuidedFlight {
    float MovePower = 0, Duration = 0;
    bool IsRotate = false;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// After the point where the target is hit, until it is there.
struct SureFlight {
    float MovePower = 0;
    bool IsRotate = false;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// An enemy's: first at its target, then for a while after the main hero.
struct HeroGuidedFlight {
    float MovePower = 0, Duration = 0;
    float GuideDuration = 0, GuideDelay = 0;
    bool IsRotate = false;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Sets out towards the target and curves away.
struct CurvedFlight {
    float MovePower = 0, Duration = 0;
    float TurnRate = 0;                         // degrees a second
    float SpeedChange = 0, TurnRateChange = 0;  // with each second
    bool IsRotate = false;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};

// Winds by chance about the way to the target.
struct WormFlight {
    float MovePower = 0, MaxDistance = 0;
    eEase Ease = eEase::Linear;
    float Segments = 0;
    bool IsRotate = false;

    Task<> RunAsync(MissileBase& missile, Scope& step) const;
};
