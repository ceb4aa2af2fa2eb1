#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/EventLauncher.h"

// At its event, one missile on each of those selected; without missiles they get the effects at once. The shape is
// EventLauncher, or one that makes offers too.
template <std::derived_from<EventLauncher> Shape>
class SelectingLauncher : public Shape {
public:
    SkillLauncherMissileUnit MissileUnit;
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(Shape, MissileUnit, SelectTargetUnit, FireUnit)

private:
    void Fire(const SkillContext& it, const BattleEvent&) final {
        FireUnit.ManualFire(it, MissileUnit, SelectTargetUnit.GetTargets(it));
    }
};

// The same as a hero comes in, whose effects end with the launcher.
template <std::derived_from<EventLauncher> Shape>
class SelectingEntranceLauncher : public SelectingLauncher<Shape> {
    void Setup(const SkillContext&) final { this->RemoveUpkeepEffectsAtEnd(); }
    bool Accepts(const SkillContext& it, const BattleEvent&) final { return it.Owner->AsHero(); }
};
