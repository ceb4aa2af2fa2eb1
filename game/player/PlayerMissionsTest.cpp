/*
 * Checks mission counting, the order of achievements and the hero pass on a player filled through
 * login replies. A test first writes small tables as text, then sends JSON that refers to their
 * rows, and compares what Player.Missions answers with expected numbers. The tables have to come
 * before the login, since setup code such as that for curriculums drops entries whose row is
 * unknown. Two of the tests walk a list of cases, where one line holds the input and its result.
 */
#include "game/player/PlayerMissions.h"

#include "game/data/ProgressTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/TestPlayer.h"

class PlayerMissionsTest : public TestPlayer {};

TEST_F(PlayerMissionsTest, KnowsHowFarEachMissionIs) {
    // The login's Tutorial of 2 clears row 2 but not row 3, as both belong to one running number.
    // Row 104 sits in slot 2 at bit 5: that is the second entry of Tutorial2, and 32 is 1 << 5, so
    // it counts as cleared.
    Table("Tutorial", "Index|SaveSlot|SaveIndex\n2|0\n3|0\n104|2|5\n1001|-1");
    Table("Curriculum", "Index|CurriculumType|MaxLevel\n1|Battle|9\n2|Support|9");
    Reply(ePacketType::Login, R"({"NickName":"Mina","ServerTime":1700000000000,
        "CharacterInfos":{"1":{"DataIndex":106,"Exp":300,"BattleCount":8,"Story":4}},
        "EquipInfos":{"1":{"DataIndex":1,"Level":12}},"SkillLevels":{"0":1},
        "ItemInfos":{"20":{"Count":150}},"Tutorial":2,"Tutorial2":[0,32],
        "AchievementDailyInfos":{"5":3},"AchievementWeeklyInfos":{"5":30},"AchievementAggregateInfos":{"0":1,"5":300,"29":1},
        "CurriculumInfos":{"1":{"Level":4},"2":{"Level":1}},
        "StageInfos":{"4":{"ClearCount":1,"BestScore":70}},
        "IntensiveMajorInfo":{"Levels":{"2":[1,2,3]}}})");
    // ServerTime 1700000000000 is 22:13 UTC on 14 November, and Korea is nine hours ahead, so the
    // mark becomes 20231115. The login has to come first, as it brings that clock.
    Player.Missions->SetClientAchievementTime(
        eLocalSettingType::Client_OnTimeAnyEquip);  // 15 November 2023 in Korea
    Player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeClearOlympiadPhase3);

    using enum eAchievementMissionType;
    using Reset = eAchievementResetType;
    // Value changes its meaning with the mission: a hero group, a stage, a tutorial, a level or a
    // date. The curriculum cases show that opening is not a level-up: level 4 meets 3 level-ups,
    // while level 1 meets an open count of 1 but not a level-up count of 1.
    struct {
        eAchievementMissionType Mission;
        int32_t Value, Value2;
        uint32_t Current;
        Reset ResetType = Reset::Normal;
    } cases[] = {
        {CharacterLevel, 100, 0, 3},
        {CharacterLevel, 200, 0, 1},
        {CharacterEnchant, 100, 0, 6},
        {CharacterBattleCount, 100, 0, 8},
        {CharacterSkillLevelUp, 100, 0, 9},
        {CharacterSpecialWeaponLv, 100, 0, 12},
        {IsCheckCharacterStoryNode, 100, 4, 1},
        {IsCheckCharacterStoryNode, 100, 5, 0},
        {UsedStamina, 0, 0, 3, Reset::Daily},
        {UsedStamina, 0, 0, 30, Reset::Weekly},
        {UsedStamina, 0, 0, 300, Reset::None},
        {None, 0, 0, 0},
        {CharacterAllLevel, 0, 0, 0},
        {IsCheckAnyCharacterLevel, 3, 0, 1},
        {IsCheckAnyWeaponLevel, 12, 0, 1},
        {IsCheckAnyWeaponLevel, 13, 0, 0},
        {IsCheckAnyCardLevel, 1, 0, 0},
        {ClassLevel, 7, 0, 1},
        {AcademyLevel, 0, 0, 2},
        {CurriculumLevelUpCount, 0, 0, 5},
        {IsCheckCurriculumBattleLevelUpCount, 3, 0, 1},
        {IsCheckCurriculumSupportLevelUpCount, 1, 0, 0},
        {IsCheckCurriculumSupportOpenCount, 1, 0, 1},
        {IntensiveMajorLevel, 2, 0, 6},
        {IsCheckAnyIntensiveMajorLevel, 7, 0, 0},
        {IsClearSpecificStoryStage, 4, 0, 1},
        {IsCheckStoryStageBestScore, 4, 71, 0},
        {eAchievementMissionType::IsClearTutorial, 104, 2, 1},
        {eAchievementMissionType::IsClearTutorial, 104, 3, 0},
        {eAchievementMissionType::IsClearTutorial, 1001, 0, 0},
        {IsCheckNickName, 0, 0, 1},
        {Client_OnTimeAnyEquip, 20231115, 0, 1},
        {Client_OnTimeAnyEquip, 20231116, 0, 0},
        {Client_OnTimeChangeProfile, 0, 0, 1},  // no date is long ago
        {Client_OnTimeChangeProfile, 20231115, 0, 0},
        {Client_OnTimeClearOlympiadPhase, 20231115, 2, 1},
        {Client_OnTimeClearOlympiadPhase, 20231115, 4, 0},
    };
    for (const auto& it : cases) {
        // GoalValue stays unset because the current value does not depend on it; the yes-or-no
        // missions take their thresholds from TypeValue or TypeValue2.
        AchievementData row{.MissionType = it.Mission, .TypeValue = it.Value, .TypeValue2 = it.Value2};
        row.ResetType = it.ResetType;
        EXPECT_EQ(Player.Missions->GetAchievementCurrentValue(row), it.Current)
            << EnumName(it.Mission) << ' ' << it.Value;
    }
}

