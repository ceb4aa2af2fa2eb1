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
};
