#pragma once

#include "game/battle/launcher/shapes/DirectLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"

// Renews its effects when the health of a unit changes and is low, once a period. The class says whose.
class LowHealthLauncher : public WithCooldown<DirectLauncher> {
public:
    float HpRate = 0;  // at this share or less
    FIELDS_OF(WithCooldown, HpRate)

protected:
    void Watch(BattleUnitInfo& unit, Scope& watch);  // its present health counts as a change

    void Setup(const SkillContext& it) override;
};
