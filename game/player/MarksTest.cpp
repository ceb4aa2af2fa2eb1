/*
 * Logs made-up accounts in against small made-up tables and checks which contents are locked and
 * which dots are on. Most checks go through Expect, which takes pairs of accounts that differ in
 * little more than the rule under test, so a pair pins the exact number or moment at which a dot
 * turns. All logins within one test reach the same ContentLocks and Marks, so answers kept from an
 * earlier account must give way to the next. The last test looks at that keeping itself, by
 * changing the account, the settings and the clock one at a time.
 */
#include "game/player/Marks.h"

#include "game/core/IConfirmBox.h"
#include "game/net/PacketTypes.h"
#include "game/player/ContentLocks.h"
#include "game/player/PlayerData.h"
#include "game/player/TestPlayer.h"

namespace {

// Remembers the latest message as "title: text" instead of showing it. A new message replaces the
// old one, and nothing here clears it.
struct Box : IConfirmBox {
    std::string Shown;
    Task<> OpenConfirm(std::string title, std::string text) override {
        Shown = title + ": " + text;
        co_return;
    }
    // Recorded in the same way, so a test can't tell which of the two boxes was asked for.
    Task<> OpenConfirmOverlay(std::string title, std::string text) override { return OpenConfirm(title, text); }
};

class MarksTest : public TestPlayer {
protected:
    // The {0} is filled with a stage or a rank, as in "Clear stage 4".
    MarksTest() {
        Table("Text", R"(Index|en
            UI_ContentLock|Locked
            UI_ContentLock_Content|Clear stage {0}
            UI_ContentLock_Rank|Reach rank {0})");
        // Accounts hold finished tutorials as bits, with SaveIndex as the place of the bit: a
        // Tutorial2 of [1] finishes 104, [16] finishes 117, and [63] all six.
        Table("Tutorial", "Index|SaveSlot|SaveIndex\n104|1|0\n111|1|1\n112|1|2\n115|1|3\n117|1|4\n118|1|5");
    }

    // Two accounts, as alike as can be, of which the second has the dot.
    struct Case {
        eReddotType Type;
        // Both are whole JSON objects, with their braces. Where the common part ends in a comma,
        // they need at least one member of their own.
        std::string Off, On;
    };
    // What all of them have in common goes before each.
    void Expect(std::initializer_list<Case> cases, const std::string& common = "") {
        // The common part goes in behind the opening brace: substr(1) drops the account's own
        // brace, and a new one is put before the common part. A common part that isn't empty
        // therefore has to end in a comma.
        for (const Case& it : cases) {
            Login("{" + common + it.Off.substr(1));
            // The type and the account are printed because each pair fails on the same line of
            // code.
            EXPECT_FALSE(Dots.IsOn(it.Type)) << EnumName(it.Type) << it.Off;
            Login("{" + common + it.On.substr(1));
            EXPECT_TRUE(Dots.IsOn(it.Type)) << EnumName(it.Type) << it.On;
        }
    }

    // These three are built in the order in which they stand: Locks takes the box, and Dots takes
    // Locks. Keep that order when adding members.
    Box Told;
    ContentLocks Locks{Player, Told};
    Marks Dots{Player, Locks, Settings};
};

}  // namespace

