/*
 * Runs the cycle of a launcher fired by time: the timer calls OnTrigger, which asks Aim, then
 * launches, waits or begins the cooldown anew.
 */
#include "game/battle/launcher/shapes/TimedLauncher.h"

void TimedLauncher::StartLauncher(const SkillContext&) {
    CoolTimeUnit.StartUnit();
    StartTimer();
}

void TimedLauncher::StartTimer() {
    TriggerTimeUnit.Start(Context, CoolTimeUnit, [this] { OnTrigger(); }, _timer.Renew(Life()));
}

TimedLauncher::eAim TimedLauncher::AimAt(const BattleTarget& target, eAim without) {
    _aimedAt = target;
    return target ? eAim::Fire : without;
}

void TimedLauncher::OnTrigger() {
    const eAim aim = Aim(Context);
    if (aim == eAim::Fire) Launch();
    // After Fire this is left to ReleaseFire, so that the cooldown counts from the firing's end.
    if (aim == eAim::Skip) CoolTimeUnit.Restart(Context);
}
