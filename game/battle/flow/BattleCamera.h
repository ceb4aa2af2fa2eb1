#pragma once

#include "engine/animation/CameraRig.h"
#include "engine/base/Reasons.h"

class BattleController;
class BattleUnitInfo;
class Camera;

// The scene's camera, for as long as a battle has it. It follows the main hero unless a show takes it elsewhere.
class BattleCamera {
public:
    explicit BattleCamera(BattleController& battle) : _battle(battle) {}
    void Begin();

    SceneObject& Object() const { return _rig->Object(); }
    Rect Seen() const;  // without the shake

    void AttachVCam(const BattleUnitInfo& unit);
    void AttachVCam(SceneObject& target) { _rig->Follows = target; }
    void DetachVCam() { _rig->Follows = {}; }
    void SetVCamBodyDamping(Vec2 seconds) { _rig->Damping = seconds; }
    void Shake(float seconds, float amplitude, float frequency);

    // Both can be awaited, and act at once without seconds. The next of its kind stops the last.
    Tween MoveVCam(Vec2 place, float seconds, Clock clock);  // and follows nobody any more
    Tween ChangeOrthoSize(float size, float seconds, Clock clock);
    // The size of a wave. While the camera is lent, it is the one that comes back.
    void RestAt(float size);

    // It runs on real time. Afterwards its size comes back, and it follows the main hero again.
    Guard Lend() { return _borrowers.Hold("Show"); }
    // The same, with a cut to a close look at a place.
    Guard CloseUp(Vec2 place, float size = 5);
    void ComeBack(float seconds);  // to the main hero and its size, while it is still lent

private:
    void TakeBack();

    BattleController& _battle;
    Ref<Camera> _camera;
    Ref<CameraRig> _rig;
    float _restingSize = 0;
    Reasons _borrowers;
    Guard _realTime;
};