TEST_F(MarksTest, ContentsOpenWithTheirConditionAndTutorial) {
    using enum eContentsType;
    struct {
        eContentsType Content;
        const char* Account;
        // The first counts the tutorial too, the second only the condition. With stage 4 cleared
        // but its tutorial open, Farming is locked while its condition is not.
        bool IsLocked, IsConditionLocked;
        // What TryEnter tells the player, empty if it lets them in. Where only the tutorial is
        // lacking, the message still names the condition.
        const char* Message;
    } cases[] = {
        {Farming, R"({"Tutorial2":[1]})", true, true, "Locked: Clear stage 4"},
        {Farming, R"({"StageInfos":{"4":{"ClearCount":1}}})", true, false, "Locked: Clear stage 4"},
        {Farming, R"({"StageInfos":{"4":{"ClearCount":1}},"Tutorial2":[1]})", false, false, ""},
        {Olympiad, "{}", true, true, "Locked: Clear stage 10"},
        {Curriculum, R"({"ItemInfos":{"20":{"Count":99}},"Tutorial2":[16]})", true, true, "Locked: Reach rank D"},
        {Curriculum, R"({"ItemInfos":{"20":{"Count":100}},"Tutorial2":[16]})", false, false, ""},
        {Dormitory, "{}", false, false, ""},
    };
    for (const auto& it : cases) {
        Login(it.Account);
        // Otherwise a content that opens would seem to have shown the message of the case before
        // it.
        Told.Shown.clear();
        EXPECT_EQ(Locks.IsLockContents(it.Content), it.IsLocked) << it.Account;
        EXPECT_EQ(Locks.IsLockContents(it.Content, true), it.IsConditionLocked) << it.Account;
        // TryEnter returns true when the content is open, the opposite of IsLocked. It has to run
        // before Shown is read, as the other two questions aren't expected to show anything.
        EXPECT_NE(Locks.TryEnter(it.Content), it.IsLocked);
        EXPECT_EQ(Told.Shown, it.Message);
    }
}

