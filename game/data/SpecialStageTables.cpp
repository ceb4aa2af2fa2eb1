#include "game/data/SpecialStageTables.h"

#include "game/data/EntryOf.h"

const std::vector<int32_t>& AbilityTestStageData::BattleWavesOf(int grade) const {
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
