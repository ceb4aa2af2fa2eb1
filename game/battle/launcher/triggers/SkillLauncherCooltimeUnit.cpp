/*
 * Keeps a cooldown as a start and an end on the game clock, from which its progress is read.
 */
#include "game/battle/launcher/triggers/SkillLauncherCooltimeUnit.h"

#include "game/battle/core/CommonBattleController.h"

void SkillLauncherCooltimeUnit::SetTime(float seconds) {
    _setTime = FrameLoop::Current().Now(Clock::Game);
    _validTime = _setTime + seconds;
}

float SkillLauncherCooltimeUnit::GetPeriodTime(const SkillContext& it) const {
    const BattleHeroInfo* hero = it.Owner->AsHero();
    if (!hero) return PeriodTime;
    // Rates of -0.3 and -0.2 turn a period of 2 into 1; a sum below 0 counts as 0, which leaves no
    // wait.
    const float rate = 1 + hero->CorrectAllSkillPeriodTimeRate + hero->CorrectSkillPeriodTimeRate(it.Skill->Group);
    return PeriodTime * std::max(rate, 0.f);
}

float SkillLauncherCooltimeUnit::CoolTime() const {
    if (_setTime == 0) return 0;
    if (IsValidTime()) return 1;
    return float((FrameLoop::Current().Now(Clock::Game) - _setTime) / (_validTime - _setTime));
}
