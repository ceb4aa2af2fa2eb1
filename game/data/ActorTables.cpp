/*
 * Maps an ability type to a column of an actor's row: one method gives the base value, the other
 * the growth for a level. An empty result means that the type is no ability here, which differs
 * from an ability that is there but doesn't grow. A new ability needs a case in both.
 */
#include "game/data/ActorTables.h"

std::optional<Decimal> ActorData::GetAbility(eAbilityType type) const {
    switch (type) {
    case eAbilityType::MaxHp: return MaxHp;
    case eAbilityType::MovePower: return MovePower;
    case eAbilityType::AttackPhysicsMin: return AttackPhysicsMin;
    case eAbilityType::AttackPhysicsMax: return AttackPhysicsMax;
    case eAbilityType::AttackMagicalMin: return AttackMagicalMin;
    case eAbilityType::AttackMagicalMax: return AttackMagicalMax;
    case eAbilityType::CriticalChance: return CriticalChance;
    case eAbilityType::CriticalDamage: return CriticalDamage;
    case eAbilityType::Penetration: return Penetration;
    case eAbilityType::DefensePhysicsRate: return DefensePhysicsRate;
    case eAbilityType::DefenseMagicalRate: return DefenseMagicalRate;
    case eAbilityType::ElementLevel: return ElementLevel;
    // Mana is stored in whole numbers, unlike the Decimal columns above.
    case eAbilityType::MaxMana: return Decimal(MaxMana);
    case eAbilityType::GetMana: return Decimal(GetMana);
    default: return {};
    }
}

// The level is multiplied as it comes, with nothing taken off: 12 HP for each level give 120 at
// level 10.
std::optional<Decimal> ActorData::GetLvPerAbility(eAbilityType type, int32_t level) const {
    switch (type) {
    case eAbilityType::MaxHp: return LvPerMaxHp * level;
    case eAbilityType::MovePower: return LvPerMovePower * level;
    case eAbilityType::AttackPhysicsMin: return LvPerAttackPhysicsMin * level;
    case eAbilityType::AttackPhysicsMax: return LvPerAttackPhysicsMax * level;
    case eAbilityType::AttackMagicalMin: return LvPerAttackMagicalMin * level;
    case eAbilityType::AttackMagicalMax: return LvPerAttackMagicalMax * level;
    case eAbilityType::CriticalChance: return LvPerCriticalChance * level;
    case eAbilityType::CriticalDamage: return LvPerCriticalDamage * level;
    case eAbilityType::Penetration: return LvPerPenetration * level;
    case eAbilityType::DefensePhysicsRate: return LvPerDefensePhysicsRate * level;
    case eAbilityType::DefenseMagicalRate: return LvPerDefenseMagicalRate * level;
    // These have no growth column, but they return a Decimal rather than nothing, so that callers
    // still see an ability.
    case eAbilityType::ElementLevel:
    case eAbilityType::MaxMana:
    case eAbilityType::GetMana: return Decimal();
    default: return {};
    }
}
