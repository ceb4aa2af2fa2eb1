#include "game/battle/flow/waves/Bosses.h"

#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/flow/BattleController.h"

// Until bosses have their shows, one enters and dies like any other enemy.
void Bosses::SpawnBoss(SpawnRunner& runner) {
    const Vec2 place = _battle.HeroInfo.Value()->Position() + Vec2{0, 4};
    BattleSubUnitInfo& boss =
        _battle.Spawners.CreateEnemy(*_battle.Game.Actors.Find(runner.Data.ActorIndex), place);
    runner.AddRegenCount(runner.Data.RegenCount);
    if (_battle.Spawners.BringIn(boss)) BossInfos.Add(&boss);
}

bool Bosses::TakeLastBossDie(BattleUnitInfo*, BattleUnitInfo& boss, bool) {
    BossInfos.Remove(&boss);
    return false;
}
