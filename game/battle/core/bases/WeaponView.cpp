/*
 * Hangs a weapon on its unit's figure, counts who is using it, and sets or reads its angle in the
 * world.
 */
#include "game/battle/core/bases/WeaponView.h"

#include "engine/base/math/Directions.h"
#include "game/battle/core/units/BattleUnitInfo.h"

void WeaponView::WhenCreated() {
    if (!RendererSortingGroup) RendererSortingGroup = Get<SortingGroup>();
    if (!MainAnimator) MainAnimator = Object().GetBelow<Animator>();
}

bool WeaponView::Setup(BattleUnitInfo& owner) {
    SceneObject* hand = owner.View ? owner.View->GetExtraObject(EquipExtraObjectName) : nullptr;
    if (!hand) return false;
    const float depth = hand->Position().Z;  // above 0 it is behind the body
    // A depth of -0.2 gives order 1, 0.2 gives -1, and 0 gives 0.
    if (RendererSortingGroup) RendererSortingGroup->SortingOrder = (depth < 0) - (depth > 0);
    // The parent comes first, so that the local values below are reset relative to the hand.
    Object().SetParent(hand);
    Object().SetLocalPosition({});
    Object().SetLocalRotation({});
    Object().SetLocalScale({1, 1, 1});
    Object().SetActive(true);
    return true;
}

Guard WeaponView::Use() {
    _users++;
    IsUse = true;
    return Guard([weapon = Ref(*this)] {
        // With two users, the first guard to go leaves IsUse true.
        if (weapon && --weapon->_users == 0) weapon->IsUse = false;
    });
}

void WeaponView::SetRotation(float angle) { Object().SetRotation(Quat::Euler({0, 0, angle})); }

float WeaponView::GetRotation() const { return AngleOf((Object().Rotation() * Vec3(1, 0)).XY()); }
