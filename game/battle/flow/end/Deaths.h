#pragma once

#include "game/battle/core/CommonBattleController.h"

class BattleController;

// The last step of every hit, and what a death brings about.
class Deaths {
public:
    using Death = CommonBattleController::Death;
    explicit Deaths(BattleController& battle) : _battle(battle) {}

    void Attack(BattleUnitInfo* owner, BattleUnitInfo& target, DamageInfo hit);
    void Die(BattleUnitInfo* attacker, BattleUnitInfo& unit, Death how);

    // Steps of an enemy's death, for the shows that take one over.
    void CreditKill(BattleUnitInfo* attacker, const BattleUnitInfo& enemy, bool isOverKill);
    void Remove(BattleUnitInfo* attacker, BattleUnitInfo& unit);  // tells of it, and disposes it

    float KillScore = 0;

private:
    void DieAsEnemy(BattleUnitInfo* attacker, BattleUnitInfo& enemy, Death how);
    bool IsLastBoss(const BattleUnitInfo& enemy) const;
    void GrantMana(const BattleUnitInfo& enemy);

    BattleController& _battle;
};
