#pragma once

#include "game/battle/core/units/BattleUnitInfo.h"

// An enemy: ordinary, elite or boss, as the grade of its row says. Nothing holds a boss still.
class BattleSubUnitInfo : public BattleUnitInfo, public EnemyStatus {
public:
    using BattleUnitInfo::BattleUnitInfo;

    // Shares on top of its row, from the wave and the level control. Set before FirstBuild.
    Decimal MaxHPRateCorrectFactor;
    Decimal AttackRateCorrectFactor;
    Decimal MovePowerRateCorrectFactor;

    // Whom it goes for: who has drawn it on itself, or else the choice of its AI.
    BattleUnitInfo* GetBattleTarget() const { return Aggro && !Aggro->IsDisposed() ? Aggro : _battleTarget; }
    void SetBattleTarget(BattleUnitInfo* target) { _battleTarget = target; }

    using BattleUnitInfo::AsEnemy;
    BattleSubUnitInfo* AsEnemy() override { return this; }
    void FirstBuild() override;

protected:
    void TakeBuild(AbilityBuild& build) override;
    bool ShowsFxOf(const EffectData& effect) const override;

private:
    Decimal BuildAbility(eAbilityType type, AbilityBuild& build) const;

    BattleUnitInfo* _battleTarget = nullptr;
};
