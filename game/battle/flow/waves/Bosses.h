#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/ReactiveCollections.h"
#include "engine/base/Task.h"
#include "engine/base/math/Math.h"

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
    bool IsLastDying() const;    // in the last wave: unless that asks for more, all is won but for the show
    bool IsLastBossDie = false;  // the same from the beginning of its show on, and for good once all is won

    // --- The usual form of the steps that modes replace, and its pieces ---

    Vec2 GetSpawnBossPosition() const;
    Task<> PlaySpawnBossFxAsync(const BattleUnitInfo& boss, Scope& scope);
    Task<> LastBossDieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool isOverKill, Scope& scope);

    // Freezes the battle until the scope ends. The boss's skills and all ordinary enemies go for good.
    void StopForDeath(BattleUnitInfo& boss, Scope& show);
    Task<> PlayDeathFxAsync(BattleUnitInfo& boss, Scope& scope);  // the boss is hidden afterwards
    Task<> ShowDeathAsync(BattleUnitInfo& boss, Scope& scope);    // the same from close by, and back to the hero
    // On real time. A show goes on without an effect that the content lacks.
    using Hear = std::function<void(const std::string& event)>;
    Task<> PlayShowFxAsync(std::string_view address, Vec2 place, Hear hear, Scope& scope);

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
