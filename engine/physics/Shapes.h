#pragma once

#include <box2d/b2_distance.h>
#include <box2d/box2d.h>

#include <variant>
#include <vector>

#include "engine/physics/Collider.h"

// An outline as Box2D can take it: in convex parts, none when it has no area. It keeps its memory.
class ConvexParts {
public:
    void Cut(const Outline& outline);

    bool Empty() const { return _parts.empty(); }
    b2AABB Box(b2Vec2 at) const { return {_box.lowerBound + at, _box.upperBound + at}; }
    // Calls visit(const b2Shape&) for each.
    template <class Visit>
    void Each(Visit&& visit) const {
        for (const auto& part : _parts) std::visit(visit, part);
    }

    bool Overlaps(b2Vec2 at, const ConvexParts& other, b2Vec2 otherAt) const;
    float DistanceTo(const ConvexParts& other) const;  // both at the same place; 0 when they overlap

private:
    void AddLines(const std::vector<Vec2>& points);
    void AddPolygon(const std::vector<Vec2>& points);
    void AddTriangles(std::vector<Vec2>& left);
    void AddConvex(std::span<const Vec2> points);
    const b2CircleShape* Circle() const { return Empty() ? nullptr : std::get_if<b2CircleShape>(&_parts[0]); }

    std::vector<std::variant<b2CircleShape, b2PolygonShape, b2EdgeShape>> _parts;
    b2AABB _box{{0, 0}, {0, 0}};
};

// Bodies never turn.
inline b2Transform Standing(b2Vec2 at) {
    b2Transform place;
    place.p = at;
    place.q.SetIdentity();
    return place;
}
