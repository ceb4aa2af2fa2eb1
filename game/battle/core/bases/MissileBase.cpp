#include "game/battle/core/bases/MissileBase.h"

#include "engine/base/Directions.h"
#include "game/battle/core/CommonBattleController.h"

void MissileBase::Setup(const SkillContext& it, const BattleTarget& target) {
    Context = it;
    Target = target;
    Life().EndWith(it.Battle->Life);
}

void MissileBase::SetupStartInfo(Vec2 position) {
    Object().SetPosition(position);
    Object().SetActive(true);
    WhenPlaced();
}

void MissileBase::SetupStartInfo2Side(Vec2 position, bool isLeftDirection) {
    Object().SetLocalEuler({0, isLeftDirection ? 180.f : 0.f, 0});
    SetupStartInfo(position);
}

void MissileBase::SetupStartInfoDirection(Vec2 position, Vec2 direction) {
    if (!MissileSpriteNotRotate) Object().SetLocalEuler({0, 0, AngleOf(direction)});
    SetupStartInfo(position);
}

void MissileBase::SetupStartInfo2SideDirection(Vec2 position, Vec2 direction) {
    const float angle = AngleOf(direction);
    const bool isLeft = angle > 90 && angle < 270;
    Object().SetLocalEuler(isLeft ? Vec3(0, 180, 180 - angle) : Vec3(0, 0, angle));
    SetupStartInfo(position);
}
