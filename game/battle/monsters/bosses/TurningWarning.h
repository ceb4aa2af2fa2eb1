#pragma once

#include "game/battle/core/units/BattleTarget.h"
#include "game/battle/launcher/fire/IndicatorUnits.h"

// Shows a lane from `start` to where the owner faces until it is full. For the first seconds of it, the owner
// turns after its target.
Task<> WarnWhileTurningAsync(SkillContext it, const SkillLauncherIndicatorUnit_Rect& lane, Vec2 start,
                             std::function<BattleTarget()> choose, float turnSeconds, Scope& firing);