TEST_F(MarksTest, LightUpForWhatCanBeTakenOrSeen) {
    // Row 1 is done at 10, so a count of 9 under key 5 stays dark. Once group 1 stands in
    // AchievementInfos its reward is taken, and 10 doesn't light the dot either; an entry for
    // group 2 changes nothing for it.
    Table("Achievement", R"(Index|Group|GroupIndex|MissionType|TypeValue|GoalValue|ResetType|IsAccumulate
        1|1|1|UsedStamina|0|10|Daily|0
        2|2|1|IsCheckNickName|0|1|Weekly|0
        3|3|1|ClearStoryStage|0|0|Normal|1)");
    // The accounts below have 20 of item 1 each. One of item 30 is too few and two are enough, so
    // a factor of 1 doesn't mean a price of 1.
    Table("Class", "Index|LevelUpItemIndex|LevelUpCurrencyFactor|LevelUpGoldFactor\n1|30|1|10");
    // Three days, of which the accounts have taken one. The next can be taken from GetableTime
    // itself on: at 100 the dot is on for 100 and off for 101.
    Table("Attendance", R"(Index|RewardInfos
        5|[{"DataIndex":1},{"DataIndex":1},{"DataIndex":1}])");
    // With Fixed at 1 the reward for 10 points is taken, and the next waits for 20: a best score
    // of 19 is off, 20 is on.
    Table("Stage", R"(Index|StageFixReward1|StageFixReward2
        4|{"Score":10}|{"Score":20})");
    // Two steps of one pass. Only stage 4 is cleared below, so the second step, at stage 6, can't
    // be what lights the dot.
    Table("StoryStagePass", R"(Index|Rewards1|Rewards2
        1|{"StageIndex":4}|{"StageIndex":6})");
    // The limit is in hours and the accounts' times in milliseconds: a start at 100 is over at 100
    // + 3600000 = 3600100, and one millisecond earlier the dot is still off.
    Table("Teacher", "Index|MaxIntensiveMajorTime\n8|1");
    // The only major for this weapon, so a 2 in place 0 of Levels makes it complete, and a 1
    // leaves something to do.
    Table("IntensiveMajor", "Index|SaveIndex|WeaponType|MaxLevel\n1|0|Sword|2");
    // Row 1 waits for its ExpireTime, row 2 may be had once, and row 3 three times a day, for
    // which CountR is decisive and not the total in Count. Row 4 is free and never bought, but its
    // time is over; were its dates ignored, NormalPackageShopFree would stay on after row 2 is
    // bought.
    Table(
        "Shop",
        R"(Index|ShopIndex|ItemInfos|StoreType|CurrencyType|PackageType|BuyItemCoolTime|LimitCount|ResetTiming|StartTime|EndTime
        1|1|90:10|Google|Ad|None|60|0|None
        2|2||Google|Free|Normal|0|1|None
        3|3|1:10|Google|Ad|None|0|3|Daily
        4|4||Google|Free|Normal|0|1|None|19600101|19600102)");
    // The first reward names a shop entry and the second doesn't. Only when Geted is 1 is the one
    // without a shop entry next, and the dot goes on.
    Table("RollingOffer", R"(Index|Reward0|Reward1
        1|[{"DataIndex":1,"ShopIndex":5}]|[{"DataIndex":1}])");

    using enum eReddotType;
    // Mind the edges of time: what becomes available at 100 is there at 100, while a mail that
    // expires at 100 is already gone at 100 and has to last until 101 to count.
    Expect({
        {AchievementDaily, R"({"AchievementDailyInfos":{"5":9}})", R"({"AchievementDailyInfos":{"5":10}})"},
        {AchievementDaily, R"({"AchievementDailyInfos":{"5":10},"AchievementInfos":{"1":1}})",
         R"({"AchievementDailyInfos":{"5":10},"AchievementInfos":{"2":1}})"},
        {ClassLevelUp, R"({"ItemInfos":{"1":{"Count":20},"30":{"Count":1}}})",
         R"({"ItemInfos":{"1":{"Count":20},"30":{"Count":2}}})"},
        {StageStoryFixReward, R"({"StageInfos":{"4":{"BestScore":19,"Fixed":1}}})",
         R"({"StageInfos":{"4":{"BestScore":20,"Fixed":1}}})"},
        // The free track is taken, the other one isn't bought.
        {StoryStagePass, R"({"StageInfos":{"4":{"ClearCount":1}},"StoryStagePassInfos":{"1":{"Geted1":2}}})",
         R"({"StageInfos":{"4":{"ClearCount":1}},"StoryStagePassInfos":{"1":{"Geted1":2,"Geted2":1}}})"},
        {Attendance5, R"({"ServerTime":100,"Attendance5":{"DataIndex":5,"Geted":1,"GetableTime":101}})",
         R"({"ServerTime":100,"Attendance5":{"DataIndex":5,"Geted":1,"GetableTime":100}})"},
        {NormalShopAdDia, R"({"ServerTime":100,"IAPShopPurchaseInfos":{"1":{"ExpireTime":101}}})", "{}"},
        {NormalShopAdGold, R"({"IAPShopPurchaseInfos":{"3":{"Count":9,"CountR":3}}})",
         R"({"IAPShopPurchaseInfos":{"3":{"Count":9,"CountR":2}}})"},
        {NormalPackageShopFree, R"({"IAPShopPurchaseInfos":{"2":{"Count":1}}})", "{}"},
        {RollingOffer, R"({"RollingOfferInfos":{"1":{"EndTime":1e12}}})",
         R"({"RollingOfferInfos":{"1":{"EndTime":1e12,"Geted":1}}})"},
        {Mail, R"({"ServerTime":100,"MailInfos":{"1":{"ExpireTime":100}}})",
         R"({"ServerTime":100,"MailInfos":{"1":{"ExpireTime":101}}})"},
        {Attendance28, "{}", R"({"ServerTime":100,"Attendance28":{"DataIndex":5,"GetableTime":100}})"},
        {IntensiveMajorTime, R"({"ServerTime":3600099,"IntensiveMajorInfo":{"StartTime":100,"Teacher":8}})",
         R"({"ServerTime":3600100,"IntensiveMajorInfo":{"StartTime":100,"Teacher":8}})"},
        {IntensiveMajor, R"({"ItemInfos":{"21":{"Count":29}}})", R"({"ItemInfos":{"21":{"Count":30}}})"},
        // Neither is of any use once the major is complete.
        {IntensiveMajor, R"({"ItemInfos":{"21":{"Count":30}},"IntensiveMajorInfo":{"Levels":{"1":[2]}}})",
         R"({"ItemInfos":{"21":{"Count":30}},"IntensiveMajorInfo":{"Levels":{"1":[1]}}})"},
        {IntensiveMajorTime,
         R"({"ServerTime":3600100,"IntensiveMajorInfo":{"StartTime":100,"Teacher":8,"Levels":{"1":[2]}}})",
         R"({"ServerTime":3600100,"IntensiveMajorInfo":{"StartTime":100,"Teacher":8,"Levels":{"1":[1]}}})"},
    });
    // Missions without a goal would never go out.
    Login(R"({"NickName":"Mina"})");
    // The account has a nickname, and row 3 asks for 0, which is reached without doing anything.
    // Still neither dot may be on.
    EXPECT_FALSE(Dots.IsOn(AchievementWeekly));
    EXPECT_FALSE(Dots.IsOn(AchievementAggregate));
}

