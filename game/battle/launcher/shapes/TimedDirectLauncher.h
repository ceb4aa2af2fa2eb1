#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/battle/launcher/fire/FireUnits.h"
#include "game/battle/launcher/shapes/TimedLauncher.h"

// Once a period its effects go straight onto those selected. It shows no cooldown.
class TimedDirectLauncher : public TimedLauncher {
public:
    SkillLauncherSelectTargetUnit SelectTargetUnit;
    SkillLauncherFireUnit_Actor FireUnit;
    FIELDS_OF(TimedLauncher, SelectTargetUnit, FireUnit)

    std::optional<float> Cooldown() const override { return {}; }

protected:
    Task<> FireAsync(SkillContext it, Scope&) override {
        co_return FireUnit.ManualFire(it, SelectTargetUnit.GetTargets(it));
    }
};

// The same only while its hero leads, or only while that follows. The periods count from the change, and with the
// opposite one the hero loses the skill's effects.
template <bool OnField>
class FieldTimedLauncher : public TimedDirectLauncher {
    void Setup(const SkillContext&) override { RemoveUpkeepEffectsAtEnd(); }

    void StartLauncher(const SkillContext& it) override {
        if (!it.Owner->AsHero()) TimedLauncher::StartLauncher(it);
        FollowOnOffField(it, [this](bool isOnField) { isOnField == OnField ? Begin() : Stop(); }, Life());
    }

    void Begin() {
        CoolTimeUnit.Restart(Context);
        StartTimer();
    }

    void Stop() {
        StopTimer();
        Context.Owner->RemoveUpkeepEffectsOfGroup(Context.Skill->Group);
    }
};
