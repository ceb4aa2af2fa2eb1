#pragma once

#include "game/battle/launcher/fire/AnimationUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/FiringLauncher.h"

// An attack of a monster or a boss. Its AI decides when, so it is always ready: a new use ends one that still
// runs.
class MonsterLauncher : public ManualLauncher {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherAnmPlayUnit AnmPlayUnit;
    FIELDS_OF(ManualLauncher, MissileUnit, AnmPlayUnit)

    bool IsManualUsable() const override { return true; }

protected:
    // Plays the clip, and strikes at each of its hits, or at its end if it has none. That outlasts the firing, but
    // not the next use.
    void PlayStrikes(const SkillContext& it, std::function<void()> strike);
    Task<> UntilStruckAsync(Scope& firing);

private:
    Task<> PlayStrikesAsync(SkillContext it, std::function<void()> strike, Scope& clip);

    ScopeSlot _clip;
    bool _hasStruck = false;
};
