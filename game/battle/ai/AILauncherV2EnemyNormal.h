#pragma once

#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"

// The mind of an ordinary enemy: from its first moment it walks straight at its target, and aims anew a few times
// a second. No pause stops it.
class AILauncherV2EnemyNormal : public SkillLauncher {
protected:
    void StartLauncher(const SkillContext& it) override;
    virtual void Retarget(BattleSubUnitInfo& enemy);

private:
    void Setup(const SkillContext&) override { Start(); }
    void Step(BattleSubUnitInfo& enemy);
    double Track(BattleSubUnitInfo& enemy);  // gives the seconds until the next time

    Vec2 _direction;
    double _nextTracking = 0;
    double _tracked = 0;  // seconds
};

// One that goes for the object which is defended, however far away that is. In other battles it stands still.
class AILauncherV2DefenseEnemyNormal final : public AILauncherV2EnemyNormal {
    void StartLauncher(const SkillContext& it) override;
    void Retarget(BattleSubUnitInfo& enemy) override;
};
