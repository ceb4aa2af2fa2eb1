/*
 * Converts between directions and degrees. AngleOf brings any direction into one turn, and the
 * others add or subtract degrees from its result before going back to a vector, a rotation or
 * Euler angles.
 */
#include "engine/base/math/Directions.h"

#include <numbers>

namespace {
constexpr double RadiansPerDegree = std::numbers::pi / 180;
}

float AngleOf(Vec2 direction) {
    if (direction == Vec2()) return 0;  // also -0, which would point to the left
    const double degrees = std::atan2(double(direction.Y), double(direction.X)) / RadiansPerDegree;
    const auto angle = float(degrees < 0 ? degrees + 360 : degrees);
    // A tiny negative angle plus 360 rounds to 360 as a float, which is 0 again.
    return angle < 360 ? angle : 0;
}

Vec2 DirectionOf(float degrees) {
    return {float(std::cos(degrees * RadiansPerDegree)), float(std::sin(degrees * RadiansPerDegree))};
}

Vec2 ClockwiseFromUp(float degrees) { return DirectionOf(90 - degrees); }

Vec2 Turned(Vec2 direction, float degrees) { return DirectionOf(AngleOf(direction) + degrees); }

Quat Facing(Vec2 direction) {
    // The up axis already stands at 90 degrees.
    return direction.Normalized() == Vec2() ? Quat() : Quat::About({0, 0, 1}, AngleOf(direction) - 90);
}

Vec3 UprightEuler(Vec2 direction) {
    const float angle = AngleOf(direction);
    // For 135 degrees, z turns the axis to 45, then the half turn about y mirrors it to 135.
    return angle > 90 && angle < 270 ? Vec3(0, 180, 180 - angle) : Vec3(0, 0, angle);
}