TEST_F(MarksTest, LightUpInTheAcademyAndThePasses) {
    Table("Item", "Index|ItemType\n1|Gold\n20|AcademyPoint\n30|MagicStone\n40|RandomBox\n301|ActorExpUp");
    // Ten points a level: 19 is level 1 and 20 is level 2, which is what makes the second reward
    // available when Getd1 is 1.
    Table("Common", "Index|BattlePassExp\n1|10");
    // The type decides whose dot a mission lights. Row 2 is weekly but belongs to the battle pass,
    // so a count under key 5 leaves AchievementWeekly off, while key 13 completes row 3. Row 4
    // accumulates and reads the aggregate counts, not the weekly ones.
    Table("Achievement", R"(Index|Group|GroupIndex|AchievementType|MissionType|GoalValue|ResetType|IsAccumulate
        1|1|1|Normal|AcademyLevel|2|Normal|0
        2|2|1|BattlePass|UsedStamina|1|Weekly|0
        3|3|1|Normal|GachaCount|1|Weekly|0
        4|4|1|GameEvent|GachaCount|1|Normal|1)");
    // Two rewards, so a Getd1 of 2 leaves none on the first track, and only a finished mission can
    // light the dot. That ends at 650 points, or 65 levels of 10; at 649 it still counts.
    Table("BattlePass", "Index|Season|Reward1Infos\n1|1|1:1, 1:1");
    // The reward waits for the second rank, which 100 of item 20 reach and 99 don't.
    Table("AcademyPass", "Index|Rewards1\n1|{\"AcademyIndex\":2}");
    // Row 2 can't be opened before row 1, even with the item it costs in hand. Row 1 stops at
    // level 2, so having the 5 for another level no longer matters there.
    Table("Curriculum", R"(Index|CurriculumType|MaxLevel|ReqOpenItem|ReqLevelUpItem|ReqUnlockCurriculumIndex
        1|Battle|2|30:1|1:5|0
        2|Support|2|30:1|1:5|1)");
    // The dot needs a card of both groups; group 50 alone isn't enough.
    Table("CharacterBook", "Index|CardGroups\n1|[50,60]");

    using enum eReddotType;
    Expect({
        {AchievementWeekly, R"({"AchievementWeeklyInfos":{"5":1}})", R"({"AchievementWeeklyInfos":{"13":1}})"},
        {AchievementAggregate, R"({"AchievementWeeklyInfos":{"13":1}})",
         R"({"AchievementAggregateInfos":{"13":1}})"},
        {AcademyRankupReward, R"({"ItemInfos":{"20":{"Count":99}}})", R"({"ItemInfos":{"20":{"Count":100}}})"},
        {AcademyPass, R"({"ItemInfos":{"20":{"Count":99}}})", R"({"ItemInfos":{"20":{"Count":100}}})"},
        {BattlePass, R"({"BattlePassInfos":{"Season":1,"Exp":19,"Getd1":1}})",
         R"({"BattlePassInfos":{"Season":1,"Exp":20,"Getd1":1}})"},
        {BattlePass, R"({"BattlePassInfos":{"Season":1,"Exp":10,"Getd1":1,"Getd2":1,"IsOpen1":true}})",
         R"({"BattlePassInfos":{"Season":1,"Exp":10,"Getd1":1,"Getd2":1,"IsOpen2":true}})"},
        // At the last level missions are of no more use.
        {BattlePass, R"({"BattlePassInfos":{"Season":1,"Exp":650,"Getd1":2},"AchievementWeeklyInfos":{"5":1}})",
         R"({"BattlePassInfos":{"Season":1,"Exp":649,"Getd1":2},"AchievementWeeklyInfos":{"5":1}})"},
        {CurriculumBattle, R"({"CurriculumInfos":{"1":{"Level":2}},"ItemInfos":{"1":{"Count":5}}})",
         R"({"CurriculumInfos":{"1":{"Level":1}},"ItemInfos":{"1":{"Count":5}}})"},
        {CurriculumSupport, R"({"ItemInfos":{"30":{"Count":1}}})",
         R"({"ItemInfos":{"30":{"Count":1}},"CurriculumInfos":{"1":{"Level":1}}})"},
        {Collection, R"({"CardInfos":{"50":{"DataIndex":501}}})",
         R"({"CardInfos":{"50":{"DataIndex":501},"60":{"DataIndex":601}}})"},
        {Character, R"({"CharacterInfos":{"1":{"DataIndex":101,"Exp":300}},"ItemInfos":{"301":{"Count":1}}})",
         R"({"CharacterInfos":{"1":{"DataIndex":101,"Exp":299}},"ItemInfos":{"301":{"Count":1}}})"},
        {CurrencyList, R"({"ItemInfos":{"40":{"Count":0}}})", R"({"ItemInfos":{"40":{"Count":1}}})"},
    });

    Login(R"({"DormitoryMainInfos":{"StartTime":1000}})");
    // No login and no setting comes between the two checks, so only the turn of a second can renew
    // the kept answer. The start at 1000 puts the two moments on either side of one.
    At({1000 + OneDay - 1});
    EXPECT_FALSE(Dots.IsOn(DormitoryReward));
    At({1000 + OneDay});
    EXPECT_TRUE(Dots.IsOn(DormitoryReward));
}

