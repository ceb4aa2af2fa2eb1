/*
 * Poses the point that a weapon hangs on, from what its unit does. The bow's control aims again
 * every 0.1 s in a scope of its own, which PlayWeaponAnimation ends and SetRotate renews. The
 * other control sets a fixed angle in each frame while the weapon is not in use.
 */
#include "game/battle/view/weapons/WeaponControls.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/WeaponView.h"
#include "game/battle/core/units/BattleUnitInfo.h"

void DavuduWeaponController::Setup(BattleUnitInfo& unit) {
    _info = &unit;
    SetRotate();
}

void DavuduWeaponController::SetRotate() {
    // Renewing the scope ends the former timer, so calling this twice does not leave two of them
    // aiming.
    if (_info) Every(0.1, Clock::Game, [this](int) { Aim(); }, _aiming.Renew(Life()), FirstTick::AtOnce);
}

void DavuduWeaponController::Aim() {
    _turn = Turn(LocalRotationOf(*TrAnchorWeapon), {0, 0, AngleOf(_info->Direction)}, RotateDuration)
                .Ease(eEase::Linear)
                .Play(Clock::Game, _aiming.Current());
}

void DavuduWeaponController::PlayWeaponAnimation(float angle) {
    // Ends the timer and the running turn, which lives in the same scope; otherwise it would pull
    // the bow off this angle.
    _aiming.End();
    TrAnchorWeapon->SetLocalEuler({0, 0, angle});
}

void RezuzedorWeaponControlView::Setup(BattleUnitInfo& unit) {
    const auto pose = [this, &unit] {
        const WeaponView* weapon = unit.GetWeapon();
        if (weapon && !weapon->IsUse)
            WeaponAngleAnchor->SetLocalEuler({Angle.X, Angle.Y, unit.IsLeftDirection ? -Angle.Z : Angle.Z});
    };
    EachFrame(Phase::Update, pose, Life());
}
