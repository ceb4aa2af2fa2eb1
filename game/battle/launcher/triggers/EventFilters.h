#pragma once

#include "game/battle/core/SkillContext.h"
#include "game/battle/core/hits/DamageInfo.h"
#include "game/battle/core/units/UnitType.h"
#include "game/data/ActorTypes.h"

// What templates can ask of an event, for the triggers of classes and of trees alike. Flags are added up, and a
// set without any lets everybody pass.

ENUM(eBattleEventOwnerTypeFlag, int32_t, None = 0, SkillOwner = 1, SkillOwnerTeam = 2, MainHero = 4)
ENUM(eDamageFlag, int32_t, None = 0, Critical = 1, IgnoreShield = 2)

// One of the flags has to fit.
bool Fits(eUnitTypeFlag flags, const BattleUnitInfo* unit);
bool Fits(eActorGradeFlag flags, const BattleUnitInfo* unit);
// All of the flags have to hold. MainHero asks that the skill's owner leads, whoever the unit is.
bool Fits(eBattleEventOwnerTypeFlag flags, const BattleUnitInfo* unit, const SkillContext& it);
bool Fits(eDamageFlag flags, DamageInfo damage);
