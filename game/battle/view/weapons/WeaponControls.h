#pragma once

#include "engine/animation/Tween.h"
#include "game/battle/core/bases/BattleUnitView.h"

// Keeps a bow aimed where its hero goes.
class DavuduWeaponController final : public ExtraControlView {
public:
    Ref<SceneObject> TrAnchorWeapon;
    float RotateDuration = 0.3f;
    FIELDS(TrAnchorWeapon, RotateDuration)

    void Setup(BattleUnitInfo& unit) override;
    void SetRotate();                       // aims by itself from now on
    void PlayWeaponAnimation(float angle);  // stays at this angle until SetRotate

private:
    void Aim();

    BattleUnitInfo* _info = nullptr;
    ScopeSlot _aiming;
    TweenSlot _turn;
};

// Holds the main weapon in one posture while no skill uses it.
class RezuzedorWeaponControlView final : public ExtraControlView {
public:
    Ref<SceneObject> WeaponAngleAnchor;
    Vec3 Angle;  // facing right
    FIELDS(WeaponAngleAnchor, Angle)

    void Setup(BattleUnitInfo& unit) override;
};
