/*
 * Loads small tables from tab-separated text and checks what comes out: the stored size of
 * spawners, the notation of stage cells, and the choice by grade, phase and level. Columns left
 * out of the text matter as much as those given, since they show which defaults survive.
 */
#include "game/data/StageTables.h"

#include <gtest/gtest.h>

#include "game/data/SpecialStageTables.h"

namespace {

TEST(StageTables, ASpawnerStoresItsCoreOnlyWhenItSpawns) {
    EnemyRegenTable spawners;
    const auto faults = spawners.LoadSource("EnemyRegen.tsv",
                                            "Index\tGroup\tEnemyRegenType\tActorIndex\tStartTime\n"
                                            "1\t10\tHeroCircle\t20001\t1.5\n"
                                            "2\t10\tNone\t20001\n"
                                            "3\t10\tDefenseObjectAround\t20002\n");
    ASSERT_EQ(faults, std::vector<std::string>());
    const auto bytes = spawners.SaveBinaryData();
    // 4 bytes for the table, 12 for each of three rows (Index, Group, type), and 44 for the eleven
    // 4-byte fields of each of the two that spawn: 128.
    EXPECT_EQ(bytes.size(), 4 + 3 * 12 + 2 * 44u);

    EnemyRegenTable again;
    ASSERT_TRUE(again.LoadDataFromByteArray(bytes));
    EXPECT_EQ(again.Find(1)->StartTime, 1.5f);
    // The source has no RegenCount column, so the default 1 is what was stored.
    EXPECT_EQ(again.Find(1)->RegenCount, 1);
    // The source says 20001, but row 2 has type None: its tail was not written, and the default
    // comes back.
    EXPECT_EQ(again.Find(2)->ActorIndex, 0);
    EXPECT_EQ(again.OfGroup(10).back()->ActorIndex, 20002);
}

TEST(StageTables, AStageReadsAsPeopleWriteIt) {
    StageTable stages;
    const auto faults =
        stages.LoadSource("Stage.tsv",
                          "Index\tBattleWaves\tReqItemInfo\tStageFixReward1\tStageFixReward2\tReward1\t"
                          "Mission1\tMission2\n"
                          "1\t11,12\t3:5\t1000;false;2:100,1:20\t3000;true;1:50\t11:1:10001\t"
                          "SquadLevel,5,0\tNoDie\n");
    ASSERT_EQ(faults, std::vector<std::string>());
    const StageData& stage = *stages.Find(1);
    EXPECT_EQ(stage.BattleWaves, (std::vector{11, 12}));
    EXPECT_EQ(stage.ReqItemInfo.DataIndex, 3);
    EXPECT_EQ(stage.ReqItemInfo.Count, 5);
    ASSERT_EQ(stage.StageFixRewards.size(), 2u);
    // Semicolons part score, flag and items, commas part the items: 2:100,1:20 makes two, the
    // second with count 20.
    EXPECT_EQ(stage.StageFixRewards[0].Rewards[1].Count, 20);
    EXPECT_TRUE(stage.StageFixRewards[1].IsClear);
    EXPECT_EQ(stage.Rewards[0].Value1, 10001);
    // Only two mission columns are given, yet the three default entries remain and the last is
    // None.
    ASSERT_EQ(stage.MissionDatas.size(), 3u);
    EXPECT_EQ(stage.MissionDatas[0].Value1, 5);
    EXPECT_EQ(stage.MissionDatas[1].MissionType, eStageMissionType::NoDie);
    EXPECT_EQ(stage.MissionDatas[2].MissionType, eStageMissionType::None);
    // No column names it, so the default from CommonStageData holds.
    EXPECT_EQ(stage.DropBoxGroupStart, 31);
}

TEST(StageTables, GradesPhasesAndLevelsChooseWhatIsPlayed) {
    AbilityTestStageData test;
    test.BattleWave1 = {1};
    test.BattleWave2 = {2};
    test.BattleWave5 = {5};
    // Grades 0 and 6 lie outside 1 to 5 and both fall back to the first wave.
    for (const auto& [grade, wave] : {std::pair{0, 1}, {2, 2}, {5, 5}, {6, 1}})
        EXPECT_EQ(test.BattleWavesOf(grade), std::vector{wave});

    OlympiadData olympiad;
    olympiad.Phase1BattleWaves = {1};
    olympiad.Phase4BattleWaves = {4};
    // Phase 5, unlike grade 6, stays at the last one.
    for (const auto& [phase, wave] : {std::pair{1, 1}, {4, 4}, {5, 4}})
        EXPECT_EQ(olympiad.BattleWavesOf(phase), std::vector{wave});

    StageFarmingTable trips;
    trips.LoadSource("StageFarming.tsv",
                     "Index\tStageFarmingType\tLevel\n1\tType1\t2\n2\tType2\t1\n3\tType2\t2\n");
    EXPECT_EQ(trips.OfLevel(eStageFarmingType::Type2, 2)->Index, 3);
    // Type2 has a level 1 and Type1 has a level 2, but no single row matches both.
    EXPECT_EQ(trips.OfLevel(eStageFarmingType::Type1, 1), nullptr);
}

}  // namespace
