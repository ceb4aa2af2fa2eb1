/*
 * Passes the trigger's events through Accepts and, if accepted, fires within a launch.
 */
#include "game/battle/launcher/shapes/EventLauncher.h"

void EventLauncher::StartLauncher(const SkillContext& it) {
    const auto onTrigger = [this](const BattleEvent& event) { OnTrigger(Context, event); };
    TriggerBattleEventUnit.Start(it, onTrigger, Life());
}

void EventLauncher::OnTrigger(const SkillContext& it, const BattleEvent& event) {
    if (!Accepts(it, event)) return;
    const Guard launch = BeginLaunch();
    // Beginning the launch tells the battle, and a listener may have ended this launcher.
    if (!Life().Ended()) Fire(it, event);
}
