/*
 * Turns a grade, a phase or a farming level into the data to play. Grades and phases pick among
 * numbered fields of one row and treat numbers out of range differently: a grade falls back to the
 * first wave, a phase is held at the nearest end. Waves and recommended points follow the same
 * rule, so they stay in step.
 */
#include "game/data/SpecialStageTables.h"

#include <algorithm>
#include <array>

#include "game/data/base/EntryOf.h"

const std::vector<int32_t>& AbilityTestStageData::BattleWavesOf(int grade) const {
    // BattleWave1 stands twice so that the grade itself is the index: entry 0 is filler, grade 5
    // is entry 5.
    const std::vector<int32_t>* const waves[] = {&BattleWave1, &BattleWave1, &BattleWave2,
                                                 &BattleWave3, &BattleWave4, &BattleWave5};
    return *EntryOf(waves, grade, &BattleWave1);
}

int32_t AbilityTestStageData::RecommendBattlePointOf(int grade) const {
    const int32_t points[] = {BattleWave1RecommendBattlePoint, BattleWave1RecommendBattlePoint,
                              BattleWave2RecommendBattlePoint, BattleWave3RecommendBattlePoint,
                              BattleWave4RecommendBattlePoint, BattleWave5RecommendBattlePoint};
    return EntryOf(points, grade, BattleWave1RecommendBattlePoint);
}

const std::vector<int32_t>& OlympiadData::BattleWavesOf(int phase) const {
    const std::array waves{&Phase1BattleWaves, &Phase2BattleWaves, &Phase3BattleWaves, &Phase4BattleWaves};
    // Phase 0 gives entry 0; phase 7 is held at 4 and gives entry 3.
    return *waves[size_t(std::clamp(phase, 1, PhaseCount) - 1)];
}

int32_t OlympiadData::RecommendBattlePointOf(int phase) const {
    const std::array points{Phase1RecommendBattlePoint, Phase2RecommendBattlePoint, Phase3RecommendBattlePoint,
                            Phase4RecommendBattlePoint};
    return points[size_t(std::clamp(phase, 1, PhaseCount) - 1)];
}

int32_t OlympiadData::ScoreFactorOf(int phase) {
    constexpr std::array factors{3, 7, 12, 20};
    // Phase 3 gives 12, phase 9 gives 20.
    return factors[size_t(std::clamp(phase, 1, PhaseCount) - 1)];
}

const StageFarmingData* StageFarmingTable::OfLevel(eStageFarmingType type, int32_t level) const {
    // Levels repeat from type to type, so both have to match; the first such row wins.
    for (const StageFarmingData& stage : Values())
        if (stage.StageFarmingType == type && stage.Level == level) return &stage;
    return nullptr;
}
