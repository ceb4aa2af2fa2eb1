#pragma once

#include "engine/base/Frame.h"
#include "engine/base/fields/Fields.h"
#include "game/battle/core/SkillContext.h"

// The time between two firings. It runs on game time, also while its launcher is paused.
class SkillLauncherCooltimeUnit {
public:
    float DueTime = 0;     // seconds before the first firing
    float PeriodTime = 0;  // after each
    FIELDS(DueTime, PeriodTime)

    void StartUnit() { SetTime(DueTime); }
    void Restart(const SkillContext& it) { SetTime(GetPeriodTime(it)); }
    void SetTime(float seconds);
    void CorrectCooltime(float seconds) { _validTime += seconds; }

    float GetPeriodTime(const SkillContext& it) const;  // with the rates of a hero
    bool IsValidTime() const { return HasCome(_validTime, Clock::Game); }
    float CoolTime() const;  // from 0, just set or never started, to 1, over
    float TimeLeft() const {
        return float(_validTime - FrameLoop::Current().Now(Clock::Game));
    }  // below 0: overdue

private:
    double _setTime = 0, _validTime = 0;
};
