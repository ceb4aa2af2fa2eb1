#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"

struct EffectData;

// Lets rows name the effects that act at once and need no more of a battle than its units.
void AddInstantKinds();

// Two that lasting effects repeat, without an event of their own.
// A hit by the formula, then the caster's additional damage and the embers on the target.
void ProcessNormalDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row);
// Heals a share of the target's own maximum.
void ProcessHPRecoveryRate(const SkillContext& it, BattleUnitInfo& target, const EffectData& row);

// The event ApplyUpkeepEffect.
void TellApplied(const SkillContext& it, const BattleTarget& target);
