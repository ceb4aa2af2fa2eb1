#include "game/data/BattleScores.h"

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/StageTables.h"

int32_t ScoreOfKill(eActorGrade grade) {
    switch (grade) {
    case eActorGrade::None: return 10;
    case eActorGrade::Elite: return 500;
    case eActorGrade::Boss: return 5000;
    }
    return 0;
}

int32_t SureScoreOf(const std::vector<int32_t>& battleWaves) {
    int32_t score = 0;
    for (const int32_t index : battleWaves) {
        const BattleWaveData& wave = *Service<BattleWaveTable>().Find(index);
        for (const EnemyRegenData* spawner : Service<EnemyRegenTable>().OfGroup(wave.EnemyRegenGroup)) {
            const eActorGrade grade = Service<ActorTable>().Find(spawner->ActorIndex)->ActorGrade;
            const bool hasToFall =
                wave.BattleWaveWinCondition == eBattleWaveWinCondition::AllDie ||
                (wave.BattleWaveWinCondition == eBattleWaveWinCondition::BossDie && grade == eActorGrade::Boss);
            if (hasToFall) score += spawner->TotalRegenCount * ScoreOfKill(grade);
        }
    }
    return score;
}
