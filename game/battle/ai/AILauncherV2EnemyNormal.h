#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"

// The mind of an ordinary enemy: from its first moment it walks straight at its target, and aims anew a few times
// a second. No pause stops it.
class AILauncherV2EnemyNormal : public SkillLauncher {
protected:
    virtual void Retarget(BattleSubUnitInfo& enemy);

private:
    void Setup(const SkillContext&) override { Start(); }
    void StartLauncher(const SkillContext& it) override;
    void Step(BattleSubUnitInfo& enemy);
    double Track(BattleSubUnitInfo& enemy);  // gives the seconds until the next time

    Vec2 _direction;
    double _nextTracking = 0;
    double _tracked = 0;  // seconds
};
