/*
 * Builds a ring or an arc between two radii as a row of quads.
 */
#include "engine/graphics/Shapes.h"

#include "engine/base/math/Directions.h"

std::vector<Quad> Ring(int points, float outer, float inner, float start, float end) {
    const auto corner = [&](int i, float radius) {
        // Five points from 0 to 360 stand 90 degrees apart and give four quads.
        const Vec2 place = DirectionOf(start + (end - start) / float(points - 1) * float(i)) * radius;
        return Vertex{place, Vec2{0.5f, 0.5f} + Vec2{place.X, -place.Y} / (2 * outer)};
    };
    std::vector<Quad> quads;
    for (int i = 0; i + 1 < points; i++)
        quads.push_back({corner(i, outer), corner(i + 1, outer), corner(i + 1, inner), corner(i, inner)});
    return quads;
}
