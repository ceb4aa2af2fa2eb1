#pragma once

#include "engine/scene/Ref.h"

class BattleUnitInfo;
class CommonBattleController;
class SkillLauncher;
struct SkillData;

// Who does something in which battle, and by which skill. Launchers, missiles and effects keep one as Context;
// their parts are handed it with each call, as `it`.
struct SkillContext {
    CommonBattleController* Battle = nullptr;
    BattleUnitInfo* Owner = nullptr;   // of an effect: who cast it on its Bearer
    const SkillData* Skill = nullptr;  // none behind the few effects that the battle gives by itself
    Ref<SkillLauncher> Launcher;       // may be gone
};
