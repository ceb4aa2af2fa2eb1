#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/launcher/triggers/SkillLauncherTriggerBattleEventUnit.h"

// Fires within the telling of an event of the battle, and is through when that is.
class EventLauncher : public SkillLauncher {
public:
    SkillLauncherTriggerBattleEventUnit TriggerBattleEventUnit;
    FIELDS_OF(SkillLauncher, TriggerBattleEventUnit)

protected:
    // Whether the event has what the firing needs; without it the battle hears of no launch.
    virtual bool Accepts(const SkillContext&, const BattleEvent&) { return true; }
    virtual void Fire(const SkillContext&, const BattleEvent&) {}
    // In place of both, for a launch that outlasts the event.
    virtual void OnTrigger(const SkillContext& it, const BattleEvent& event);

    void StartLauncher(const SkillContext& it) override;
};