TEST_F(MarksTest, LightUpInTheShops) {
    // Rows 2 and 4 differ only in SpecialActorGacha, which keeps row 4 from lighting the dot by
    // itself. Row 3 is paid for by watching an ad, so having it doesn't count as a first purchase.
    Table(
        "Shop",
        R"(Index|ShopIndex|ItemInfos|StoreType|CurrencyType|PackageType|Duration|LimitCount|BuyItemCoolTime|SpecialActorGacha
        1|1||Google|RealCash|StudentID|30|0|0|
        2|2||Google|RealCash|Special|1|1|0|
        3|3|1:10|Google|Ad|None|0|0|60|
        4|4||Google|RealCash|Special|1|1|0|true)");
    Table("Achievement", "Index|Group|GroupIndex|MissionType|GoalValue\n1|7011|1|AcademyLevel|1");
    Table("Attendance", "Index|RewardInfos\n5|1:1, 1:1");
    // Banner 2 still has its one ad, but it ended before the server time used below. If it
    // counted, using up both ads of banner 1 wouldn't put the dot out.
    Table("GachaMain", "Index|DailyAdGacha|StartTime|EndTime\n1|2\n2|1|19700101|19700102");

    using enum eReddotType;
    // Left open on purpose: a case either adds a field to this purchase or closes it, and three
    // braces end the purchase, the list and the account.
    const std::string student = R"({"IAPShopPurchaseInfos":{"1":{"Count":1,"ExpireTime":1000000000)";
    // Day one is taken and day two lies far ahead, so the attendance alone gives no dot. Together
    // with the student ID it does. This text closes the account itself and has to come last.
    const std::string missed = R"("Attendance5":{"DataIndex":5,"Geted":1,"GetableTime":1000000000}})";
    Expect(
        {
            {StudentIDPackageDailyReward, student + R"(,"Value1":100000000}}})", student + "}}}"},
            {CoordiHouse, R"({"Guest":true})", student + "}}}"},
            {Attendance5, "{" + missed, student + "}}," + missed},
            {FirstPurchase, student + R"(}},"IAPFirstBonus":2})", student + R"(}},"IAPFirstBonus":1})"},
            {FirstPurchase, R"({"IAPShopPurchaseInfos":{"3":{"Count":1}}})", student + "}}}"},
            {NormalShopAdGold, R"({"IAPShopPurchaseInfos":{"3":{"ExpireTime":100000001}}})",
             R"({"IAPShopPurchaseInfos":{"3":{"ExpireTime":100000000}}})"},
            {PointShop, R"({"PointShopInfo":{"ExpireTime":0}})", R"({"PointShopInfo":{"ExpireTime":100000000}})"},
            // The second banner is over.
            {Gacha, R"({"GachaInfos":{"1":{"DailyAdGacha":2}}})", R"({"GachaInfos":{"1":{"DailyAdGacha":1}}})"},
            {SpecialPackageVisit, R"({"IAPShopPurchaseInfos":{"2":{"Count":1,"ExpireTime":1000000000}}})",
             R"({"IAPShopPurchaseInfos":{"2":{"ExpireTime":1000000000}}})"},
            // The draw sells this one, and the shelf is empty.
            {SpecialPackageVisit, R"({"IAPShopPurchaseInfos":{"4":{"ExpireTime":1000000000}}})",
             R"({"IAPShopPurchaseInfos":{"2":{"ExpireTime":1000000000},"4":{"ExpireTime":1000000000}}})"},
        },
        R"("ServerTime":100000000,)");
    // The account of the last pair is still logged in, and its dot was on a moment ago. Neither
    // account nor settings change here, so the visit has to get past the kept answer.
    Dots.SetRedDotSpecialPackageVisit(true);
    EXPECT_FALSE(Dots.IsOn(SpecialPackageVisit));
}

