/*
 * Holds the choices and the geometry that aiming code shares: drawing units from a list, finding a
 * free point, and turning or spreading directions. The functions keep no state of their own, but
 * those that choose at random draw from CRandom.
 */
#include "game/battle/launcher/aim/Aiming.h"

#include "engine/base/math/Directions.h"
#include "engine/physics/PhysicsWorld.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/core/CRandom.h"

// Swaps a random unit from those not yet drawn into place i, so none comes twice: of five units,
// the first draw is among all five and the second among the other four. A count below 0 keeps the
// list and its order; one above the size gives all, shuffled.
UnitList Thinned(UnitList units, int32_t count) {
    if (count < 0) return units;
    UnitList kept;
    const auto all = int32_t(units.size());
    for (int32_t i = 0; i < std::min(count, all); i++) {
        std::swap(units[size_t(i)], units[size_t(CRandom.Range(i, all))]);
        kept.push_back(units[size_t(i)]);
    }
    return kept;
}

BattleUnitInfo* StrongestOf(const UnitList& units) {
    UnitList strongest;
    for (BattleUnitInfo* unit : units) {
        // A higher grade throws out those gathered so far. Grades 1, 3, 2, 3 leave both units of
        // grade 3, and one of them is drawn.
        if (!strongest.empty() && unit->Data->ActorGrade > strongest[0]->Data->ActorGrade) strongest.clear();
        if (strongest.empty() || unit->Data->ActorGrade == strongest[0]->Data->ActorGrade)
            strongest.push_back(unit);
    }
    return CRandom.GetRandom(strongest);
}

// Tries 18 directions, 20 degrees apart, at one distance: from 30 it goes on to 50, 70 and so on,
// beyond the ring's own angles if need be. A free point that needs no moving wins at once;
// otherwise the first free one that was pulled into the map is used. Empty if all are blocked.
std::optional<Vec2> RandomFreePoint(Vec2 center, const PointRing& ring, const CommonBattleController* field) {
    constexpr int tries = 18;
    const float distance = CRandom.Range(ring.MinDistance, ring.MaxDistance);
    const float first = CRandom.Range(ring.MinAngle, ring.MaxAngle);
    const LayerMask blockLines{"BossBlockLine"};
    std::optional<Vec2> moved;
    for (int i = 0; i < tries; i++) {
        const Vec2 point = center + DirectionOf(first + 360.f / tries * float(i)) * distance;
        const Vec2 inside = field ? field->NearestMapPos(point) : point;
        // Once a moved point is kept, further moved ones are passed over without casting a ray.
        if ((moved && inside != point) || PhysicsWorld::Current().Ray(inside, {1, 0}, 1, blockLines)) continue;
        if (inside == point) return point;
        moved = inside;
    }
    return moved;
}

// Covers a square, not a circle: a reach of 5 allows (5, 5), about 7.07 away.
Vec2 RandomOffset(float reach) {
    const float x = CRandom.Range(-reach, reach);
    return {x, CRandom.Range(-reach, reach)};
}

Vec2 CenterOrPoint(const BattleUnitInfo& unit, std::string_view extraPosition) {
    return extraPosition.empty() ? unit.PositionCenter() : unit.GetExtraPosition(extraPosition);
}

BattleUnitInfo& MainHeroOf(const SkillContext& it) {
    BattleUnitInfo* hero = it.Battle->HeroInfo.Value();
    // Without a main hero the owner stands in, so the reference is valid either way.
    return hero ? *hero : *it.Owner;
}

Vec2 WayToNearestOrAhead(const BattleUnitInfo& unit, float distance) {
    const BattleUnitInfo* nearest = unit.Battle.GetNearestTarget(unit, distance);
    // Not of length 1 when a target is found: one 3 to the right gives (3, 0).
    return nearest ? nearest->PositionCenter() - unit.PositionCenter() : unit.Direction;
}

Vec2 Rotated(Vec2 offset, float degrees) {
    // The second axis is the first after a quarter turn. With along at (0, 1), an offset of (2, 1)
    // becomes (-1, 2).
    const Vec2 along = DirectionOf(degrees), across{-along.Y, along.X};
    return along * offset.X + across * offset.Y;
}

FanAngles::FanAngles(float middle, int32_t count, float gap, float widest) {
    const auto gaps = float(std::max(count - 1, 0));
    // Narrows the gap when the fan would be too wide: 5 shots 20 apart span 80, so a widest of 60
    // makes the step 15 and the first angle middle - 30. A single shot has no gaps and goes down
    // the middle.
    Step = gaps > 0 && gap * gaps > widest ? widest / gaps : gap;
    First = middle - Step * gaps / 2;
}
