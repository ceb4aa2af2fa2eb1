#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"

// A skill without missiles: its effects go straight onto those selected. Who derives from it says when.
class DirectLauncher : public SkillLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(SkillLauncher, SelectTargetUnit, FireUnit)

    void Fire();
    void Renew();        // the same, in place of what those selected have of its skill
    void ReleaseFire();  // takes the lasting effects of its skill off its owner, and off nobody else

protected:
    void RenewWhenSomebodyJoins();  // while its owner leads
};