TEST_F(MarksTest, StayOffWhileTheirContentIsLocked) {
    // The place of a stage in the season's list matters: stage 1 is the first of season 1 but
    // comes after stage 9 in season 2, where its score alone gives no dot.
    Table("AbilityTest", "Index|StageIndexList\n1|[1]\n2|[9,1]");
    Table("AbilityTestStage", "Index|ReqScore\n1|50");
    Table("Olympiad",
          "Index|StartTime|EndTime|DailyClearAchievementGroup|WeeklyAchievementGroup\n1|19700101|19700103|1|2");
    Table("Achievement",
          "Index|Group|GroupIndex|MissionType|GoalValue\n1|1|1|OlympiadDailyClear|1\n2|2|1|OlympiadScore|9");
    using enum eReddotType;
    // Fulfils the stage conditions, so that the tutorials are left to decide. It ends in a comma
    // and can't be the last part of an account.
    const std::string cleared =
        R"("StageInfos":{"4":{"ClearCount":1},"8":{"ClearCount":1},"10":{"ClearCount":1}},)";
    // The tail of an AbilityTestInfo that the case begins with its season; its last brace closes
    // the account.
    const std::string scored = R"("StageInfos":{"1":{"BestScore":50}}}})";
    // The two accounts differ in nothing but Tutorial2, so a dot that fails to ask for its lock
    // shows up in the first.
    for (const auto type : {StageAbilityTest, StageAbilityTestLastSeasonReward, StageAbilityTestCheckFieldSkill,
                            StageOlympiad, StageOlympiadDailyClear, Attendance7})
        Expect(
            {{type, R"({"Tutorial2":[0]})", R"({"Tutorial2":[63]})"}},
            cleared +
                R"("Attendance7":{"DataIndex":1},"AbilityTestInfo":{"Season":1,"StageInfos":{"1":{"BestScore":50}}},)");

    // Everything is open from here on, and the dots depend on what is left to take. The Olympiad
    // ends at 140400000, which is 39 hours: midnight in Korea, nine hours ahead, as the third of
    // January begins. The weekly goal is 9, so 8 stays off.
    Expect(
        {
            {StageAbilityTest, R"({"AbilityTestInfo":{"Season":2,)" + scored,
             R"({"AbilityTestInfo":{"Season":1,)" + scored},
            {Attendance7, R"({"Attendance7":{"DataIndex":1,"Geted":7}})",
             R"({"Attendance7":{"DataIndex":1,"Geted":6}})"},
            {StageOlympiad, R"({"ServerTime":140400001})", R"({"ServerTime":140400000})"},  // its end in Korea
            {StageOlympiad, R"({"AchievementInfos":{"1":1},"AchievementAggregateInfos":{"10":1,"11":8}})",
             R"({"AchievementInfos":{"1":1},"AchievementAggregateInfos":{"10":1,"11":9}})"},
        },
        cleared + R"("Tutorial2":[63],)");

    // A tutorial that the device keeps.
    Table("Tutorial", "Index|SaveSlot\n112|-1");
    Login("{" + cleared + R"("Guest":true})");
    EXPECT_FALSE(Dots.IsOn(StageOlympiad));
    // Saving is enough to light the dot, without another login, because a change of settings also
    // makes a kept answer stale.
    Settings.Save({eLocalSettingType::ClientTutorial, 112}, true);
    EXPECT_TRUE(Dots.IsOn(StageOlympiad));
}

