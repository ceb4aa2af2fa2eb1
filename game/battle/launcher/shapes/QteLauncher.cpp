/*
 * Makes the offers of followers: a check, run each frame or at each battle event, passes
 * IsReadyToOffer and the class's own IsValidQTE; then Offer asks the battle, starts the cooldown
 * and opens the offer. The checks read the launcher's Context, as they run long after Watch has
 * returned.
 */
#include "game/battle/launcher/shapes/QteLauncher.h"

#include "game/battle/core/CommonBattleController.h"

void QteLauncher::StartLauncher(const SkillContext& it) {
    EventLauncher::StartLauncher(it);  // not WithCooldown's: only some wait before the first offer
    if (it.Owner->AsHero()) Watch(it);
}

void QteLauncher::Watch(const SkillContext&) {
    CoolTimeUnit.StartUnit();
    const auto check = [this] {
        if (IsReadyToOffer(Context) && IsValidQTE(Context)) Offer(Context, CoolTimeUnit.GetPeriodTime(Context));
    };
    EachFrame(Phase::End, check, Life());
}

bool QteLauncher::IsReadyToOffer(const SkillContext& it) const {
    return IsIdle() && it.Owner->IsFollower() && CoolTimeUnit.IsValidTime();
}

void QteLauncher::Offer(const SkillContext& it, float periodTime) {
    // A refusal costs no cooldown, so the next check may try again.
    if (!it.Battle->IsValidQTE()) return;
    CoolTimeUnit.SetTime(periodTime);
    it.Owner->AsHero()->OpenQTE();
}

void EventQteLauncher::Watch(const SkillContext& it) {
    const auto check = [this](const BattleEvent& event) {
        // The bare period, without the corrections that GetPeriodTime applies.
        if (IsReadyToOffer(Context) && IsValidQTE(Context, event)) Offer(Context, CoolTimeUnit.PeriodTime);
    };
    for (size_t kind = 0; kind < EnumCount<eBattleEvent>; kind++)
        it.Battle->When(eBattleEvent(kind)).Subscribe(check, Life());
}
