#include "game/battle/core/bases/WeaponView.h"

#include "engine/base/Directions.h"
#include "game/battle/core/units/BattleUnitInfo.h"

bool WeaponView::Setup(BattleUnitInfo& owner) {
    SceneObject* hand = owner.View ? owner.View->GetExtraObject(EquipExtraObjectName) : nullptr;
    if (!hand) return false;
    Object().SetParent(hand);
    Object().SetLocalPosition({});
    Object().SetLocalRotation({});
    Object().SetLocalScale({1, 1, 1});
    Object().SetActive(true);
    return true;
}

void WeaponView::SetRotation(float angle) { Object().SetRotation(Quat::Euler({0, 0, angle})); }

float WeaponView::GetRotation() const { return AngleOf((Object().Rotation() * Vec3(1, 0)).XY()); }
