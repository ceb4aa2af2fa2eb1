#pragma once

#include "game/battle/launcher/shapes/EventLauncher.h"
#include "game/battle/launcher/shapes/WithCooldown.h"

// Lets a hero who follows offer to take the lead at once, for a few seconds. Its trigger names that change of the
// main hero, so it fires as the hero comes in. The cooldown spaces the offers, taken or not; this one tries at the
// end of every frame.
class QteLauncher : public WithCooldown<EventLauncher> {
protected:
    virtual bool IsValidQTE(const SkillContext&) { return true; }  // what a hero asks beyond the common rules
    virtual void Watch(const SkillContext& it);

    bool IsReadyToOffer(const SkillContext& it) const;  // a follower whose cooldown is over
    void Offer(const SkillContext& it, float periodTime);

    void StartLauncher(const SkillContext& it) final;
};

// One that tries whenever the battle tells an event. It may offer from the start, and nothing shortens its
// cooldown.
class EventQteLauncher : public QteLauncher {
public:
    void CorrectCooltime(float) final {}

protected:
    virtual bool IsValidQTE(const SkillContext&, const BattleEvent&) { return true; }

private:
    using QteLauncher::IsValidQTE;
    void Watch(const SkillContext& it) final;
};
