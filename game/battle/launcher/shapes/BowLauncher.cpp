/*
 * Settles the direction of a shot, plays the bow's clip turned that way, and shoots when the clip
 * calls back. ArrowLauncher's Shoot leads to ShootArrows, which fires a fan through FireUnit.
 */
#include "game/battle/launcher/shapes/BowLauncher.h"

#include <stdexcept>

#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"

Task<> BowLauncher::FireAsync(SkillContext it, Scope& firing) {
    const Vec2 way = SelectTargetUnit.GetFirstTargetDir(it, *it.Owner);
    // The captured references stay valid because the coroutine waits for the clip. The muzzle
    // position is read at the callback, when the bow has turned.
    const auto shoot = [&] { Shoot(it, it.Owner->GetWeaponExtraPosition("Fire"), way); };
    co_await WeaponAnmUnit.PlayAsync(it, AngleOf(way), shoot, {}, firing);
}

Volley ArrowLauncher::ShootArrows(const SkillContext& it, Vec2 from, Vec2 way, MissileBase::Hook hook) const {
    if (MissileUnit.MissileStartPositionType != eMissileStartPositionType::Owner)
        // "It can't start at its target."
        throw std::runtime_error("ArrowOfDestroydemonLauncher 미사일 시작위치타입 Target 지원하지 않음");
    return FireUnit.ManualFire(it, MissileUnit,
                               {.From = from, .Direction = way, .Count = FireCount, .Hook = std::move(hook)});
}
