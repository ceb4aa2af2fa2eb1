/*
 * Checks progress through the calls and replies that feed it: farming level, rankings, mastery and
 * comics. Table gives a test its own rows, Login and Reply hand in JSON as the server would send
 * it, and Clock.Now moves time on by seconds. Player.Progress is then asked for answers that rest
 * on those rows, the stored records and the clock.
 */
#include "game/player/PlayerProgress.h"

#include "game/data/ProgressTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/TestPlayer.h"

class PlayerProgressTest : public TestPlayer {};

TEST_F(PlayerProgressTest, LessonsOpenFieldTripsAndHeroesStoriesDoNot) {
    Table("Stage", "Index|IsCharacterStory\n10\n11\n20\n21\n2001|true");
    // Stage 2001 is cleared, but as a character story it leaves the level at 1.
    Player.Progress->SetupStageInfo(2001, 500, 1);
    Player.Progress->SetupStageInfo(21, 900, 0);  // played and lost
    EXPECT_EQ(Player.Progress->GetFarmingStageMaxLevel(), 1);
    // Clearing 11 and 21 raises the level by one each, while 10 and 20 leave it as it was.
    for (const auto [stage, level] : {std::pair{10, 1}, {11, 2}, {20, 2}, {21, 3}}) {
        Player.Progress->SetupStageInfo(stage, 500, 1);
        EXPECT_EQ(Player.Progress->GetFarmingStageMaxLevel(), level) << stage;
    }
}

TEST_F(PlayerProgressTest, RankingsAreKeptForAnHour) {
    Reply(ePacketType::GetLeaderBoard, R"({"Index":4,"Infos":[{"NickName":"B","Score":9},{"NickName":"A"}]})");
    Reply(ePacketType::GetLeaderBoardOlympiad,
          R"({"Index":4,"Infos":[],"Owner":{"DeckCharacterInfos":{"2":{"DataIndex":101,"Skin":5}}}})");
    Clock.Now += 3599;
    EXPECT_EQ(Player.Progress->GetLeaderboardInfo(4)->front().NickName, "B");
    EXPECT_EQ(Player.Progress->GetLeaderboardOlympiadInfo(4)->OwnerInfo->DeckCharacterInfos.at(2).Skin, 5);
    EXPECT_EQ(Player.Progress->GetLeaderboardInfo(6), nullptr);
    // At 3600 seconds both rankings count as outdated; at 3599 they were still given.
    Clock.Now += 1;
    EXPECT_EQ(Player.Progress->GetLeaderboardInfo(4), nullptr);
    EXPECT_EQ(Player.Progress->GetLeaderboardOlympiadInfo(4), nullptr);
    // Null infos bring no rows of their own, yet they renew the fetch: the two rows from before
    // can be read again.
    Reply(ePacketType::GetLeaderBoard, R"({"Index":4,"Infos":null})");
    EXPECT_EQ(Player.Progress->GetLeaderboardInfo(4)->size(), 2u);
}

TEST_F(PlayerProgressTest, MasteryGetsHarderAndOpensTeachers) {
    // Teacher 1 needs more than teacher 2, so picking the highest open index would give 2 before
    // and after, and miss the news.
    Table("Teacher", "Index|IsIntensiveMajorTeacher|RequiredIntensiveMajorLevel\n2|1|0\n1|1|80\n3|0|0");
    Login(R"({"IntensiveMajorInfo":{"Levels":{"1":[0,78,0,0,0,0,0,0]}}})");
    const IntensiveMajorInfo& major = Player.Data.IntensiveMajor;
    Player.Progress->SetupIntensiveMajorEnchant(1, {1, 1});  // not all slots
    Player.Progress->SetupIntensiveMajorEnchant(6, {1, 1, 1, 1, 1, 1, 1, 1});
    Player.Progress->SetupIntensiveMajorEnchant(1, {0, 1, 0, 0, 0, 0, 0, 0});
    EXPECT_FLOAT_EQ(major.GetEnchantChance(eWeaponType::Sword, 0), 1);
    EXPECT_FLOAT_EQ(major.GetEnchantChance(eWeaponType::Sword, 1), 0.03f);
    // The total is 78 + 1 = 79, one short of teacher 1. Had either of the first two calls counted,
    // it would have passed 80.
    EXPECT_FALSE(Player.Progress->IsIntensiveMajorTeacherNew());

    // The news outlasts a refresh.
    Reply(ePacketType::AccountGet, R"({"IntensiveMajorInfo":{"Levels":{"1":[0,79],"2":[1]}}})");
    EXPECT_TRUE(Player.Progress->IsIntensiveMajorTeacherNew());
    Player.Progress->SetLastIntensiveMajorTeacherOpenLevel();
    EXPECT_FALSE(Player.Progress->IsIntensiveMajorTeacherNew());
}

TEST_F(PlayerProgressTest, ComicsOpenByStageOrPurchase) {
    Login(R"({"StageInfos":{"4":{"ClearCount":1}},"ComicsInfos":{"100":3}})");
    using enum eComicsType;
    EXPECT_TRUE(Player.Progress->IsActiveComicsData({.ComicsType = MainStory, .ComicsOpenValue = 4}));
    EXPECT_FALSE(Player.Progress->IsActiveComicsData({.ComicsType = MainStory, .ComicsOpenValue = 6}));
    // Record 100 holds 3, which opens comic 3 of that actor but not comic 4.
    EXPECT_TRUE(
        Player.Progress->IsActiveComicsData({.Index = 3, .ComicsType = ActorStory, .ComicsTypeValue = 100}));
    EXPECT_FALSE(
        Player.Progress->IsActiveComicsData({.Index = 4, .ComicsType = ActorStory, .ComicsTypeValue = 100}));
}
