#pragma once

#include <list>
#include <optional>
#include <vector>

#include "engine/base/Task.h"
#include "engine/base/math/Math.h"
#include "game/battle/flow/waves/SpawnRunner.h"

class BattleController;
class BattleSubUnitInfo;
class BattleUnitInfo;
struct ActorData;

// Brings a wave's enemies onto the field, one runner for each row of its group, and keeps them near the hero.
class Spawners {
public:
    explicit Spawners(BattleController& battle) : _battle(battle) {}

    void SpawnEnemys(int32_t group);  // the runners before these end
    // One ring of the row around the main hero, without a runner. Ends when all of it have arrived.
    Task<> SpawnRingAsync(const EnemyRegenData& row);
    void WhenFinishWave();    // those end that have begun to fire
    bool IsComplete() const;  // nobody is on the way in any more, or will be

    // An ordinary or elite one, as strong as the wave and the level control make it. It is not on the field yet.
    BattleSubUnitInfo& CreateEnemy(const ActorData& row, Vec2 place);
    // With its figure and its skills. One without a figure is disposed.
    void BringIn(BattleSubUnitInfo& enemy);
    Task<> CreateEnemyRegenFxAsync(const BattleUnitInfo& enemy);
    void KillAllNormalEnemys();  // without effect, drop, score or event of a kill

    // When enough have strayed, they are put down again just outside the view.
    void RequestReposition(BattleUnitInfo& enemy);

private:
    void Fire(SpawnRunner& runner);
    std::vector<Vec2> PlacesOf(const EnemyRegenData& row, Vec2 center) const;
    std::optional<Vec2> DrawPlaceInside(const EnemyRegenData& row, Vec2 center) const;
    std::vector<Vec2> RingAround(const EnemyRegenData& row, Vec2 center, float startAngle) const;
    std::vector<Vec2> BlockAround(const EnemyRegenData& row, Vec2 center) const;
    Task<> SpawnBatchAsync(SpawnRunner& runner, std::vector<Vec2> places, int32_t countsAs);
    Task<> SpawnAllAsync(const EnemyRegenData& row, std::vector<Vec2> places);
    Task<> SpawnAsync(BattleSubUnitInfo& enemy);
    void Reposition(BattleUnitInfo& enemy, Vec2 hero, int32_t& angle) const;

    BattleController& _battle;
    std::list<SpawnRunner> _runners;  // of all waves so far, since entrances outlast their wave
    int _entering = 0;                // batches
    std::vector<BattleUnitInfo*> _strays;
};
