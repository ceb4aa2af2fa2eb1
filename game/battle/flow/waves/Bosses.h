#pragma once

#include "engine/base/ReactiveCollections.h"

class BattleController;
class BattleUnitInfo;
class SpawnRunner;

// The bosses of a battle.
class Bosses {
public:
    explicit Bosses(BattleController& battle) : _battle(battle) {}

    void SpawnBoss(SpawnRunner& runner);  // a firing of a boss row
    // An enemy of the grade Boss has fallen, and no other one stands. True when this sees to its death.
    bool TakeLastBossDie(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill);

    ReactiveList<BattleUnitInfo*> BossInfos;  // those of the running wave
    // During either, clocks stand and no pick is offered.
    bool IsSpawningBoss = false, IsLastBossDie = false;

private:
    BattleController& _battle;
};
