/*
 * Builds the numbers and states of a unit straight from its row, the effects on it and its own
 * correction factors. TakeBuild fills the abilities first, then states and factors, and last the
 * enemy status; the actor's grade decides what is held back from it.
 */
#include "game/battle/core/units/BattleSubUnitInfo.h"

#include "game/data/ActorTables.h"
#include "game/data/EffectTable.h"
#include "game/data/EffectTypes.h"

void BattleSubUnitInfo::FirstBuild() {
    BattleUnitInfo::FirstBuild();
    StopWhenHeld();
}

void BattleSubUnitInfo::TakeBuild(AbilityBuild& build) {
    for (const eAbilityType type : AbilityBuildOrder) _abilities[type] = BuildAbility(type, build);

    // Assigned as a whole, so states not named here fall back to their defaults. A boss can be put
    // to sleep or frozen, but IsCantMove stays false for it.
    _states = {.IsFreezing = build.IsFreezing,
               .IsCantMove = (build.IsCantMove || build.Sleep) && Data->ActorGrade != eActorGrade::Boss,
               .IsSuperArmor = build.IsSuperArmor,
               .Sleep = build.Sleep,
               .DelayDie = build.DelayDie};
    _factors = build;
    _factors.CriticalChanceRate = {};
    _factors.DecreaseAttack = {};

    // Both changes have to come before the build is copied into the status. Only a unit without a
    // grade keeps its aggro.
    if (!build.EmberCaster) build.EmberCaster = EmberCaster;
    if (Data->ActorGrade != eActorGrade::None) build.Aggro = nullptr;
    EnemyStatus::operator=(build);
}

// Rates reach only its attacks and its pace.
Decimal BattleSubUnitInfo::BuildAbility(eAbilityType type, AbilityBuild& build) const {
    using enum eAbilityType;
    // An ability missing from the row counts as 0, so flat effects still work on it.
    const Decimal flat = Data->GetAbility(type).value_or(0) + build.Flat(type);
    if (IsAttackAbility(type)) return flat * (1 + build.Rate(type) + AttackRateCorrectFactor);
    switch (type) {
    case MaxHp: return flat * (1 + MaxHPRateCorrectFactor);
    // Never below 0, or a strong slow would make it walk backwards.
    case MovePower: return std::max<Decimal>(flat * (1 + build.Rate(type) + MovePowerRateCorrectFactor), 0);
    case DefensePhysicsRate:
    case DefenseMagicalRate: return std::max<Decimal>(flat, 0);
    default: return flat;
    }
}

// What does not hold a boss still isn't shown on it.
bool BattleSubUnitInfo::ShowsFxOf(const EffectData& effect) const {
    switch (effect.EffectType) {
    case eSkillEffectType::FreezingUpkeepEffect:
    case eSkillEffectType::PetrificationUpkeepEffect:
    case eSkillEffectType::SleepUpkeepEffect:
    case eSkillEffectType::SleepAwakeIncreaseDamageOwnerUpkeepEffect:
    case eSkillEffectType::SleepAwakeIncreaseDamageTeamUpkeepEffect: return Data->ActorGrade != eActorGrade::Boss;
    default: return true;
    }
}
