/*
 * Works out the damage of one hit as a product of a rolled attack, the terms of the caller, and
 * factors for element, critical hit, defence and effects. GetDamage leads, and the functions below
 * it supply the factors from the abilities and hit factors of both units. For a hero, some of them
 * also count what the field owner carries. The attack is rolled before the critical hit, so
 * swapping these steps would change which random draw serves which.
 */
#include "game/battle/core/hits/Damage.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/core/CRandom.h"

namespace {

constexpr int32_t ElementAdvantage = 9, ElementNoAdvantage = 3, ElementDivisor = 72;

bool IsMagical(const BattleUnitInfo& unit) { return unit.Data->AttackType == eAttackType::Magical; }

// Gives the element that loses to the given one, so Fire leads to Earth. Water has no case of its
// own and falls to the default.
constexpr eActorElement BeatenBy(eActorElement element) {
    switch (element) {
    case eActorElement::Fire: return eActorElement::Earth;
    case eActorElement::Earth: return eActorElement::Wind;
    case eActorElement::Wind: return eActorElement::Water;
    default: return eActorElement::Fire;
    }
}

bool HasAdvantage(const BattleUnitInfo& attacker, const BattleUnitInfo& target) {
    // Asked first, so a target with this flag denies the advantage even to an attacker that has it
    // too.
    if (target.IsPriorityElementType.Value()) return false;
    return attacker.IsPriorityElementType.Value() || BeatenBy(attacker.Data->Element) == target.Data->Element;
}

// What is read of the unit's own factors, and for a hero of the field owner's too.
Decimal WithParty(const BattleUnitInfo& unit, auto read) {
    const Decimal own = read(unit.GetHitFactors());
    const BattleFieldOwnerInfo* field = unit.AsHero() ? unit.Battle.FieldOwner : nullptr;
    return field ? read(field->GetHitFactors()) + own : own;
}

// Even no defence takes a hundredth.
Decimal GetDefenseFactor(const Hit& hit) {
    static const Decimal leastRate = 0.01;
    const auto defense =
        IsMagical(hit.Attacker) ? eAbilityType::DefenseMagicalRate : eAbilityType::DefensePhysicsRate;
    const Decimal rate = hit.Target.GetAbilityValue(defense) + GetDecreaseAttackRate(hit);
    // Penetration removes a share of the rate, not a fixed amount: a rate of 0.5 with Penetration
    // 0.2 becomes 0.4, so 0.6 of the damage passes. A rate of 0 is raised to 0.01 and lets 0.99
    // pass.
    return 1 - std::max(leastRate, rate - rate * hit.Attacker.GetAbilityValue(eAbilityType::Penetration));
}

}  // namespace

DamageInfo GetDamage(const Hit& hit, const DamageTerms& terms) {
    const BattleUnitInfo& attacker = hit.Attacker;
    const Decimal roll = RollAttack(attacker, GetMaximizeAttackFactor(hit));
    // The three parts are added as plain chances: 0.2, 0.1 and 0.05 make 0.35.
    const float chance = attacker.GetAbilityValue(eAbilityType::CriticalChance).ToFloat() +
                         terms.CorrectCriticalRate + GetCriticalChanceRateFactor(hit);
    const bool isCritical = CRandom.Chance(chance);
    const Decimal critical =
        isCritical ? attacker.GetAbilityValue(eAbilityType::CriticalDamage) + terms.CorrectCriticalFactor : 1;

    // Products are rounded to 28 digits, so their order counts.
    const Decimal damage = roll * terms.EffectFactor * GetElementFactor(attacker, hit.Target) * critical *
                           GetDefenseFactor(hit) * (1 + GetIncreaseAttackFactor(hit)) *
                           GetIncreaseReceiveDamageFactor(hit) * terms.ExtraFactor;
    // A roll of 100 with EffectFactor 2, element 1.125, critical 1.5, defence 0.6, an increase of
    // 0.2 and the last two factors at 1 gives 243.
    return {damage.To<int64_t>(), isCritical};
}

Decimal RollAttack(const BattleUnitInfo& attacker, float maximizeChance) {
    using enum eAbilityType;
    const float most =
        attacker.GetAbilityValue(IsMagical(attacker) ? AttackMagicalMax : AttackPhysicsMax).ToFloat();
    const float least =
        attacker.GetAbilityValue(IsMagical(attacker) ? AttackMagicalMin : AttackPhysicsMin).ToFloat();
    // The first test spares a random draw when there is no chance at all.
    const bool isMaximized = maximizeChance > 0 && CRandom.Chance(maximizeChance);
    // A maximized roll narrows the range to its upper end: an attack of 80 to 120 then gives 120.
    return CRandom.Range(isMaximized ? most : least, most);
}

Decimal GetElementFactor(const BattleUnitInfo& attacker, const BattleUnitInfo& target) {
    const int32_t bonus = HasAdvantage(attacker, target) ? ElementAdvantage : ElementNoAdvantage;
    // Levels 10 against 1 with advantage make a lead of 10 + 9 - 1 = 18, and so a factor of 1.25.
    // The lead may be negative: 0 against 39 without advantage is -36, which gives 0.5.
    const Decimal lead = attacker.GetAbilityValue(eAbilityType::ElementLevel) + bonus -
                         target.GetAbilityValue(eAbilityType::ElementLevel);
    return 1 + lead / ElementDivisor;
}

// The target is asked too, as a mark on it gives its caster this chance.
float GetMaximizeAttackFactor(const Hit& hit) {
    const auto shares = [&](const HitFactors& of) { return of.MaximizeAttack.GetFactor(hit); };
    // The field owner is added on the attacker's side only; the target answers with its own
    // factors.
    return (WithParty(hit.Attacker, shares) + shares(hit.Target.GetHitFactors())).ToFloat();
}

// The fixed part is the attacker's alone, or a hero's own bonus would strengthen the hits that it takes.
Decimal GetIncreaseAttackFactor(const Hit& hit) {
    const auto shares = [&](const HitFactors& of) { return of.IncreaseAttack.GetFactor(hit); };
    return WithParty(hit.Attacker, [&](const HitFactors& of) { return of.FixedAttack + shares(of); }) +
           WithParty(hit.Target, shares);
}

// These effects guard their bearer, so the field owner is asked as if it were hit itself.
Decimal GetDecreaseAttackRate(const Hit& hit) {
    const Decimal own = hit.Target.GetHitFactors().DecreaseAttack.GetFactor(hit);
    const BattleFieldOwnerInfo* field = hit.Target.AsHero() ? hit.Target.Battle.FieldOwner : nullptr;
    // The second hit keeps attacker and skill but names the field owner as target, so conditions
    // on the target are tested against the field owner.
    return field ? field->GetHitFactors().DecreaseAttack.GetFactor({hit.Attacker, *field, hit.Skill}) + own : own;
}

float GetCriticalChanceRateFactor(const Hit& hit) {
    // Reads the attacker's own factors only, so what the field owner carries does not count here.
    return hit.Attacker.GetHitFactors().CriticalChanceRate.GetFactor(hit).ToFloat();
}

Decimal GetIncreaseReceiveDamageFactor(const Hit& hit) {
    // Both sides are added, and GetDamage multiplies by the sum as it stands, without the 1 that
    // it adds to the increase of attack.
    return hit.Target.GetHitFactors().IncreaseReceiveDamage.GetMultiFactor(hit) +
           hit.Attacker.GetHitFactors().IncreaseReceiveDamage.GetMultiFactor(hit);
}
