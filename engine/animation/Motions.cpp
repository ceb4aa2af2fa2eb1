/*
 * Gives tweens ways that are not straight: swings around a point, a smooth path through points,
 * and turns. Swings and Path keep prepared lists, and their At only looks up the stretch for a
 * share of the way and mixes its two ends. Turn instead hands its tween a course that works out
 * each rotation from the start.
 */
#include "engine/animation/Motions.h"

#include <algorithm>

namespace {

constexpr int SamplesOfSegment = 10;

// Passes through the two middle points, at t = 0 and t = 1; the outer two only shape the direction
// there.
Vec3 CatmullRom(Vec3 before, Vec3 from, Vec3 to, Vec3 behind, float t) {
    const Vec3 a = from * 2, b = to - before, c = before * 2 - from * 5 + to * 4 - behind,
               d = from * 3 - before - to * 3 + behind;
    return (a + (b + (c + d * t) * t) * t) * 0.5f;
}

// So that a full turn counts up from 0 to 360: a start of -90 becomes 270 and needs 90 more to
// reach 360.
Vec3 InFullTurn(Vec3 degrees) {
    const auto in = [](float v) { return v < 0 ? v + 360 : v; };
    return {in(degrees.X), in(degrees.Y), in(degrees.Z)};
}

}  // namespace

void Swings::Draw() {
    const int count = std::max(_style.Swings, 1);
    // The first and last offsets stay zero, so a shake starts and ends in place. With one swing
    // there is nothing between them.
    _offsets.assign(size_t(count) + 1, {});
    float angle = _random.Range(0.f, 360.f);
    for (int i = 1; i < count; i++) {
        // Four swings that fade have three offsets, of 3/3, 2/3 and 1/3 of the strength. The
        // divisor is not 0, since the loop does not run for a count of 1.
        const float size = _style.FadeOut ? _strength * float(count - i) / float(count - 1) : _strength;
        _offsets[size_t(i)] = Vec2{std::cos(angle * Pi / 180), std::sin(angle * Pi / 180)} * size;
        // To the opposite side, off by at most Randomness degrees.
        angle += 180 + _random.Range(-_style.Randomness, _style.Randomness);
    }
}

Vec2 Swings::At(double way) {
    // A tween that starts over passes 0 again and so gets new swings.
    if (way <= 0 || _offsets.empty()) Draw();
    const double place = std::clamp(way, 0.0, 1.0) * double(_offsets.size() - 1);
    // At the very end the last stretch is used with a share of 1, which keeps from + 1 inside the
    // list: for five offsets, place is 4 and from is 3.
    const size_t from = std::min(size_t(place), _offsets.size() - 2);
    return Lerp(_offsets[from], _offsets[from + 1], float(place - double(from)));
}

Path::Path(std::vector<Vec3> points) {
    if (points.empty()) points.emplace_back();
    const auto point = [&](int i) {
        const int last = int(points.size()) - 1;
        // A neighbour is mirrored beyond the end: for points at 0 and 4 the one before is at -4. A
        // single point is its own neighbour.
        if (i < 0) return points[0] * 2 - points[size_t(std::min(1, last))];  // as if it came straight on
        if (i > last) return points[size_t(last)] * 2 - points[size_t(std::max(last - 1, 0))];
        return points[size_t(i)];
    };
    _line = {points[0]};
    _lengths = {0};
    for (int i = 0; i + 1 < int(points.size()); i++)
        for (int s = 1; s <= SamplesOfSegment; s++) {
            const float t = float(s) / SamplesOfSegment;
            // The last sample takes the point itself, so rounding cannot make the path miss it.
            const Vec3 next = s == SamplesOfSegment
                                  ? point(i + 1)
                                  : CatmullRom(point(i - 1), point(i), point(i + 1), point(i + 2), t);
            // The length up to each sample, at the same index as in _line; At searches it, so
            // equal shares cover equal lengths however far apart the points are.
            _lengths.push_back(_lengths.back() + (next - _line.back()).Length());
            _line.push_back(next);
        }
}

Vec3 Path::At(double way) const {
    const float covered = float(std::clamp(way, 0.0, 1.0)) * Length();
    const size_t to = size_t(std::ranges::lower_bound(_lengths, covered) - _lengths.begin());
    if (to == 0) return _line.front();
    if (to >= _line.size()) return _line.back();
    // Above 0 even where points coincide, since the search stops at the first length that reaches
    // the covered one, and the length before it is smaller.
    const float stretch = _lengths[to] - _lengths[to - 1];
    return Lerp(_line[to - 1], _line[to], (covered - _lengths[to - 1]) / stretch);
}

ValueTween<Quat> Turn(Tweened<Quat> rotation, Vec3 degrees, float seconds, eTurn how) {
    const auto course = [degrees, how](const Quat& start, const Quat& end, double way) {
        const Vec3 turned = degrees * float(way);
        switch (how) {
        // Mixes angles and not rotations, so it can go further than half a turn, which the
        // shortest way never does.
        case eTurn::Full: return Quat::Euler(Lerp(InFullTurn(start.ToEuler()), degrees, float(way)));
        // The added turn stands on the left for the axes of the world and on the right for the
        // object's own. Both build on the start and ignore the end.
        case eTurn::AddWorld: return Quat::Euler(turned) * start;
        case eTurn::AddOwn: return start * Quat::Euler(turned);
        case eTurn::Shortest: break;
        }
        return Mix(start, end, way);
    };
    return {std::move(rotation), Quat::Euler(degrees), seconds, course};
}
