/*
 * Poses weapons that a unit carries and plays their actions. The sided ones run Carry late in
 * every frame to follow their owner, and leave off wherever IsUse says that a skill is aiming;
 * SetRotation is the way a skill does so. The spear and the last weapon answer PlayAction with a
 * task that ends with the motion, and pass over numbers they do not know.
 */
#include "game/battle/view/weapons/HeldWeaponViews.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/units/BattleUnitInfo.h"

bool SidedWeaponView::Setup(BattleUnitInfo& owner) {
    if (!WeaponView::Setup(owner)) return false;
    SideAnchor->SetLocalRotation({});
    // Late in the frame, so that the pose follows what the updates before it did to the owner.
    EachFrame(Phase::LateUpdate, [this, &owner] { Carry(owner); }, Life());
    return true;
}

void SidedWeaponView::SetRotation(float angle) {
    // The remainder brings the angle between -180 and 180: 200 becomes -160 and counts as left.
    // Mirrored, the weapon points along its negative X, so it is turned to 380, that is 20, and
    // points to 200 again.
    const bool isLeft = std::abs(std::remainder(angle, 360.f)) > 90;
    SideAnchor->SetMirrored(isLeft);
    SideAnchor->SetRotation(Quat::Euler({0, 0, isLeft ? angle + 180 : angle}));
}

float HeavyLauncherView::GetRotation() const {
    // The mirror is not part of the rotation, so the direction is measured between two points in
    // the world.
    return AngleOf((SideAnchor->ToWorld({1, 0}) - SideAnchor->Position()).XY());
}

void HeavyLauncherView::Carry(const BattleUnitInfo& owner) {
    Object().SetLocalPosition({});
    if (!IsUse) SideAnchor->SetMirrored(owner.IsLeftDirection);
}

bool HalphasWeaponView::Setup(BattleUnitInfo& owner) {
    if (!SidedWeaponView::Setup(owner)) return false;
    _followed = owner.View->GetExtraObject(FollowExtraObjectName);
    return true;
}

void HalphasWeaponView::Carry(const BattleUnitInfo& owner) {
    if (IsUse || !_followed) return;
    Object().SetPosition(_followed->Position());
    const float angle = _followed->LocalEuler().Z;
    // The parent is turned, not the weapon itself, whose rotation stays free; to the left the
    // angle changes its sign with the mirror.
    Object().Parent()->SetLocalEuler({0, 0, owner.IsLeftDirection ? -angle : angle});
    SideAnchor->SetMirrored(owner.IsLeftDirection);
}

void SpearView::WhenCreated() {
    WeaponView::WhenCreated();
    _restPosition = Anchor->LocalPosition();
    _restRotation = Anchor->LocalRotation();
}

Task<> SpearView::PlayAction(int index, Scope& scope) {
    if (index == 2) Anchor->SetActive(false);
    if (index != 1) co_return;
    // An earlier thrust must not go on moving the blade, or hide it, after it is put back to rest.
    _thrust->Stop();
    Anchor->SetLocalPosition(_restPosition);
    Anchor->SetLocalRotation(_restRotation);
    Anchor->SetActive(true);
    const Tween thrust = Sequence()
                             .Append(Turn(LocalRotationOf(*Anchor), {0, 0, 45}, 0.1f))
                             .Interval(0.1f)
                             .Append(TweenTo(Part(LocalPositionOf(*Anchor), &Vec3::Y), 15, 0.3f))
                             .Call([blade = Anchor] { blade->SetActive(false); })
                             .Play(Clock::Game, scope);
    _thrust = thrust;
    co_await thrust;
}

Task<> BalisadaReplicaView::PlayAction(int index, Scope& scope) {
    const Ref<Animator> animator = MainAnimator;
    if (index != 1 || !animator) co_return;
    // A stopped clip gets no "Idle" after it. The animator is asked for again because it may have
    // gone during the wait, and the local reference spares any use of this weapon by then.
    if (co_await animator->PlayAsync("Action1", scope) != eClipEnd::Stopped && animator) animator->Play("Idle");
}
