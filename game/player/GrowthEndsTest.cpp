/*
 * Checks HasEnded and IsOfUse at the edge where growth ends. The test fills small tables, then
 * logs in twice per case, once with records at the end and once a step short, and expects the
 * item's use, and where a mission is named the ending, to flip between the two.
 */
#include "game/player/GrowthEnds.h"

#include "game/data/ProgressTables.h"
#include "game/player/TestPlayer.h"

class GrowthEndsTest : public TestPlayer {};

TEST_F(GrowthEndsTest, WhatPaysForTheLastLevelIsOfNoUseAfterIt) {
    Table("Item", R"(Index|ItemType
        1|ActorExpUp
        2|MagicStone
        3|GemLevelUp
        4|SkillLevelUp
        5|ClassLevelUpMaterial
        6|AsmodeusSeal
        7|RudevavevPoint
        8|SwordMasteryMaterial
        9|ComicsToken)");
    Table("Actor", "Index|Group|Level|AllSkillGroups\n101|100|1|900");
    Table("Skill", "Index|Group|Level\n9001|900|1\n9002|900|2");
    Table("Class", "Index|LevelUpItemIndex\n1|5");
    // Item 6 opens the course and item 7 raises it. At level 1 the course is open but below its
    // maximum of 2, so 6 is done while 7 still pays.
    Table("Curriculum", R"(Index|MaxLevel|ReqOpenItem|ReqLevelUpItem
        1|2|6:1|7:1)");
    Table("IntensiveMajor", "Index|SaveIndex|WeaponType|MaxLevel\n1|0|Sword|2");
    Table("Comics", "Index|ComicsType|ComicsOpenType|ComicsTypeValue\n1|ActorStory|BuyComics|100");

    using enum eAchievementMissionType;
    struct Case {
        int32_t Item;
        eAchievementMissionType CountedAs;
        std::string_view AtTheEnd, JustBefore;
    };
    // The card case sets a second card at 99 beside one at 100: a single unfinished card is enough
    // to keep the item of use.
    const Case cases[] = {
        {1, CharacterAllLevel, R"({"CharacterInfos":{"100":{"DataIndex":101,"Exp":300}}})",
         R"({"CharacterInfos":{"100":{"DataIndex":101,"Exp":299}}})"},
        {2, CardLevelUpCount, R"({"CardInfos":{"50":{"DataIndex":501,"Level":100}}})",
         R"({"CardInfos":{"50":{"DataIndex":501,"Level":100},"60":{"DataIndex":601,"Level":99}}})"},
        {3, GemLevelUp, R"({"GemInfos":{"70":{"Level":100}}})", R"({"GemInfos":{"70":{"Level":99}}})"},
        {4, None, R"({"CharacterInfos":{"100":{"DataIndex":101}},"SkillLevels":{"900":2}})",
         R"({"CharacterInfos":{"100":{"DataIndex":101}}})"},
        {5, None, R"({"ClassInfos":{"1":{"Level":10}}})", R"({"ClassInfos":{"1":{"Level":9}}})"},
        {6, None, R"({"CurriculumInfos":{"1":{"Level":1}}})", "{}"},
        {7, CurriculumLevelUpCount, R"({"CurriculumInfos":{"1":{"Level":2}}})",
         R"({"CurriculumInfos":{"1":{"Level":1}}})"},
        {8, IntensiveMajorEnchantTryCount, R"({"IntensiveMajorInfo":{"Levels":{"1":[2]}}})",
         R"({"IntensiveMajorInfo":{"Levels":{"1":[1]}}})"},
        {9, None, R"({"ComicsInfos":{"100":1}})", "{}"},
    };
    for (const Case& it : cases) {
        Login(it.AtTheEnd);
        EXPECT_FALSE(IsOfUse(Player, it.Item)) << it.AtTheEnd;
        // With None the expected answer is false even at the end, which HasEnded gives by its
        // default.
        EXPECT_EQ(HasEnded(Player, it.CountedAs), it.CountedAs != None) << it.AtTheEnd;
        Login(it.JustBefore);
        EXPECT_TRUE(IsOfUse(Player, it.Item)) << it.JustBefore;
        EXPECT_FALSE(HasEnded(Player, it.CountedAs)) << it.JustBefore;
    }
    // The last login was with empty records, so this is a player without cards.
    EXPECT_TRUE(IsOfUse(Player, 2)) << "who has no card yet will need it";
}
