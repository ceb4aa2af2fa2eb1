#pragma once

#include <cstdint>
#include <vector>

#include "game/data/ItemInfo.h"
#include "game/data/base/BaseTable.h"

// Numbers of the whole game that belong to no other table. The row with Index 1 counts.
struct CommonData {
    int32_t Index = 0;
    int32_t BattlePassBuyLevelCost = 0;
    int32_t BattlePassExp = 0;  // for each level, as the next
    int32_t BattlePass1Dia = 0;
    int32_t ActorPassExp = 0;
    float BattleCombineTeacherChance = 0;
    int32_t BattleCombineTeacherStackMin = 0;
    int32_t BattleCombineTeacherStackMax = 0;                      // excluded
    int32_t CharacterExpGoldFactor = 0;                            // gold for each point of a hero's experience
    std::vector<int32_t> ComportValues = std::vector<int32_t>(7);  // of furniture graded A, B, C, D, E, F, S
    std::vector<int32_t> ComportLevels = std::vector<int32_t>(4);  // the most comfort of each level but the last
    float BattleExtraHeroChance = 0.1f;
    // A battle with so many enemies stops making more, until so few are left.
    int32_t BattleMonsterLimiterMax = 800;
    int32_t BattleMonsterLimiterMin = 600;
    std::vector<int32_t> BattlePointGrades = std::vector<int32_t>(3);  // where grades 1, 2 and 3 begin
    std::vector<ItemInfo> IAPFirstBonusItemInfos;

    void WhenColumnsRead() { DropEmptyItems(IAPFirstBonusItemInfos); }

    FIELDS(Index, BattlePassBuyLevelCost, BattlePassExp, BattlePass1Dia, ActorPassExp, BattleCombineTeacherChance,
           BattleCombineTeacherStackMin, BattleCombineTeacherStackMax, CharacterExpGoldFactor, ComportValues,
           ComportLevels, BattleExtraHeroChance, BattleMonsterLimiterMax, BattleMonsterLimiterMin,
           BattlePointGrades, IAPFirstBonusItemInfos)
};

class CommonTable : public BaseTable<CommonData> {
public:
    // A new row's values until the table has been loaded.
    static const CommonData& Data();
    // 0 to 3.
    static int32_t GetBattlePointGrade(int32_t battlePoint);
};
