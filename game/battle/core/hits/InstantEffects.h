#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/units/BattleTarget.h"
#include "game/data/SkillKinds.h"

struct EffectData;

// Carries out an effect that acts at once, from it.Owner on the target, and tells the battle where its type does.
// False for any other type.
bool ProcessInstantEffect(const SkillContext& it, const BattleTarget& target, const EffectData& row);
bool IsInstantEffect(eSkillEffectType type);

// Two that lasting effects repeat, without an event of their own.
// A hit by the formula, then the caster's additional damage and the embers on the target.
void ProcessNormalDamage(const SkillContext& it, BattleUnitInfo& target, const EffectData& row);
// Heals a share of the target's own maximum.
void ProcessHPRecoveryRate(const SkillContext& it, BattleUnitInfo& target, const EffectData& row);

// The event ApplyUpkeepEffect.
void TellApplied(const SkillContext& it, const BattleTarget& target);
