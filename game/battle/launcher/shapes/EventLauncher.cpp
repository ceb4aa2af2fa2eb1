#include "game/battle/launcher/shapes/EventLauncher.h"

void EventLauncher::StartLauncher(const SkillContext& it) {
    const auto onTrigger = [this](const BattleEvent& event) {
        if (!Accepts(Context, event)) return;
        const Guard launch = BeginLaunch();
        if (!Life().Ended()) Fire(Context, event);
    };
    TriggerBattleEventUnit.Start(it, onTrigger, Life());
}