TEST_F(MarksTest, LightUpInTimedEvents) {
    Table("Item", R"(Index|ItemType
        1|Gold
        2|EventRoulletItemDefine
        3|EventGachaBoardItemDefine
        4|EventMarbleItemDefine
        5|Stamina)");
    // The Season of an account is an Index of this table, and its type has to fit the event: a
    // roulette in season 5, which is a farming bonus, has no dot, and in season 6 it has.
    Table("EventMain",
          "Index|EventType\n1|Davudu\n2|Vavi\n3|Zozovu\n4|SevenMission\n5|FarmingBonus\n6|Roullet\n"
          "7|GachaBoard\n8|Marble\n9|Skin");
    const std::string columns =
        "Index|StageReward|RewardGoals|AggregateAchievementTypes|AggregateAchievementGoals";
    Table("EventDavudu", columns + R"(|Teachers
        1|1:1|[3,4]|["EventDavuduRewardItemCount"]|[5]|[8])");
    // The accounts for this event differ only in which bit of slot 14 is set, 0b01 or 0b10, so a
    // test for anything but 0 couldn't tell them apart.
    Table("EventVavi", columns + R"(
        1|1:1|[2,3]|["EventVaviRewardItemCount"]|[5])");
    Table("EventZozovu", columns + R"(|MaterialCounts
        1|1:1|[10,20,30]|["EventZozovuChapterClear"]|[1]|[9,9,9,9,9,2])");
    Table("EventSevenMission", "Index\n1");
    // Slot 0 is held against the first limit and slot 2 against the second. A 9 in slot 0 is well
    // past its limit, yet the dot is on, as slot 2 has 1 of 2.
    Table("EventFarmingBonus", "Index|Bonus1Count|Bonus3Count\n1|1|2");
    Table("EventRoullet", "Index\n1");
    Table("EventGachaBoard", "Index|RoundItemSetIndexs\n1|[0]");
    Table("EventMarble", "Index\n1");
    Table("EventSkin", "Index|Achievements\n1|[1]");

    // An event whose slots are all 0 but for some.
    const auto event = [](std::string_view name, int season, std::map<int, int> slots) {
        // Doubled braces come out of Format as single ones. The two that end the text below don't
        // pass through Format and are both real.
        std::string text = Format(R"({{"{0}":{{"Season":{1},"Params":[)", name, season);
        for (int slot = 0; slot < 24; slot++) text += Format("{0},", slots[slot]);
        // Replaces the comma after the last slot, which would not be valid JSON.
        text.back() = ']';
        return text + "}}";
    };
    const auto board = [](int drawn) {
        // The list starts with its first entry written, so drawn must be at least 1; 24 gives the
        // entries 0 to 23. With 25 drawn nothing is left on the board.
        std::string text = R"({"EventGachaBoard":{"Season":7,"Geted":[0)";
        for (int slot = 1; slot < drawn; slot++) text += Format(",{0}", slot);
        return text + "]}}";
    };
    using enum eReddotType;
    // The common part holds one of each event's item, so the roulette, the board and the marble
    // depend on their season or on what is drawn, not on a missing item.
    Expect(
        {
            {EventDavuduMission, event("EventDavudu", 1, {{0, 2}}), event("EventDavudu", 1, {{0, 3}})},
            {EventDavuduMission, event("EventDavudu", 1, {{0, 3}, {7, 1}}),
             event("EventDavudu", 1, {{0, 3}, {5, 1}})},
            {EventDavuduInsertMaterial, event("EventDavudu", 1, {{1, 30}}), event("EventDavudu", 1, {{1, 29}})},
            {EventDavuduTeacherMission, event("EventDavudu", 1, {{0, 3}, {1, 1}}),
             event("EventDavudu", 1, {{0, 4}, {1, 1}})},
            {EventVaviMission, event("EventVavi", 2, {{14, 0b01}}), event("EventVavi", 2, {{14, 0b10}})},
            {EventVaviSlotReward, event("EventVavi", 2, {{14, 0b01}}), event("EventVavi", 2, {{14, 0b10}})},
            {EventZozovuMission, event("EventZozovu", 3, {{14, 10}, {5, 1}}), event("EventZozovu", 3, {{14, 10}})},
            {EventZozovuChapterSlot, event("EventZozovu", 3, {{14, 9}}), event("EventZozovu", 3, {{14, 10}})},
            {EventSevenMission, event("Event7", 4, {{17, 31}}), event("Event7", 4, {{17, 31}, {23, 1}})},
            {EventSevenMission, event("Event7", 4, {{16, 63}}), event("Event7", 4, {{16, 31}})},
            {EventFarmingBonus, event("EventFarmingBonus", 5, {{0, 1}, {2, 2}}),
             event("EventFarmingBonus", 5, {{0, 9}, {2, 1}})},
            {EventRoullet, event("EventRoullet", 5, {}), event("EventRoullet", 6, {})},
            {EventGachaBoard, board(25), board(24)},
            {EventMarble, R"({"EventMarble":{"Season":0}})", R"({"EventMarble":{"Season":8}})"},
            {EventSkin, event("EventSkin", 9, {{1, 1}, {2, 1}}), event("EventSkin", 9, {{1, 1}})},
        },
        R"("ItemInfos":{"1":{"Count":2},"2":{"Count":1},"3":{"Count":1},"4":{"Count":1}},)");
}

