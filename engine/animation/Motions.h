#pragma once

#include <memory>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/base/math/Random.h"

struct ShakeStyle {
    int Swings = 10;        // in the whole shake
    float Randomness = 90;  // each swing goes against the last one, turned by up to so many degrees
    bool FadeOut = true;
};

// Offsets of a shake: zero at both ends, new swings each time it begins.
class Swings {
public:
    Swings(float strength, ShakeStyle style, Random& random = LooksRandom)
        : _strength(strength),
          _style(style),
          _random(random) {}
    Vec2 At(double way);

private:
    void Draw();
    float _strength;
    ShakeStyle _style;
    Random& _random;
    std::vector<Vec2> _offsets;
};

// Of a position or scale; ends where it began.
template <class T>
ValueTween<T> Shake(Tweened<T> target, float strength, float seconds, ShakeStyle style = {}) {
    auto swings = std::make_shared<Swings>(strength, style);
    return {std::move(target), {}, seconds, [swings](const T& start, const T&, double way) {
                return start + T(swings->At(way));
            }};
}

// In one or several equal hops.
template <class T>
ValueTween<T> Jump(Tweened<T> target, std::type_identity_t<T> end, float height, int hops, float seconds) {
    return {std::move(target), end, seconds, [height, hops](const T& start, const T& stop, double way) {
                T place = Mix(start, stop, way);
                const double hop = way * hops, share = hop - std::floor(hop);
                place.Y += float(4 * height * share * (1 - share));
                return place;
            }};
}

// A smooth line through points (Catmull-Rom), walked at an even pace.
class Path {
public:
    explicit Path(std::vector<Vec3> points);
    float Length() const { return _lengths.back(); }
    Vec3 At(double way) const;

private:
    std::vector<Vec3> _line;
    std::vector<float> _lengths;  // from the beginning to each point of the line
};

// Who knows the speed gives path.Length() / speed as seconds.
template <class T>
ValueTween<T> Follow(Tweened<T> target, Path path, float seconds) {
    return {std::move(target),
            {},
            seconds,
            [path = std::make_shared<Path>(std::move(path))](const T&, const T&, double way) {
                if constexpr (std::is_same_v<T, Vec2>)
                    return path->At(way).XY();
                else
                    return path->At(way);
            }};
}

// Shortest: never more than half a turn. Full: through all the degrees, 720 are two turns. Add: by the degrees,
// about the axes of the world or its own.
ENUM(eTurn, int32_t, Shortest, Full, AddWorld, AddOwn)
ValueTween<Quat> Turn(Tweened<Quat> rotation, Vec3 degrees, float seconds, eTurn how = eTurn::Shortest);
