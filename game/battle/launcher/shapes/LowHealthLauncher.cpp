/*
 * Follows the current leader's health and renews the effects when it is low, the launcher is idle
 * and the cooldown has passed.
 */
#include "game/battle/launcher/shapes/LowHealthLauncher.h"

#include "game/battle/core/CommonBattleController.h"

void LowHealthLauncher::Setup(const SkillContext& it) {
    RemoveUpkeepEffectsAtEnd();
    CoolTimeUnit.StartUnit();  // it watches before it is started
    const auto follow = [this](BattleHeroInfo* leader) {
        // Ends the watch on the former leader before the new one is followed.
        Scope& watch = _watch.Renew(Life());
        if (leader && LooksAfter(*leader))
            leader->Hp.Subscribe([this, leader](int64_t) { Check(*leader); }, watch);
    };
    it.Battle->HeroInfo.Subscribe(follow, Life());
}

void LowHealthLauncher::Check(const BattleHeroInfo& leader) {
    const int64_t maxHp = leader.MaxHp.Value();
    // A maximum of 0 never counts as low, which also avoids dividing by it. With an HpRate of 0.3,
    // 250 of 1000 is low.
    const bool isLow = maxHp > 0 && float(leader.Hp.Value()) / float(maxHp) <= HpRate;
    if (!isLow || !IsIdle() || !CoolTimeUnit.IsValidTime()) return;
    CoolTimeUnit.Restart(Context);
    Renew();
}
