#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/launcher/triggers/SkillLauncherCooltimeUnit.h"

// Gives a cooldown to a shape that no timer fires. The first wait begins with the launcher; the class asks whether
// it is over, and restarts it.
template <std::derived_from<SkillLauncher> Shape>
class WithCooldown : public Shape {
public:
    SkillLauncherCooltimeUnit CoolTimeUnit;
    FIELDS_OF(Shape, CoolTimeUnit)

    bool IsCooledDown() const override { return CoolTimeUnit.IsValidTime(); }
    void CorrectCooltime(float seconds) override { CoolTimeUnit.CorrectCooltime(seconds); }

protected:
    void StartLauncher(const SkillContext& it) override {
        CoolTimeUnit.StartUnit();
        Shape::StartLauncher(it);
    }
};
