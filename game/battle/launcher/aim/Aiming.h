#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"

// Ways to choose targets and places, for the units of classes and the nodes of trees alike.

// So many of them in random order; below 0 all, as they are.
UnitList Thinned(UnitList units, int32_t count);
// One of those with the highest grade, by chance. Nothing when there are none.
BattleUnitInfo* StrongestOf(const UnitList& units);

// Where a point near a unit is drawn: at a distance between the two, and first tried at an angle between the two.
struct PointRing {
    float MinDistance = 0, MaxDistance = 0;
    float MinAngle = 0, MaxAngle = 0;
};
// One that no block line covers, tried all the way round; nothing when there is none. Where something is set down,
// name the field: a point beyond its edge is then moved to the nearest place inside, unless another one is there.
std::optional<Vec2> RandomFreePoint(Vec2 center, const PointRing& ring,
                                    const CommonBattleController* field = nullptr);
Vec2 RandomOffset(float reach);  // at most so far along either axis

// The centre of a unit, or its point of this name.
Vec2 CenterOrPoint(const BattleUnitInfo& unit, std::string_view extraPosition);
// The main hero; while there is none, the skill's owner stands in.
BattleUnitInfo& MainHeroOf(const SkillContext& it);

// To its nearest enemy within the distance, or else where it faces.
Vec2 WayToNearestOrAhead(const BattleUnitInfo& unit, float distance);
// An offset whose x runs in this direction.
Vec2 Rotated(Vec2 offset, float degrees);

// The directions of a fan, in degrees: evenly about the middle, `gap` apart unless that makes it wider than
// allowed.
struct FanAngles {
    FanAngles(float middle, int32_t count, float gap, float widest);
    float operator[](int32_t index) const { return First + Step * float(index); }
    float First, Step;
};
// The direction of one of several lines. An even number of them leans clockwise.
inline float LineAngleOf(int32_t line, int32_t count, float middle, float gap) {
    return middle + gap * float(line - count / 2);
}
