/*
 * Turns an outline into convex Box2D shapes and answers from them whether two outlines overlap and
 * how far apart they are. Cut empties the list of parts, fills it by the outline's kind and then
 * takes one box around them; both questions read only that list. A polygon goes in whole when it
 * is convex and has few enough corners, else as triangles.
 */
#include "engine/physics/Shapes.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float SmallestArea = 1e-5f;
constexpr float ClosestCorners = b2_linearSlop / 2;  // Box2D takes nearer ones for one

b2Vec2 Point(Vec2 p) { return {p.X, p.Y}; }
float Cross(Vec2 a, Vec2 b) { return a.Cross(b); }

// Positive when the points go counterclockwise: (0,0), (2,0), (2,1) gives 2 / 2 = 1, the same
// backwards gives -1. Fewer than three points give 0.
float Area(std::span<const Vec2> points) {
    float twice = 0;
    for (size_t i = 0; i < points.size(); i++) twice += Cross(points[i], points[(i + 1) % points.size()]);
    return twice / 2;
}

// Expects counterclockwise points. A corner on a straight line still passes.
bool Convex(const std::vector<Vec2>& p) {
    for (size_t i = 0; i < p.size(); i++) {
        const Vec2 at = p[(i + 1) % p.size()];
        if (Cross(at - p[i], p[(i + 2) % p.size()] - at) < 0) return false;
    }
    return true;
}

}  // namespace

// What is too thin for Box2D is left out.
void ConvexParts::AddConvex(std::span<const Vec2> points) {
    // Callers bring at most b2_maxPolygonVertices points.
    SmallList<Vec2, b2_maxPolygonVertices> apart;
    for (const Vec2 point : points)
        if (std::ranges::none_of(apart, [point](Vec2 it) { return (it - point).Length() <= ClosestCorners; }))
            apart.push_back(point);
    // Also catches what has shrunk to two corners or fewer, before Set, which needs three.
    if (Area(apart) < SmallestArea) return;
    b2Vec2 corners[b2_maxPolygonVertices];
    std::ranges::transform(apart, corners, Point);
    b2PolygonShape shape;
    shape.Set(corners, int(apart.size()));
    _parts.emplace_back(shape);
}

// Cuts off one corner after the other that holds nothing else.
void ConvexParts::AddTriangles(std::vector<Vec2>& left) {
    // An ear turns left and has no other point inside or on its edges. Points equal to one of its
    // corners don't count.
    const auto isEar = [&](size_t i) {
        const size_t n = left.size();
        const Vec2 a = left[(i + n - 1) % n], b = left[i], c = left[(i + 1) % n];
        if (Cross(b - a, c - b) <= 0) return false;
        for (const Vec2 p : left)
            if (p != a && p != b && p != c && Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 &&
                Cross(a - c, p - c) >= 0)
                return false;
        return true;
    };
    while (left.size() >= 3) {
        // Each round takes one corner, the last one unasked when no other is an ear, so the loop
        // ends with any input.
        size_t ear = 0;
        while (ear + 1 < left.size() && !isEar(ear)) ear++;
        const size_t n = left.size();
        const Vec2 triangle[] = {left[(ear + n - 1) % n], left[ear], left[(ear + 1) % n]};
        AddConvex(triangle);
        left.erase(left.begin() + long(ear));
    }
}

void ConvexParts::AddPolygon(const std::vector<Vec2>& points) {
    const float area = Area(points);
    if (std::abs(area) < SmallestArea) return;
    static std::vector<Vec2> turned;  // kept for its memory
    // A copy, since AddTriangles eats up its list.
    turned = points;
    // Convex, isEar and AddConvex all take counterclockwise as positive.
    if (area < 0) std::ranges::reverse(turned);
    if (turned.size() <= b2_maxPolygonVertices && Convex(turned))
        AddConvex(turned);
    else
        AddTriangles(turned);
}

void ConvexParts::AddLines(const std::vector<Vec2>& points) {
    for (size_t i = 1; i < points.size(); i++) {
        // Compares squares: pieces shorter than 0.001 are left out.
        if ((points[i] - points[i - 1]).SquareLength() < 1e-6f) continue;
        b2EdgeShape shape;
        shape.SetTwoSided(Point(points[i - 1]), Point(points[i]));
        _parts.emplace_back(shape);
    }
}

void ConvexParts::Cut(const Outline& outline) {
    _parts.clear();
    if (outline.Kind == Outline::Line) AddLines(outline.Points);
    if (outline.Kind == Outline::Polygon) AddPolygon(outline.Points);
    // A circle is the only part of its outline, so Circle() need look at the first one only.
    if (outline.Kind == Outline::Circle && outline.Radius > 0) {
        b2CircleShape shape;
        shape.m_p = Point(outline.Points[0]);
        shape.m_radius = outline.Radius;
        _parts.emplace_back(shape);
    }
    // Inside out, so that the first part replaces it. Without parts it stays so and meets no other
    // box.
    _box = {{HUGE_VALF, HUGE_VALF}, {-HUGE_VALF, -HUGE_VALF}};
    Each([&](const b2Shape& part) {
        b2AABB box;
        part.ComputeAABB(&box, Standing({0, 0}), 0);
        _box.Combine(box);
    });
}

bool ConvexParts::Overlaps(b2Vec2 at, const ConvexParts& other, b2Vec2 otherAt) const {
    if (const b2CircleShape *a = Circle(), *b = other.Circle(); a && b) {
        const float reach = a->m_radius + b->m_radius;
        return b2DistanceSquared(a->m_p + at, b->m_p + otherAt) <= reach * reach;
    }
    bool overlap = false;
    Each([&](const b2Shape& a) {
        other.Each([&](const b2Shape& b) {
            // After the first hit the remaining pairs are visited, but no longer tested.
            overlap = overlap || b2TestOverlap(&a, 0, &b, 0, Standing(at), Standing(otherAt));
        });
    });
    return overlap;
}

float ConvexParts::DistanceTo(const ConvexParts& other) const {
    // Stays infinite when either side has no parts.
    float nearest = HUGE_VALF;
    Each([&](const b2Shape& a) {
        other.Each([&](const b2Shape& b) {
            b2DistanceInput input;
            input.proxyA.Set(&a, 0);
            input.proxyB.Set(&b, 0);
            input.transformA = input.transformB = Standing({0, 0});
            input.useRadii = false;  // polygons have a skin, which doesn't count
            b2SimplexCache cache;
            cache.count = 0;
            b2DistanceOutput output;
            b2Distance(&output, &cache, &input);
            nearest = std::min(nearest, output.distance);
        });
    });
    // Without radii a circle was measured from its centre. Radii 1 and 2 with centres 5 apart give
    // 5 - 3 = 2; with centres 2 apart, -1, which becomes 0.
    for (const b2CircleShape* circle : {Circle(), other.Circle()})
        if (circle) nearest -= circle->m_radius;
    return std::max(nearest, 0.f);
}
