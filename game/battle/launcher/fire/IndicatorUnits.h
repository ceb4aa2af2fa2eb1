#pragma once

#include "engine/base/Scope.h"
#include "engine/base/fields/Fields.h"
#include "engine/base/math/Math.h"
#include "game/battle/core/SkillContext.h"

// Warnings before a shot. Each runs to its end, but calls `fire` only while the scope lasts: give it the firing,
// or the launcher's life for a shot that outlasts its firing. There are as many marks as are asked for.

struct SkillLauncherIndicatorUnit_Circle {
    bool Warns = true;  // else launchers that can do without a warning show none
    float IndicatorDuration = 1;
    float FireActionTiming = 0.25f;  // seconds into the warning
    float IndicatorRadius = 0;
    bool IsBlackHoleOn = false;  // the newest warning draws the main hero in while that stands inside
    float BlackHoleMovePower = 400;
    FIELDS(Warns, IndicatorDuration, FireActionTiming, IndicatorRadius, IsBlackHoleOn, BlackHoleMovePower)

    void IndicatingTarget(const SkillContext& it, Vec2 target, std::function<void()> fire, Scope& scope);

private:
    void SetBlackHole(const SkillContext& it, Vec2 center, Scope& warning);

    ScopeSlot _blackHole;
};

// It fires when it is full.
struct SkillLauncherIndicatorUnit_Rect {
    bool Warns = true;
    float IndicatorDuration = 1;
    Vec2 IndicatorLength;  // length and width
    FIELDS(Warns, IndicatorDuration, IndicatorLength)

    // Where the owner faces, and turning with it.
    void IndicatingTarget(const SkillContext& it, Vec2 start, std::function<void()> fire, Scope& scope) const;
    void IndicatingTarget(const SkillContext& it, Vec2 start, Vec2 end, std::function<void()> fire,
                          Scope& scope) const;
};
