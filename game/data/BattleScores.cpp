#include "game/data/BattleScores.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/StageTables.h"

namespace {

// What nobody wins these waves without.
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

}  // namespace

int32_t ScoreOfKill(eActorGrade grade) {
    switch (grade) {
    case eActorGrade::None: return 10;
    case eActorGrade::Elite: return 500;
    case eActorGrade::Boss: return 5000;
    }
    return 0;
}

int32_t EnemiesWithin(float seconds, const EnemyRegenData& spawner) {
    const float first = spawner.StartTime + (spawner.DueTime > 0 ? spawner.DueTime : spawner.PeriodTime);
    if (seconds < first) return 0;
    const bool isBlock = spawner.EnemyRegenType == eEnemyRegenType::MapBox;
    const float atOnce =
        isBlock ? std::ceil(spawner.RangeMin) * std::ceil(spawner.RangeMax) : float(spawner.RegenCount);
    const float times = spawner.PeriodTime > 0 ? 1 + std::floor((seconds - first) / spawner.PeriodTime) : 1;
    const auto come = int32_t(atOnce * times);
    return spawner.TotalRegenCount > 0 ? std::min(come, spawner.TotalRegenCount) : come;
}

std::optional<int32_t> BestRivalScoreOf(const StageData& stage) {
    if (!stage.IsRanking && !stage.IsCharacterStory) return std::nullopt;
    if (stage.StageFixRewards.empty()) return int32_t(1.9f * float(SureScoreOf(stage.BattleWaves)));
    // The last reward asks for a harder lesson, where there is a choice, and else for no more than a win. There
    // each win scores about the same, so that he stays ahead: lower, he would be passed by the first.
    const float aboveLast = stage.LevelControls.empty() ? 1.6f : 1.3f;
    return int32_t(aboveLast * float(stage.StageFixRewards.back().Score));
}

// That of a boss of the last phase who falls in less than a fifth of his time, with all who have come until then.
int32_t BestRivalScoreOf(const OlympiadData& olympiad) {
    constexpr int phase = OlympiadData::PhaseCount;
    float score = 0;
    for (const int32_t index : olympiad.BattleWavesOf(phase)) {
        const BattleWaveData& wave = *Service<BattleWaveTable>().Find(index);
        const float seconds = wave.LimitTime / 5.5f;
        score += (wave.LimitTime - seconds) * ScoreOfSecondLeft;
        for (const EnemyRegenData* spawner : Service<EnemyRegenTable>().OfGroup(wave.EnemyRegenGroup))
            score += float(EnemiesWithin(seconds, *spawner) *
                           ScoreOfKill(Service<ActorTable>().Find(spawner->ActorIndex)->ActorGrade));
    }
    return OlympiadData::ScoreFactorOf(phase) * int32_t(score);
}
