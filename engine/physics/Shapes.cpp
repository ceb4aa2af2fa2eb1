#include "engine/physics/Shapes.h"

#include <cmath>

namespace {

constexpr float SmallestArea = 1e-5f;

b2Vec2 Point(Vec2 p) { return {p.X, p.Y}; }
float Cross(Vec2 a, Vec2 b) { return a.Cross(b); }

float Area(const std::vector<Vec2>& points) {
    float twice = 0;
    for (size_t i = 0; i < points.size(); i++) twice += Cross(points[i], points[(i + 1) % points.size()]);
    return twice / 2;
}

bool Convex(const std::vector<Vec2>& p) {
    for (size_t i = 0; i < p.size(); i++) {
        const Vec2 at = p[(i + 1) % p.size()];
        if (Cross(at - p[i], p[(i + 2) % p.size()] - at) < 0) return false;
    }
    return true;
}

void Visit(const Vec2* points, int count, const std::function<void(const b2Shape&)>& visit) {
    b2Vec2 corners[b2_maxPolygonVertices];
    for (int i = 0; i < count; i++) corners[i] = Point(points[i]);
    b2PolygonShape shape;
    shape.Set(corners, count);
    visit(shape);
}

// Cuts off one corner after the other that holds nothing else.
void EachTriangle(std::vector<Vec2> left, const std::function<void(const b2Shape&)>& visit) {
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
        size_t ear = 0;
        while (ear + 1 < left.size() && !isEar(ear)) ear++;
        const size_t n = left.size();
        const Vec2 triangle[] = {left[(ear + n - 1) % n], left[ear], left[(ear + 1) % n]};
        if (Cross(triangle[1] - triangle[0], triangle[2] - triangle[1]) > 2 * SmallestArea)
            Visit(triangle, 3, visit);
        left.erase(left.begin() + long(ear));
    }
}

}  // namespace

void EachShape(const Outline& outline, const std::function<void(const b2Shape&)>& visit) {
    const auto& points = outline.Points;
    if (outline.Kind == Outline::Circle) {
        if (outline.Radius <= 0) return;
        b2CircleShape shape;
        shape.m_p = Point(points[0]);
        shape.m_radius = outline.Radius;
        visit(shape);
        return;
    }
    if (outline.Kind == Outline::Line) {
        for (size_t i = 1; i < points.size(); i++) {
            if ((points[i] - points[i - 1]).SquareLength() < 1e-6f) continue;
            b2EdgeShape shape;
            shape.SetTwoSided(Point(points[i - 1]), Point(points[i]));
            visit(shape);
        }
        return;
    }
    const float area = Area(points);
    if (std::abs(area) < SmallestArea) return;
    const auto turned = area < 0 ? std::vector<Vec2>(points.rbegin(), points.rend()) : points;
    if (turned.size() <= b2_maxPolygonVertices && Convex(turned))
        Visit(turned.data(), int(turned.size()), visit);
    else
        EachTriangle(turned, visit);
}
