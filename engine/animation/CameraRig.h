#pragma once

#include "engine/animation/Tween.h"
#include "engine/scene/Beside.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/Camera.h"

// Moves the camera beside it: after the anchor, softly, and with a shake. Comes after all that moves in a frame.
class CameraRig : public Component, public Beside<Camera> {
public:
    Vec2 Damping;  // seconds until 99 % of the way are done, for each axis; 0: at once
    FIELDS(Damping)

    Vec3 Anchor;               // what it looks at
    Ref<SceneObject> Follows;  // the anchor sits on it in every frame; when it is gone, the anchor stays

    Vec3 Place() const { return _place; }  // of the camera, without the shake

    // Both can be awaited. Without seconds they act at once; each stops the last of its kind, whose waiter hears
    // so.
    Tween MoveTo(Vec2 place, float seconds, Clock clock, Scope& scope);  // and follows nobody any more
    Tween ChangeSize(float size, float seconds, Clock clock, Scope& scope);

    // Strength and swings a second, roughly. It fades out over the seconds, on real time; 0 seconds last until the
    // next shake.
    void Shake(float seconds, float amplitude, float frequency);

    // As long as it is held, the rig goes on while game time stands still.
    Guard UseRealTime();

protected:
    void WhenCreated() override { Anchor = _place = Object().Position(); }
    void LateUpdate() override;

private:
    Vec2 Swing(float seconds);

    Vec3 _place;
    TweenSlot _move, _resize;
    int _realTime = 0;
    float _amplitude = 0, _frequency = 0, _seconds = 0;
    float _elapsed = 0, _turns = 0;
};
