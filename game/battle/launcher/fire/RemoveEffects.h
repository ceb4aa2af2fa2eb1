#pragma once

#include "game/battle/core/CommonBattleController.h"

// Takes the effects of the skill's group off the targets, whoever cast them.
inline void RemoveUpkeepEffects(const SkillContext& it, const TargetList& targets) {
    for (const BattleTarget& target : targets)
        if (BattleUnitInfo* unit = target.Unit()) unit->RemoveUpkeepEffectsOfGroup(it.Skill->Group);
}
