#pragma once

#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/SkillLauncherMissileUnit.h"

// Ways to fire the main weapon, which is aimed for them and in use until it has turned back to rest. Their
// missiles start at its point "Fire" and are always turned in their direction.

// What they need of their launcher.
struct WeaponModeParts {
    const SkillLauncherWeaponAnmUnit& WeaponAnmUnit;
    const SkillLauncherMissileUnit& MissileUnit;
    const SkillLauncherSelectTargetUnit& SelectTargetUnit;
};

// A spray of four missiles a second, all in the direction of the first: to the target, else where the owner faces.
// Their target is the muzzle itself.
struct SkillLauncherFireUnit_ModeIgniter {
    float FireDuration = 1;
    float FireReloadTime = 0.2f;  // of the turn back
    std::string SFX;
    FIELDS(FireDuration, FireReloadTime, SFX)

    Task<> FireAsync(SkillContext it, WeaponModeParts parts, Scope& firing) const;
};

// A burst, each shot at whoever is the first target by then.
struct SkillLauncherFireUnit_ModeStriker {
    float FireDelay = 0.1f;  // between two shots
    float FireReloadTime = 0.2f;
    std::string SFX;  // with the second shot
    FIELDS(FireDelay, FireReloadTime, SFX)

    Task<> FireAsync(SkillContext it, WeaponModeParts parts, int32_t fireCount, Scope& firing) const;
};