TEST_F(PlayerMissionsTest, AchievementsOnlyMoveForward) {
    Table("Achievement",
          "Index|Group|GroupIndex|MissionType|GoalValue\n1|7|1|GachaCount|2\n2|7|2|GachaCount|5\n"
          "3|8|1|NormalEquipGachaCount|1");
    Login(R"({"AchievementInfos":{"7":2,"8":4},"AchievementAggregateInfos":{"13":1,"32":6}})");
    EXPECT_TRUE(Player.Missions->IsCompleteAchievement(*Player.Missions->GetAchievementData(1)));
    // Completing the first again is refused, as group 7 already stands at 2. Repeating the second
    // is accepted and leaves the progress where it was.
    EXPECT_FALSE(Player.Missions->SetupCompleteAchievement(*Player.Missions->GetAchievementData(1)));
    EXPECT_TRUE(Player.Missions->SetupCompleteAchievement(*Player.Missions->GetAchievementData(2)));
    EXPECT_EQ(Player.Data.Achievement.GetGroupProgress(7), 2);
    EXPECT_EQ(Player.Data.Achievement.GetGroupProgress(8), 0);  // it has no fourth

    // Counted, but not shown.
    EXPECT_EQ(Player.Missions->GetAchievementCurrentValue(3), 6u);
    EXPECT_EQ(Player.Missions->GetAchievementProgress(8).Current, 0u);

    // The aggregate count was 1 at login and becomes 1 + 10 = 11. The weekly count had no entry,
    // so it starts from 0 and gives 10.
    Player.Missions->AddAchievementValueByClientSide(eAchievementMissionType::GachaCount, 10);
    EXPECT_EQ(Player.Missions->GetAchievementProgress(7).Current, 11u);
    EXPECT_EQ(Player.Data.Achievement.GetWeeklyMissionInfoValue(eAchievementMissionType::GachaCount), 10u);
}

TEST_F(PlayerMissionsTest, AHerosPassRisesWithItsAchievements) {
    Table("Common", "Index|ActorPassExp\n1|10");
    Table("ActorPass", "Index|Reward1Infos\n100|1:1, 1:1, 1:1, 1:1, 1:1");
    // One to five achievements of group 1 add up to 49, 50, 299, 300 and 1200. At 10 a level that
    // is 4, 5, 29 and 30, and the last is held at 35 instead of 120. Rows 6 and 7 must add
    // nothing: one is for hero group 200, the other is no hero's mission although its TypeValue is
    // 100.
    Table("Achievement", R"(Index|Group|GroupIndex|MissionType|TypeValue|GoalValue|Score
        1|1|1|CharacterLevel|100|2|49
        2|1|2|CharacterLevel|100|2|1
        3|1|3|CharacterLevel|100|2|249
        4|1|4|CharacterLevel|100|2|1
        5|1|5|CharacterLevel|100|2|900
        6|2|1|CharacterLevel|200|2|900
        7|3|1|UsedStamina|100|2|900)");
    // A mark is the next pass level to take, and a Mark2 of 0 offers nothing. ActorPass has five
    // rewards, so mark 5 waits for level 5, and mark 6 means that all are taken, even at level 29.
    // The grade rises once in five levels, up to 6.
    struct {
        int32_t Completed, Mark1, Mark2, Exp, Level, Grade;
        bool IsGetable;
    } cases[] = {
        {1, 0, 0, 0, 4, 0, true},     {1, 4, 0, 0, 4, 0, true},
        {1, 5, 0, 0, 4, 0, false},    {1, 5, 4, 0, 4, 0, true},
        {1, 5, 5, 0, 4, 0, false},    {2, 5, 0, 0, 5, 1, true},
        {3, 6, 0, 0, 29, 5, false},   {4, 6, 0, 0, 30, 6, false},
        {4, 6, 0, 100, 30, 6, true},  // an achievement waits
        {5, 6, 0, 100, 35, 6, false},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(&it - cases);
        // Groups 2 and 3 are finished too, so their 900 points would show in the level if they
        // were counted.
        Login(R"({"CharacterInfos":{"1":{"DataIndex":101}},"AchievementInfos":{"2":1,"3":1}})");
        Player.Missions->SetupAchievementComplete({{1, it.Completed}});
        CharacterInfo& hero = *Player.Heroes->GetCharacterInfoByGroup(100);
        hero.Pass1Geted = it.Mark1;
        hero.Pass2Geted = it.Mark2;
        // An Exp of 100 is enough for the goal of 2. With four achievements completed the fifth
        // can then be taken; with five nothing is left.
        hero.Exp = uint32_t(it.Exp);
        EXPECT_EQ(Player.Missions->GetCharacterPassLevel(hero), it.Level);
        EXPECT_EQ(Player.Missions->GetCharacterTotalTestGrade(hero), it.Grade);
        EXPECT_EQ(Player.Missions->IsCharacterTotalTestGetable(hero), it.IsGetable);
    }
}
