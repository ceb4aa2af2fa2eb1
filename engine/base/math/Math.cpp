/*
 * The longer calculations behind Quat and Matrix: joining, applying and blending rotations, Euler
 * angles in both directions, and inverting a placement. The rotations are taken to have length 1,
 * which About provides and Slerp restores.
 */
#include "engine/base/math/Math.h"

namespace {
constexpr float Degree = Pi / 180;

Vec3 Across(Vec3 a, Vec3 b) { return {a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X}; }
}  // namespace

// The right one turns first, so swapping the two gives another rotation.
Quat Quat::operator*(Quat o) const {
    return {W * o.X + X * o.W + Y * o.Z - Z * o.Y, W * o.Y - X * o.Z + Y * o.W + Z * o.X,
            W * o.Z + X * o.Y - Y * o.X + Z * o.W, W * o.W - X * o.X - Y * o.Y - Z * o.Z};
}

Vec3 Quat::operator*(Vec3 v) const {
    // Same result as q * v * inverse(q) with fewer products, but only at length 1.
    const Vec3 u{X, Y, Z}, t = Across(u, v) * 2;
    return v + t * W + Across(u, t);
}

Quat Quat::About(Vec3 axis, float degrees) {
    const float length = axis.Length();
    if (length < 1e-5f) return {};
    // Dividing by the length here lets callers pass an axis of any length.
    const float half = degrees * Degree / 2, s = std::sin(half) / length;
    return {axis.X * s, axis.Y * s, axis.Z * s, std::cos(half)};
}

Quat Quat::Euler(Vec3 d) { return About({0, 1, 0}, d.Y) * About({1, 0, 0}, d.X) * About({0, 0, 1}, d.Z); }

Vec3 Quat::ToEuler() const {
    // Rounding can push this slightly past 1, where asin gives no number.
    const float sinX = std::clamp(2 * (W * X - Y * Z), -1.f, 1.f);
    const float x = std::asin(sinX);
    // Looking straight up or down, turns about y and z are the same: all of it counts as y.
    if (std::abs(sinX) > 0.99999f)
        return {x / Degree, std::atan2(2 * (W * Y - X * Z), 1 - 2 * (Y * Y + Z * Z)) / Degree, 0};
    return {x / Degree, std::atan2(2 * (X * Z + W * Y), 1 - 2 * (X * X + Y * Y)) / Degree,
            std::atan2(2 * (X * Y + W * Z), 1 - 2 * (X * X + Z * Z)) / Degree};
}

Quat Quat::Slerp(Quat a, Quat b, float share) {
    float dot = a.X * b.X + a.Y * b.Y + a.Z * b.Z + a.W * b.W;
    // q and -q are the same rotation; turning the sign takes the short way.
    if (dot < 0) {
        b = {-b.X, -b.Y, -b.Z, -b.W};
        dot = -dot;
    }
    float wa = 1 - share, wb = share;
    // For nearly equal rotations the sine comes close to 0 and dividing by it would be inexact, so
    // the plain shares stay.
    if (dot < 0.9995f) {
        const float angle = std::acos(dot), s = std::sin(angle);
        wa = std::sin((1 - share) * angle) / s;
        wb = std::sin(share * angle) / s;
    }
    const Quat q{a.X * wa + b.X * wb, a.Y * wa + b.Y * wb, a.Z * wa + b.Z * wb, a.W * wa + b.W * wb};
    const float n = std::sqrt(q.X * q.X + q.Y * q.Y + q.Z * q.Z + q.W * q.W);
    return {q.X / n, q.Y / n, q.Z / n, q.W / n};
}

Matrix Matrix::Inverse() const {
    // These are the rows of the inverse, times the determinant; below they are laid into columns.
    const Vec3 yz = Across(AxisY, AxisZ), zx = Across(AxisZ, AxisX), xy = Across(AxisX, AxisY);
    const float det = AxisX.X * yz.X + AxisX.Y * yz.Y + AxisX.Z * yz.Z;
    if (det == 0) return {{}, {}, {}, {}};
    const float f = 1 / det;
    Matrix m{Vec3{yz.X, zx.X, xy.X} * f, Vec3{yz.Y, zx.Y, xy.Y} * f, Vec3{yz.Z, zx.Z, xy.Z} * f, {}};
    // Needs the new axes in place: the offset is taken back through them.
    m.Offset = m.Direction(Offset) * -1;
    return m;
}
