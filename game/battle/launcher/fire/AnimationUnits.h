#pragma once

#include "engine/base/Task.h"
#include "engine/base/fields/Fields.h"
#include "game/battle/core/SkillContext.h"

class WeaponView;

// Marks it as in use, if there is one.
Guard UseWeapon(WeaponView* weapon);

// Begins a clip of the unit's figure. True at this event of it; false when it ends without.
Task<bool> PlayUntilEventAsync(BattleUnitInfo& unit, std::string clip, std::string event, Scope& scope);

// Clips that a firing plays and waits for. Each ends exactly once, and at once where there is nothing to play.
// `hit` is told of the clip's event that is named like the clip itself.

// Of the owner's figure.
struct SkillLauncherAnmPlayUnit {
    std::string AnimationName = "Skill";
    FIELDS(AnimationName)

    Task<> PlayAsync(SkillContext it, std::function<void()> hit, Scope& firing) const {
        return PlayAsync(it, AnimationName, std::move(hit), firing);
    }
    static Task<> PlayAsync(SkillContext it, std::string clip, std::function<void()> hit, Scope& firing);
    // Waits only for the hit, or for the end of a clip that has none. The rest of the clip plays on.
    Task<> UntilHitAsync(SkillContext it, Scope& firing) const;
};

// On the weapon layer of a hero, whose main weapon is in use meanwhile.
struct SkillLauncherWeaponAnmUnit {
    std::string AnimationName;
    FIELDS(AnimationName)

    Task<> PlayAsync(SkillContext it, std::function<void()> hit, Scope& firing) const {
        return PlayAsync(it, AnimationName, std::move(hit), firing);
    }
    static Task<> PlayAsync(SkillContext it, std::string clip, std::function<void()> hit, Scope& firing);
    static Task<> PlayIgnoreWeaponStatusAsync(SkillContext it, std::string clip, std::function<void()> hit,
                                              Scope& firing);
    void PlayAnimationIgnoreWeaponStatus(const SkillContext& it) const;  // only for the look: nobody waits
};

// The same with a bow, which points at the angle meanwhile. `ready` is told before the clip begins.
struct SkillLauncherWeaponAnmDavuduUnit : SkillLauncherWeaponAnmUnit {
    Task<> PlayAsync(SkillContext it, float angle, std::function<void()> ready, std::function<void()> hit,
                     Scope& firing) const;
};

// Of the frost dragon, which stands still and is in use meanwhile. Here every event of the clip is a hit.
struct SkillLauncherZozovuDragonAnmUnit {
    std::string ZozovuDragonAddress;
    std::string AnimationName = "Skill";
    FIELDS(ZozovuDragonAddress, AnimationName)

    Task<> PlayAsync(SkillContext it, std::function<void()> hit, Scope& firing) const;
};

// Turns the main weapon back to rest: to lie as what holds it does, on the side that its owner faces.
Task<> SetWeaponAngle2ZeroAsync(SkillContext it, float from, float seconds, Scope& firing);
