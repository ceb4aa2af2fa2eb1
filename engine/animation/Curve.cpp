/*
 * Finds the first point beyond the share and goes straight to it from the point before; outside
 * the points, the nearest one's value holds.
 */
#include "engine/animation/Curve.h"

#include <algorithm>

double Curve::At(double share) const {
    if (Points.empty()) return share;
    const auto after = std::ranges::find_if(Points, [share](Vec2 point) { return point.X > share; });
    if (after == Points.begin()) return after->Y;
    const Vec2 before = after[-1];
    if (after == Points.end()) return before.Y;
    // The point before is at or below the share and the one after lies beyond it, so the divisor
    // is above 0 even where two points share a time.
    return before.Y + (after->Y - before.Y) * (share - before.X) / (after->X - before.X);
}
