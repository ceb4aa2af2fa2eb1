/*
 * Describes the rows of the special battle modes and of the hero stories, and the tables that hold
 * them. The stages of the ability test, the olympiad and farming build on CommonStageData, so a
 * battle can take them like any other stage, while seasons and story places are plain rows. Grades
 * and phases are spread over numbered fields, and accessors turn the number into the right field.
 * Farming levels are rows of their own, found by type and level.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/data/StageTables.h"

// A season of the ability test. Index is its number.
struct AbilityTestData {
    int32_t Index = 0;
    std::string StartTime;
    std::string EndTime;
    std::string Name;
    std::string Explain;
    std::string IconSprite;
    std::string BGSprite;
    std::vector<int32_t> GradeMaxScoreList;  // by grade; entry 0 is not used
    std::vector<int32_t> StageIndexList;
    ItemInfo RewardGrade1;
    ItemInfo RewardGrade2;
    ItemInfo RewardGrade3;
    ItemInfo RewardGrade4;
    ItemInfo RewardGrade5;

    // The reward of grade g is entry g - 1 here, unlike GradeMaxScoreList, where it is entry g.
    // The pointers lead into this row: those taken from a copy end with the copy.
    std::array<const ItemInfo*, 5> GradeRewards() const {
        return {&RewardGrade1, &RewardGrade2, &RewardGrade3, &RewardGrade4, &RewardGrade5};
    }

    FIELDS(Index, StartTime, EndTime, Name, Explain, IconSprite, BGSprite, GradeMaxScoreList, StageIndexList,
           RewardGrade1, RewardGrade2, RewardGrade3, RewardGrade4, RewardGrade5)
};
class AbilityTestTable : public BaseTable<AbilityTestData> {};

// One stage of the ability test, with waves and recommended points once for each of five grades. A
// further grade needs its fields, their names in FIELDS_OF and a place in both accessors.
struct AbilityTestStageData : CommonStageData {
    std::string Name;
    int32_t BossActorGroup = 0;
    ItemInfo RewardInfo;
    int32_t ReqScore = 0;
    std::string Address;
    std::vector<int32_t> BattleWave1;
    std::vector<int32_t> BattleWave2;
    std::vector<int32_t> BattleWave3;
    std::vector<int32_t> BattleWave4;
    std::vector<int32_t> BattleWave5;
    int32_t BattleWave1RecommendBattlePoint = 0;
    int32_t BattleWave2RecommendBattlePoint = 0;
    int32_t BattleWave3RecommendBattlePoint = 0;
    int32_t BattleWave4RecommendBattlePoint = 0;
    int32_t BattleWave5RecommendBattlePoint = 0;

    // By the player's grade, 1 to 5; any other counts as 1.
    const std::vector<int32_t>& BattleWavesOf(int grade) const;
    // Goes by the same rule, so it fits the waves of that grade: 2 gives
    // BattleWave2RecommendBattlePoint, 0 or 6 the first.
    int32_t RecommendBattlePointOf(int grade) const;

    // Names only what this struct adds; the shared columns come from CommonStageData.
    FIELDS_OF(CommonStageData, Name, BossActorGroup, RewardInfo, ReqScore, Address, BattleWave1, BattleWave2,
              BattleWave3, BattleWave4, BattleWave5, BattleWave1RecommendBattlePoint,
              BattleWave2RecommendBattlePoint, BattleWave3RecommendBattlePoint, BattleWave4RecommendBattlePoint,
              BattleWave5RecommendBattlePoint)
};
class AbilityTestStageTable : public BaseTable<AbilityTestStageData> {};

ENUM(eCharacterStoryStageNodeType, int32_t, Talk = 0, Battle, ExBattle)
ENUM(eCharacterStoryUnlockConditionType, int32_t, None = 0, CharacterLevel, CharacterBattlePoint,
     CharacterBattlePassLevel, IntensiveMajorLevel, ClearQuest)

// One place on the map of a hero's story.
struct CharacterStoryStageData {
    int32_t Index = 0;
    int32_t Group = 0;  // the hero's
    int32_t NodeIndex = 0;
    float PosX = 0;
    float PosY = 0;
    eCharacterStoryStageNodeType NodeType = eCharacterStoryStageNodeType::Talk;
    int32_t NodeValue1 = 0;  // the talk, or the stage to fight
    std::string NodeName;
    std::string Title;
    std::string BgSprite;
    std::vector<ItemInfo> RewardInfos;
    eCharacterStoryUnlockConditionType UnlockConditionType = eCharacterStoryUnlockConditionType::None;
    // How this and the next value are to be read hangs on UnlockConditionType, so the three change
    // together.
    int32_t UnlockConditionValue1 = 0;
    int32_t UnlockConditionValue2 = 0;

    // Empty rewards are dropped once the columns are read, so a position in RewardInfos need not
    // match the one in the source.
    void WhenColumnsRead() { DropEmptyItems(RewardInfos); }

    FIELDS(Index, Group, NodeIndex, PosX, PosY, NodeType, NodeValue1, NodeName, Title, BgSprite, RewardInfos,
           UnlockConditionType, UnlockConditionValue1, UnlockConditionValue2)
};
// Grouped by hero, so one group is the whole map of one story.
class CharacterStoryStageTable : public GroupTable<CharacterStoryStageData> {};

// A boss of the olympiad, fought in four phases.
struct OlympiadData : CommonStageData {
    std::string StartTime;
    std::string EndTime;
    std::string BossBackgroundSprite;
    int32_t BossActorGroup = 0;
    std::string StageAddress;
    std::vector<int32_t> Phase1BattleWaves;
    std::vector<int32_t> Phase2BattleWaves;
    std::vector<int32_t> Phase3BattleWaves;
    std::vector<int32_t> Phase4BattleWaves;
    // The skill groups are split by phase like the waves, but have no accessor; who picks one must
    // hold the phase within 1 to 4 as the methods below do.
    std::vector<int32_t> Phase1StageSkillGroups;
    std::vector<int32_t> Phase2StageSkillGroups;
    std::vector<int32_t> Phase3StageSkillGroups;
    std::vector<int32_t> Phase4StageSkillGroups;
    int32_t Phase1RecommendBattlePoint = 0;
    int32_t Phase2RecommendBattlePoint = 0;
    int32_t Phase3RecommendBattlePoint = 0;
    int32_t Phase4RecommendBattlePoint = 0;
    int32_t DailyClearAchievementGroup = 0;
    int32_t DailyScoreAchievementGroup = 0;
    int32_t WeeklyAchievementGroup = 0;  // its progress sets the phase

    // By phase, 1 to 4; beyond the last it stays that one.
    static constexpr int PhaseCount = 4;
    // A phase below 1 counts as 1. The reference leads into this row and must not outlive it.
    const std::vector<int32_t>& BattleWavesOf(int phase) const;
    int32_t RecommendBattlePointOf(int phase) const;
    // Static, since the factor depends on the phase alone: 3, 7, 12 and 20 for phases 1 to 4.
    static int32_t ScoreFactorOf(int phase);

    FIELDS_OF(CommonStageData, StartTime, EndTime, BossBackgroundSprite, BossActorGroup, StageAddress,
              Phase1BattleWaves, Phase2BattleWaves, Phase3BattleWaves, Phase4BattleWaves, Phase1StageSkillGroups,
              Phase2StageSkillGroups, Phase3StageSkillGroups, Phase4StageSkillGroups, Phase1RecommendBattlePoint,
              Phase2RecommendBattlePoint, Phase3RecommendBattlePoint, Phase4RecommendBattlePoint,
              DailyClearAchievementGroup, DailyScoreAchievementGroup, WeeklyAchievementGroup)
};
class OlympiadTable : public BaseTable<OlympiadData> {};

ENUM(eStageFarmingType, int32_t, None = 0, Type1, Type2, Type3)

struct StageFarmingData : CommonStageData {
    std::string Name;
    std::vector<int32_t> BattleWaves;
    eStageFarmingType StageFarmingType = eStageFarmingType::None;
    ItemInfo ReqItemInfo;
    std::vector<ItemInfo> Rewards;
    std::string Address;
    std::string TeacherPortrait;
    // Together with StageFarmingType this is what OfLevel searches by; Index plays no part there.
    int32_t Level = 0;
    int32_t RecommendBattlePoint = 0;
    std::vector<int32_t> ShowDatas;  // items shown as possible rewards

    // The lesson whose clearing opens this level; the first level opens with farming itself.
    std::optional<int32_t> OpeningStage() const {
        // Level 2 gives 2 * 10 - 9 = 11 and level 3 gives 21, so each further level waits for ten
        // more lessons. Level 1 and anything below give nothing, which callers must check before
        // they use the value.
        return Level > 1 ? std::optional(Level * 10 - 9) : std::nullopt;
    }

    // Rewards is read from a column called Reward. The other fields go by their member names, so
    // renaming one also changes the column that it reads.
    FIELDS_OF(CommonStageData, Name, BattleWaves, StageFarmingType, ReqItemInfo, Column(Rewards, "Reward"),
              Address, TeacherPortrait, Level, RecommendBattlePoint, ShowDatas)
};
class StageFarmingTable : public BaseTable<StageFarmingData> {
public:
    // Nothing when the type has no such level.
    const StageFarmingData* OfLevel(eStageFarmingType type, int32_t level) const;
};
