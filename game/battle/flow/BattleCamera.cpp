/*
 * Moves, sizes and shakes the camera rig for a battle and lends it to shows. Begin has to find the
 * rig first. While anybody borrows it, the rig runs on real time and new sizes are not remembered;
 * when the last guard goes, TakeBack restores damping, target and size.
 */
#include "game/battle/flow/BattleCamera.h"

#include "engine/world/Camera.h"
#include "game/battle/flow/BattleController.h"

void BattleCamera::Begin() {
    _camera = Camera::Find(eCameraLayers::World);
    _rig = _camera ? _camera->Get<CameraRig>() : nullptr;
    if (!_rig) throw std::runtime_error("the battle's scene has no camera");
    _restingSize = _camera->Size;

    // A count of zero with no real-time guard held means that nothing was lent, so nothing is
    // taken back.
    const auto lend = [this](int borrowers) {
        if (borrowers > 0)
            _realTime = _rig->UseRealTime();
        else if (_realTime)
            TakeBack();
    };
    _borrowers.Count().Subscribe(lend, _battle.Life);
}

Rect BattleCamera::Seen() const {
    if (!_rig) return {};
    return Rect::Around(_rig->Place().XY(), _camera->Seen().HalfSize * 2);
}

void BattleCamera::AttachVCam(const BattleUnitInfo& unit) {
    if (unit.View) AttachVCam(unit.View->Object());
}

void BattleCamera::Shake(float seconds, float amplitude, float frequency) {
    if (!_battle.IsCloseBattle()) _rig->Shake(seconds, amplitude, frequency);
}

Tween BattleCamera::MoveVCam(Vec2 place, float seconds, Clock clock) {
    return _rig->MoveTo(place, seconds, clock, _battle.Life);
}

Tween BattleCamera::ChangeOrthoSize(float size, float seconds, Clock clock) {
    // A show's own size must not replace the one that TakeBack returns to.
    if (!_borrowers.Any()) _restingSize = size;
    return _rig ? _rig->ChangeSize(size, seconds, clock, _battle.Life) : Tween();
}

void BattleCamera::RestAt(float size) {
    _restingSize = size;
    if (!_borrowers.Any()) ChangeOrthoSize(size, 0.6f, Clock::Game);
}

Guard BattleCamera::CloseUp(Vec2 place, float size) {
    // Borrowed before the size changes, or the close look would be remembered as the resting size.
    Guard lent = Lend();
    SetVCamBodyDamping({0, 0});
    MoveVCam(place, 0, Clock::Real);
    ChangeOrthoSize(size, 0, Clock::Real);
    return lent;
}

void BattleCamera::ComeBack(float seconds) {
    if (const BattleHeroInfo* hero = _battle.HeroInfo) MoveVCam(hero->Position(), seconds, Clock::Real);
    ChangeOrthoSize(_restingSize, seconds, Clock::Real);
}

void BattleCamera::TakeBack() {
    _realTime.Drop();
    SetVCamBodyDamping({1, 1});
    if (const BattleHeroInfo* hero = _battle.HeroInfo) AttachVCam(*hero);
    ChangeOrthoSize(_restingSize, 0.3f, Clock::Real);
}
