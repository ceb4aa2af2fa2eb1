#pragma once

#include <optional>

#include "engine/base/math/Math.h"

// Whether the point lies between a and b.
inline bool CheckDotInLine(Vec2 a, Vec2 b, Vec2 dot) {
    return (a - b).Length() + 1e-5f >= (a - dot).Length() + (b - dot).Length();
}

// Where the lines through a, b and c, d cross, be it outside of these points. Nothing when they are parallel.
inline std::optional<Vec2> TryGetCrossCheck2DVector(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const Vec2 ab = a - b, cd = c - d;
    const float area = ab.Cross(cd);
    if (area == 0) return std::nullopt;
    return (cd * a.Cross(b) - ab * c.Cross(d)) / area;
}

// Whether the way from a to b crosses that from c to d.
inline bool CrossCheck2D(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const auto point = TryGetCrossCheck2DVector(a, b, c, d);
    return point && CheckDotInLine(a, b, *point) && CheckDotInLine(c, d, *point);
}