TEST_F(MarksTest, AskAgainWhenAccountSettingsOrSecondHaveChanged) {
    Login(R"({"ServerTime":100000,"MailInfos":{"1":{"ExpireTime":102000}}})");
    EXPECT_TRUE(Dots.IsOn(eReddotType::Mail));
    Player.Data.MailInfos.clear();  // behind everybody's back: the answer stands
    EXPECT_TRUE(Dots.IsOn(eReddotType::Mail));
    // One second on, at 101000, the mail would still be valid. The dot goes out because the
    // emptied list is looked at again.
    Clock.Now += 1;
    EXPECT_FALSE(Dots.IsOn(eReddotType::Mail));
    // The clock stands still here, so it is the reply that makes the kept answer stale.
    Reply(ePacketType::MailGetList, R"({"MailInfos":{"1":{"ExpireTime":102000}}})");
    EXPECT_TRUE(Dots.IsOn(eReddotType::Mail));
    // Now 102000 is reached and the mail has expired, with no change to the account.
    Clock.Now += 1;
    EXPECT_FALSE(Dots.IsOn(eReddotType::Mail));

    EXPECT_TRUE(Dots.IsOn(eReddotType::FirstPurchaseVisit));
    Settings.Save(eLocalSettingType::FirstPurchaseVisit, true);
    EXPECT_FALSE(Dots.IsOn(eReddotType::FirstPurchaseVisit));
}
