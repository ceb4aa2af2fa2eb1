#pragma once

#include "game/battle/core/units/BattleTarget.h"
#include "game/battle/launcher/shapes/FiringLauncher.h"
#include "game/battle/launcher/triggers/Triggers.h"

// Fires whenever its cooldown is over, which begins anew when the firing has ended.
class TimedLauncher : public FiringLauncher {
public:
    SkillLauncherCooltimeUnit CoolTimeUnit;
    SkillLauncherTriggerTimeUnit TriggerTimeUnit;
    FIELDS_OF(FiringLauncher, CoolTimeUnit, TriggerTimeUnit)

    std::optional<float> Cooldown() const override { return CoolTimeUnit.CoolTime(); }
    bool IsCooledDown() const override { return CoolTimeUnit.IsValidTime(); }
    void CorrectCooltime(float seconds) override { CoolTimeUnit.CorrectCooltime(seconds); }

protected:
    // Asked before each firing, where a class chooses its target. Wait asks again in the next frame, Skip after a
    // whole cooldown; the battle hears of neither.
    enum class eAim { Fire, Wait, Skip };
    virtual eAim Aim(const SkillContext&) { return eAim::Fire; }
    // For Aim: fires when there is a target, which the firing finds in AimedAt.
    eAim AimAt(const BattleTarget& target, eAim without = eAim::Wait);
    const BattleTarget& AimedAt() const { return _aimedAt; }

    // For a string of shots, between two of them: a pause ends it, and a firing that was cut short costs no
    // cooldown.
    bool IsCutShort() { return _wasCutShort = IsStopLauncher(); }

    void StartLauncher(const SkillContext& it) override;
    void ReleaseFire(const SkillContext& it) override {
        if (!std::exchange(_wasCutShort, false)) CoolTimeUnit.Restart(it);
    }

    // For those that act only at times; the cooldown runs on meanwhile.
    void StartTimer();
    void StopTimer() { _timer.End(); }

private:
    void OnTrigger();

    ScopeSlot _timer;
    BattleTarget _aimedAt;
    bool _wasCutShort = false;
};
