#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/base/ReactiveCollections.h"
#include "engine/base/Task.h"

class BattleController;
class BattleSubUnitInfo;
class BattleUnitInfo;
class SpawnRunner;
struct ActorData;

// The bosses of a battle, with the shows in which they enter and fall. One show runs at a time; the next waits.
class Bosses {
public:
    explicit Bosses(BattleController& battle) : _battle(battle) {}

    void SpawnBoss(SpawnRunner& runner);  // a firing of a boss row; none counts while that row's boss enters
    // An enemy of the grade Boss has fallen, and no other one stands. True when this sees to its death.
    bool TakeLastBossDie(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill);

    ReactiveList<BattleUnitInfo*> BossInfos;  // from the end of their entry until they are gone
    // During either, clocks stand and no pick is offered.
    bool IsSpawningBoss() const { return !_entries.empty(); }
    bool IsBossDying() const { return _dying != nullptr; }
    bool IsLastBossDie = false;  // the boss that falls, or has fallen, is the battle's last

    // --- The usual form of the steps that modes replace, and its pieces ---

    Vec2 GetSpawnBossPosition() const;
    Task<> PlaySpawnBossFxAsync(const BattleUnitInfo& boss, Scope& scope);
    Task<> LastBossDieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill, Scope& scope);

    // Until the scope ends: time, stick and the party's skills stand. Warnings, numbers and all ordinary enemies
    // go for good.
    void StopForDeath(BattleUnitInfo& boss, Scope& show);
    Task<> PlayDeathFxAsync(BattleUnitInfo& boss, Scope& scope);  // from close by; the boss is hidden afterwards

private:
    struct Entry {
        const SpawnRunner* Runner;
        const BattleUnitInfo* Boss;
    };
    BattleSubUnitInfo& CreateBoss(const ActorData& row, Vec2 place);
    Task<> SpawnBossAsync(SpawnRunner& runner, BattleSubUnitInfo& boss, Scope& fight);
    Task<> BringInAsync(BattleSubUnitInfo& boss, Scope& fight);
    Task<> DieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill, Scope& fight);
    bool MayShow() const;
    Guard BeginShow();

    BattleController& _battle;
    std::vector<Entry> _entries;  // those that wait, too
    const BattleUnitInfo* _dying = nullptr;
    bool _isShowing = false;
};
