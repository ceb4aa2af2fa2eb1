#pragma once

#include "game/battle/core/abilities/Factors.h"
#include "game/battle/core/hits/DamageInfo.h"

// What a hit has beyond its units.
struct DamageTerms {
    Decimal EffectFactor = 1;
    float CorrectCriticalRate = 0;  // added to the chance
    Decimal CorrectCriticalFactor;  // added to what a critical hit is multiplied by
    Decimal ExtraFactor = 1;
};

// The price of an ordinary hit: roll x effect x element x critical x defence x attack x received x extra, cut.
// It draws whether the roll is the highest (only where that can be), the roll, and whether it is critical.
DamageInfo GetDamage(const Hit& hit, const DamageTerms& terms = {});

// Between the attacker's lowest and highest attack.
Decimal RollAttack(const BattleUnitInfo& attacker, float maximizeChance);

// Fire beats earth, earth wind, wind water, and water fire.
Decimal GetElementFactor(const BattleUnitInfo& attacker, const BattleUnitInfo& target);

// The terms that come from effects. A hero has those of the field owner too, but for the last two.
float GetMaximizeAttackFactor(const Hit& hit);
Decimal GetIncreaseAttackFactor(const Hit& hit);
Decimal GetDecreaseAttackRate(const Hit& hit);
float GetCriticalChanceRateFactor(const Hit& hit);
Decimal GetIncreaseReceiveDamageFactor(const Hit& hit);  // the sum of both units' products: 2 without effects
