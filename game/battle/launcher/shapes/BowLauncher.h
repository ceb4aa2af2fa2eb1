#pragma once

#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// One shot of a bow: at the first target, or else straight ahead. The bow is held there until its clip is over.
// An owner whose view has no DavuduWeaponController shoots nothing.
class BowLauncher : public TimedLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherWeaponAnmDavuduUnit WeaponAnmUnit;
    FIELDS_OF(TimedLauncher, MissileUnit, SelectTargetUnit, WeaponAnmUnit)

protected:
    // From the point "Fire" of the bow, once that has turned.
    virtual void Shoot(const SkillContext& it, Vec2 from, Vec2 way) = 0;

    Task<> FireAsync(SkillContext it, Scope& firing) override;
};

// A hero's fan of arrows, which start at their owner.
class ArrowLauncher : public BowLauncher {
public:
    int32_t FireCount = 1;
    SkillLauncherFireUnit_Angle FireUnit;
    FIELDS_OF(BowLauncher, FireCount, FireUnit)

protected:
    Volley ShootArrows(const SkillContext& it, Vec2 from, Vec2 way, MissileBase::Hook hook = {}) const;

    eAim Aim(const SkillContext& it) override { return it.Owner->AsHero() ? eAim::Fire : eAim::Wait; }
    void Shoot(const SkillContext& it, Vec2 from, Vec2 way) override { ShootArrows(it, from, way); }
};
