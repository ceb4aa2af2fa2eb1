/*
 * Small value types for places, turns, colours and areas, passed by copy and free of shared state.
 * Quat and Matrix both turn a Vec3; a Matrix also scales and moves it. In products of either, the
 * right side is applied first. Comparisons with == are exact, so calculated vectors are better
 * compared with Vec2::Near.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

constexpr float Pi = 3.14159265f;

struct Vec2 {
    float X = 0, Y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {X + o.X, Y + o.Y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {X - o.X, Y - o.Y}; }
    constexpr Vec2 operator-() const { return {-X, -Y}; }
    // By component, for scaling each axis by its own factor; Dot is the other product.
    constexpr Vec2 operator*(Vec2 o) const { return {X * o.X, Y * o.Y}; }
    constexpr Vec2 operator*(float f) const { return {X * f, Y * f}; }
    constexpr Vec2 operator/(float f) const { return {X / f, Y / f}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr Vec2& operator*=(float f) { return *this = *this * f; }
    using EqualByValue = void;
    constexpr bool operator==(const Vec2&) const = default;

    constexpr float Dot(Vec2 o) const { return X * o.X + Y * o.Y; }
    constexpr float Cross(Vec2 o) const { return X * o.Y - Y * o.X; }  // above 0: the other one points to the left
    constexpr float SquareLength() const { return X * X + Y * Y; }
    float Length() const { return std::sqrt(SquareLength()); }
    // Equal but for the noise of calculating.
    constexpr bool Near(Vec2 o) const { return (*this - o).SquareLength() < 1e-10f; }
    // Too short to have a direction: zero.
    Vec2 Normalized() const {
        // Without the limit a zero vector would be divided by 0 and spread NaN through whatever
        // uses it.
        const float length = Length();
        return length > 1e-5f ? *this / length : Vec2{};
    }
};

struct Vec3 {
    float X = 0, Y = 0, Z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : X(x), Y(y), Z(z) {}
    // Not explicit, so a Vec2 can be passed wherever a Vec3 is expected and lies at z 0.
    constexpr Vec3(Vec2 xy, float z = 0) : X(xy.X), Y(xy.Y), Z(z) {}
    constexpr Vec2 XY() const { return {X, Y}; }

    constexpr Vec3 operator+(Vec3 o) const { return {X + o.X, Y + o.Y, Z + o.Z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {X - o.X, Y - o.Y, Z - o.Z}; }
    constexpr Vec3 operator*(Vec3 o) const { return {X * o.X, Y * o.Y, Z * o.Z}; }
    constexpr Vec3 operator*(float f) const { return {X * f, Y * f, Z * f}; }
    using EqualByValue = void;
    constexpr bool operator==(const Vec3&) const = default;

    float Length() const { return std::sqrt(X * X + Y * Y + Z * Z); }
};

// A rotation. Euler angles are degrees, applied about z, then x, then y.
struct Quat {
    // By default no turn.
    float X = 0, Y = 0, Z = 0, W = 1;

    static Quat Euler(Vec3 degrees);
    static Quat About(Vec3 axis, float degrees);
    static Quat Slerp(Quat from, Quat to, float share);  // the short way
    Vec3 ToEuler() const;
    // Turning the axis round is the inverse only at length 1.
    Quat Inverse() const { return {-X, -Y, -Z, W}; }
    Quat operator*(Quat o) const;
    Vec3 operator*(Vec3 v) const;
    constexpr bool operator==(const Quat&) const = default;
};

// Placement in space: the columns of a 3x3 turn-and-scale part and an offset.
struct Matrix {
    // By default nothing is moved, turned or scaled.
    Vec3 AxisX{1, 0, 0}, AxisY{0, 1, 0}, AxisZ{0, 0, 1}, Offset;

    // A point is moved by the offset, a direction isn't: use Direction for axes and for distances
    // between points.
    Vec3 Point(Vec3 p) const { return AxisX * p.X + AxisY * p.Y + AxisZ * p.Z + Offset; }
    Vec3 Direction(Vec3 d) const { return AxisX * d.X + AxisY * d.Y + AxisZ * d.Z; }
    Matrix operator*(const Matrix& inner) const {
        // The result does inner first: its Point(p) is this->Point(inner.Point(p)). Hence the axes
        // go through Direction and the offset through Point.
        return {Direction(inner.AxisX), Direction(inner.AxisY), Direction(inner.AxisZ), Point(inner.Offset)};
    }
    Matrix Inverse() const;  // of a flattened one (a scale of 0): zeros
};

// Opaque white by default, which changes nothing when multiplied.
struct Color {
    float R = 1, G = 1, B = 1, A = 1;

    // Red is in the highest of the three bytes: 0xFF8000 gives 1, 128 / 255 and 0. Bits above
    // these are ignored, so alpha has to come separately.
    static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    constexpr Color operator*(Color o) const { return {R * o.R, G * o.G, B * o.B, A * o.A}; }
    constexpr Color WithAlpha(float a) const { return {R, G, B, a}; }
    constexpr bool operator==(const Color&) const = default;
};

// From the lower left corner, as everything on screen.
struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;

    // Center (10, 10) and size (4, 2) give the corner (8, 9).
    static constexpr Rect Around(Vec2 center, Vec2 size) {
        return {center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y};
    }
    constexpr Vec2 Min() const { return {X, Y}; }
    constexpr Vec2 Max() const { return {X + Width, Y + Height}; }
    constexpr Vec2 Size() const { return {Width, Height}; }
    constexpr Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    // All four edges belong to it, so a point on the border between two neighbours is in both.
    constexpr bool Contains(Vec2 p) const { return p.X >= X && p.Y >= Y && p.X <= X + Width && p.Y <= Y + Height; }
    constexpr bool operator==(const Rect&) const = default;
    // With so much more on each side.
    constexpr Rect Grown(float by) const { return {X - by, Y - by, Width + 2 * by, Height + 2 * by}; }
    // Without width or height when they don't meet.
    constexpr Rect Common(const Rect& o) const {
        // The larger of the lower edges, up to the smaller of the upper ones. Along x, 0 to 10 and
        // 5 to 20 share 5 to 10; for 0 to 10 and 20 to 30 the width would be -10 and becomes 0.
        const float x = std::max(X, o.X), y = std::max(Y, o.Y);
        return {x, y, std::max(0.f, std::min(X + Width, o.X + o.Width) - x),
                std::max(0.f, std::min(Y + Height, o.Y + o.Height) - y)};
    }
};

template <class T>
constexpr T Lerp(T from, T to, float share) {
    // The share isn't limited: below 0 or above 1 it goes on past the ends.
    return from + (to - from) * share;
}
// Color has no + or -, so the template can't serve it; each channel goes through the template as a
// float.
constexpr Color Lerp(Color from, Color to, float share) {
    return {Lerp(from.R, to.R, share), Lerp(from.G, to.G, share), Lerp(from.B, to.B, share),
            Lerp(from.A, to.A, share)};
}
