#pragma once

#include "game/battle/core/units/BattleTarget.h"
#include "game/battle/launcher/fire/IndicatorUnits.h"

// Shows a lane ahead of the owner until it is full. For the first seconds of it, the owner turns after its target.
Task<> WarnWhileTurningAsync(SkillContext it, const SkillLauncherIndicatorUnit_Rect& lane,
                             std::function<BattleTarget()> choose, float turnSeconds, Scope& firing);
