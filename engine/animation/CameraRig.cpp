/*
 * Draws a smoothed place towards the anchor late in each frame and sets the camera there, with the
 * shake added on top. The shake never enters _place, so it leaves no drift behind. MoveTo and
 * ChangeSize only start tweens on the anchor and the camera's size; the smoothing still applies to
 * a moved anchor.
 */
#include "engine/animation/CameraRig.h"

#include <cmath>

#include "engine/animation/ObjectTweens.h"
#include "engine/world/Camera.h"

Tween CameraRig::MoveTo(Vec2 place, float seconds, Clock clock, Scope& scope) {
    // Must be let go, or LateUpdate would overwrite the tweened anchor in each frame.
    Follows = {};
    Tween move = TweenTo(FieldOf(*this, &CameraRig::Anchor), {place, Anchor.Z}, seconds);
    _move = move;
    return move.Play(clock, scope);
}

Tween CameraRig::ChangeSize(float size, float seconds, Clock clock, Scope& scope) {
    Camera& camera = *Get<Camera>();
    // A size that is already reached takes no time, so nobody waits for nothing.
    Tween resize = TweenTo(FieldOf(camera, &Camera::Size), size, camera.Size == size ? 0 : seconds);
    _resize = resize;
    return resize.Play(clock, scope);
}

void CameraRig::Shake(float seconds, float amplitude, float frequency) {
    _seconds = seconds;
    _amplitude = amplitude;
    _frequency = frequency;
    _elapsed = 0;
}

Guard CameraRig::UseRealTime() {
    // A count, so that several holders may overlap. The guard may outlive the rig and therefore
    // checks its reference.
    _realTime++;
    return Guard([rig = Ref<CameraRig>(this)] {
        if (rig) rig->_realTime--;
    });
}

void CameraRig::LateUpdate() {
    const FrameLoop& loop = FrameLoop::Current();
    if (Follows) Anchor = Follows->Position();

    const auto seconds = float(loop.Delta(_realTime > 0 ? Clock::Real : Clock::Game));
    // Does not depend on the frame rate: with a damping of 1 and frames of 0.02 s each covers
    // about 8.8 % of the rest, and after 50 of them 1 % is left.
    const auto share = [&](float damping) { return damping <= 0 ? 1 : 1 - std::pow(0.01f, seconds / damping); };
    _place.X = Lerp(_place.X, Anchor.X, share(Damping.X));
    _place.Y = Lerp(_place.Y, Anchor.Y, share(Damping.Y));
    Object().SetPosition(_place + Vec3(Swing(float(loop.Delta(Clock::Real)))));
}

Vec2 CameraRig::Swing(float seconds) {
    constexpr float unit = 0.03f;  // of the world, for an amplitude of 1
    _elapsed += seconds;
    // Goes on from one shake to the next, unlike _elapsed, which Shake sets back.
    _turns += seconds * _frequency * 2 * Pi;
    if (_amplitude == 0 || (_seconds > 0 && _elapsed >= _seconds)) return {};
    const float strength = _amplitude * (_seconds > 0 ? 1 - _elapsed / _seconds : 1) * unit;
    // Waves that never meet in the same way.
    return Vec2{std::sin(_turns * 1.7f) + std::sin(_turns * 2.9f + 1) / 2,
                std::sin(_turns * 2.1f + 2) + std::sin(_turns * 3.3f) / 2} *
           strength;
}
