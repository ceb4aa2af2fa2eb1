/*
 * Lets a summoned creature live off its master: abilities are read from the master at each call,
 * so a change there counts at once.
 */
#include "game/battle/core/units/BattleHeroSummonInfo.h"

#include "game/battle/core/CommonBattleController.h"

void BattleHeroSummonInfo::FirstBuild() {
    MaxHp = MaxHPFactor * Master->MaxHp.Value();
    // Not its own maximum: with a master of 500 and a factor of 3 it starts at 500 of 1500.
    Hp = Master->MaxHp.Value();
    StopWhenHeld();
    if (UpkeepTime > 0) After(UpkeepTime, Clock::Game, [this] { Die(); }, Life);
    const auto watchMaster = [this, isGone = false]() mutable {
        // The flag lets a lost master kill it once, not again in every later frame.
        if (Master->IsDisposed() && !std::exchange(isGone, true)) Die();
    };
    EachFrame(Phase::End, watchMaster, Life);
}

Decimal BattleHeroSummonInfo::GetAbilityValue(eAbilityType type) const {
    const Decimal value = Master->GetAbilityValue(type);
    return IsAttackAbility(type) ? value * AttackFactor : value;
}

void BattleHeroSummonInfo::Die() { Battle.Die(this, *this, {}); }
