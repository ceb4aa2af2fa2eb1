#include "engine/ui/Scroller.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double SlowDown = 0.135;    // of the speed is left after a second
constexpr double Slowest = 0.02;      // of the room a second
constexpr float SwingBack = 0.25f;    // seconds
constexpr double SpeedMemory = 0.05;  // seconds
constexpr double Notch = 120;         // units of the screen
constexpr float NotchSeconds = 0.15f;
}  // namespace

double Scroller::Clamped(double position) const { return Endless ? position : std::clamp(position, 0.0, High); }

double Scroller::RestNear(double position) const {
    return Clamped(Snap > 0 ? std::round(position / Snap) * Snap : position);
}

// The further it is pulled beyond an end, the harder it goes; it never gets further than the room.
double Scroller::Resistance(double beyond) const {
    const double share = std::abs(beyond) / Room;
    return std::copysign((1 - 1 / (share * 0.55 + 1)) * Room, beyond);
}

void Scroller::Grab() {
    _held = true;
    _glides = false;
    _speed = 0;
    _pulled = Position;
}

void Scroller::Push(double by) {
    if (!_held) return;
    _pulled += by;
    const double end = Clamped(_pulled);
    Position = _pulled == end ? end : Elastic ? end + Resistance(_pulled - end) : end;
}

void Scroller::Release() {
    if (!_held) return;
    _held = false;
    if (Position != Clamped(Position)) return Glide(Clamped(Position), SwingBack, eEase::OutCubic);
    if (Snap <= 0) return;
    Glide(RestNear(Position + _speed * 0.2), 0.3f, eEase::OutCubic);  // where it would about come to
}

void Scroller::Turn(double notches, double units) {
    const double step = Snap > 0 ? Snap : Notch / units;
    Glide(RestNear(Goal() + notches * step), NotchSeconds, eEase::OutCubic);
}

void Scroller::Jump(double position) {
    _held = _glides = false;
    _speed = 0;
    Position = position;
}

void Scroller::Glide(double position, float seconds, eEase ease) {
    if (seconds <= 0) return Jump(position);
    _held = false;
    _glides = true;
    _speed = 0;
    _from = Position;
    _to = position;
    _time = 0;
    _length = seconds;
    _ease = ease;
}

bool Scroller::Step(double seconds) {
    if (_glides) {
        _time += seconds;
        _glides = _time < _length;
        Position = _glides ? _from + (_to - _from) * Eased(_ease, _time / _length) : _to;
    } else if (_held) {
        // Fingers tremble: what counts is the speed of the last few moves.
        if (seconds > 0) _speed += ((Position - _told) / seconds - _speed) * std::min(1.0, seconds / SpeedMemory);
    } else if (_speed != 0) {
        Position += _speed * seconds;
        _speed *= std::pow(SlowDown, seconds);
        const double end = Clamped(Position);
        if (end != Position) {
            // Runs a little beyond the end and comes back.
            if (!Elastic) {
                Position = end;
                _speed = 0;
            } else {
                _speed *= std::pow(1e-7, seconds);
                if (std::abs(_speed) < Room) Glide(end, SwingBack, eEase::OutCubic);
            }
        }
        if (std::abs(_speed) < Slowest * Room) _speed = 0;
    } else if (Position != Clamped(Position)) {
        Glide(Clamped(Position), SwingBack, eEase::OutCubic);  // the ends have moved
    }
    const bool moved = Position != _told;
    _told = Position;
    return moved;
}

Borders Scroller::Hidden(bool horizontal, double units) const {
    Borders hidden;
    if (High <= 0) return hidden;
    (horizontal ? hidden.Left : hidden.Top) = float(Position * units);
    (horizontal ? hidden.Right : hidden.Bottom) = float((High - Position) * units);
    return hidden;
}
