#include "game/battle/view/weapons/ZozovuDragonWeaponView.h"

#include "engine/base/math/Numbers.h"
#include "game/battle/core/units/BattleUnitInfo.h"

bool ZozovuDragonWeaponView::Setup(BattleUnitInfo& owner) {
    if (!owner.View) return false;
    _followObject = owner.View->GetExtraObject(EquipExtraObjectName);
    if (!_followObject) _followObject = owner.View->Object();
    Object().SetLocalRotation({});
    Object().SetLocalScale({1, 1, 1});
    Object().SetPosition(_followObject->Position());
    Object().SetActive(true);
    EachFrame(Phase::LateUpdate, [this] { Follow(); }, Life());
    return true;
}

// In every frame it sets out anew on a way of FollowDuration.
void ZozovuDragonWeaponView::Follow() {
    if (!_followObject || _stopFollowReasons.Any()) return;
    const Vec3 from = Object().Position(), to = _followObject->Position();
    // Once it has all but arrived, the bobbing of its point must not turn it. It is mirrored: turned about,
    // its parts would change places in depth.
    if (std::abs(to.X - from.X) > 0.05f) Object().SetMirrored(to.X < from.X);
    const float share = Ratio(float(FrameLoop::Current().Delta(Clock::Game)), FollowDuration, 1);
    Object().SetPosition(Lerp(from, to, float(Eased(FollowEase, std::min(share, 1.f)))));
}
