/*
 * Plays requests against a test account whose clock is moved by hand, and checks what the turn of
 * days, weeks, seasons and sales opens or closes. May sends a request and tells whether it was
 * accepted, so asking whether something is allowed also uses it up. ComeOn moves the clock and
 * lets the account catch up, while setting Now alone leaves that to the next request. Most
 * expectations depend on this order of moves and requests. The days are written as days of one
 * month, whose 9th is a Monday.
 */
#include "server/Calendar.h"

#include "game/data/EventTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/player/records/ProgressRecords.h"
#include "server/TestAccount.h"

using Calendar = TestAccount;

TEST_F(Calendar, LimitsEndAtMidnightAndOnMonday) {
    struct {
        const char *Path, *Body;
        bool IsWeekly;
    } const limited[] = {
        {"Attendance/Attendance28Get", "{}", false},
        {"Achievement/Get", R"({"Group":2})", false},
        {"IAPPurchase/Purchase", R"({"Index":6})", false},
        {"Gacha/AdGacha", R"({"Index":1})", false},
        {"Event/DavuduGetAllEventAchievement", R"({"Season":1})", false},
        {"IAPPurchase/BuyShopTreasure", R"({"Index":1})", true},
        {"BattlePass/GetAllMission", R"({"Season":4})", true},
        {"Attendance/Attendance5Select", R"({"DataIndex":3})", true},
    };
    // Carries out all the requests, so the limits that were open before it are used up after it.
    const auto expect = [&](bool daily, bool weekly) {
        for (const auto& it : limited)
            EXPECT_EQ(May(it.Path, it.Body), it.IsWeekly ? weekly : daily)
                << it.Path << " " << DateTime{Now}.ToGameClock().Text("dd HH:mm");
    };
    expect(true, true);
    EXPECT_EQ(Mine.ShopTreasureInfos.at(1).ExpireTime, At(9, 0));
    // The last minute of the day: neither the limits nor the points of the missions may go early.
    ComeOn(4, 23, 59);
    expect(false, false);
    EXPECT_EQ(Count(21), 20);

    ComeOn(5, 0);
    EXPECT_EQ(Count(21), 0) << "the points of yesterday's missions";
    expect(true, false);
    // Two whole days are skipped and the Sunday is nearly over, yet the weekly limits have to hold
    // until midnight.
    ComeOn(8, 23, 59);
    expect(true, false);
    ComeOn(9, 0);
    // Read before the treasure is bought again, so the new time can only come from the reset.
    EXPECT_EQ(Mine.ShopTreasureInfos.at(1).ExpireTime, At(16, 0));
    expect(true, true);
}

TEST_F(Calendar, AStudentIDBringsItsDiamondsOnceADayAndOpensTheSecondTrack) {
    ASSERT_TRUE(May("Attendance/Attendance5Select", R"({"DataIndex":3})"));
    ASSERT_TRUE(May("Attendance/Attendance5Get"));
    EXPECT_FALSE(May("Attendance/Attendance5Get"));
    const int32_t diamonds = Count(1), gold = Count(2);

    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":2,"Receipts":"paid"})"));
    EXPECT_TRUE(May("Attendance/Attendance5Get")) << "for the day that was taken without it";
    // The daily diamonds can be asked for by either number, 401 or 2. Both reach the same limit,
    // so the second request is refused until midnight.
    EXPECT_TRUE(May("IAPPurchase/StudentPackage", R"({"Index":401})"));
    EXPECT_FALSE(May("IAPPurchase/StudentPackage", R"({"Index":2})"));
    ComeOn(5, 0);
    EXPECT_TRUE(May("IAPPurchase/StudentPackage", R"({"Index":2})"));
    EXPECT_TRUE(May("Attendance/Attendance5Get"));
    // The daily claim succeeded once on the 4th and once on the 5th, hence 2 * 60.
    EXPECT_EQ(Count(1), diamonds + 2 * 60 + 1 + 2);
    EXPECT_EQ(Count(2), gold + 6 + 1000) << "the last day has a bonus";

    // A new day alone isn't enough: after thirty more days the ID itself has run out.
    Now += 30 * OneDay;
    EXPECT_FALSE(May("IAPPurchase/StudentPackage", R"({"Index":401})"));
}

TEST_F(Calendar, WhatWasPaidForArrivesAfterTheEndOfItsOffer) {
    ASSERT_TRUE(May("IAPPurchase/ShowPackage", R"({"Indexes":[421]})"));
    ASSERT_TRUE(May("RollingOffer/Show", R"({"Indexes":[1]})"));
    // An hour is enough to end the offer. Showing it again must not extend it, which the refused
    // Buy proves, while a purchase with a receipt still goes through.
    ComeOn(4, 13);
    ASSERT_TRUE(May("RollingOffer/Show", R"({"Indexes":[1]})"));  // doesn't begin again
    EXPECT_FALSE(May("RollingOffer/Buy", R"({"DataIndex":1,"RewardIndex":1})"));
    EXPECT_TRUE(May("IAPPurchase/Purchase", R"({"Index":3,"Receipts":"paid"})"));
}

TEST_F(Calendar, WhoComesBackIsWelcomedAndFindsOldThingsGone) {
    ClearLessons(4);
    ASSERT_TRUE(May("Attendance/Attendance7Get"));
    // From the 4th to the 17th are 13 days, one too few for a welcome. This visit also starts the
    // count of the absence afresh.
    ComeOn(17, 12);
    EXPECT_FALSE(May("Attendance/Attendance7Get"));
    EXPECT_EQ(Mine.Event7.Params.at(23), 1) << "only days of play open the seven";
    // From the 17th to the 31st are exactly 14 days, which is LongAbsence.
    ComeOn(31, 12);
    EXPECT_TRUE(May("Attendance/Attendance7Get"));
    // 27 days after the start only mail that lasts longer is left, like the first one of
    // NewAccount with its 30 days.
    EXPECT_EQ(Mine.MailInfos.size(), 1);

    Now = DateTime::Of(2099, 1, 1).Milliseconds;
    EXPECT_FALSE(May("Event/DavuduGetAllEventAchievement", R"({"Season":1})"));
    // The refused request before leaves no trace, not even of its catching up. One that succeeds
    // is needed before the account shows that the event and the mail are gone.
    ASSERT_TRUE(May("Account/Get"));
    EXPECT_EQ(Mine.EventDavudu.Season, 0);
    EXPECT_TRUE(Mine.MailInfos.empty());
}

TEST_F(Calendar, TheLongBoardBeginsAnewOnTheDayAfterItsLast) {
    const size_t days = Service<AttendanceTable>().begin()->RewardInfos.size();
    // Runs once more often than the board has gifts. The extra day falls on a new board, whose
    // count then stands at 1 and not at one more than the last.
    for (size_t day = 0; day <= days; day++, Now += OneDay) {
        EXPECT_TRUE(May("Attendance/Attendance28Get")) << day;
        EXPECT_FALSE(May("Attendance/Attendance28Get")) << day;
    }
    EXPECT_EQ(Mine.Attendance28.Geted, 1);
}

TEST_F(Calendar, TheFarmingBonusCountsForSomeRunsOfADay) {
    ClearLessons(4);
    const auto farm = [&] {
        const int32_t before = Count(83);
        EXPECT_TRUE(May("Stage/StageFarmingFinish", R"({"StageIndex":1,"ClearWaveCount":2,"IsClear":false})"));
        return Count(83) - before;
    };
    // The first copy of a gem that isn't owned would become a gem record in GrantGem and add no
    // material.
    Mine.GemInfos[600] = {1, 0};  // so that all become material
    // The first run of a day brings twice as much as the second, and the next day begins with the
    // bonus again.
    EXPECT_EQ(farm(), 4);
    EXPECT_EQ(farm(), 2);
    ComeOn(5, 12);
    EXPECT_EQ(farm(), 4);
    EXPECT_EQ(Count(65), 3) << "each run brings material for the events";
}

TEST_F(Calendar, TheDayTurnsBeforeWhateverRequestComesFirst) {
    const auto lessonsToday = [&] {
        return Mine.AchievementDailyInfos[int32_t(eAchievementMissionType::ClearStoryStage)];
    };
    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":6})"));
    // Setting Now without ComeOn makes the purchase itself the first request of the new day, so it
    // has to turn the day before its limit is checked.
    Now = At(5, 0, 1);
    EXPECT_TRUE(May("IAPPurchase/Purchase", R"({"Index":6})"));

    Now = At(6, 0, 1);
    ASSERT_TRUE(
        May("Stage/StageFinish", R"({"StageIndex":1,"DeckIndex":0,"Score":1,"Mission":0,"IsClear":true})"));
    // Another request of the same day must not clear the counter. It would do so if the battle had
    // been counted without the day being turned first.
    ComeOn(6, 0, 2);
    EXPECT_EQ(lessonsToday(), 1) << "a battle that ends after midnight counts for the new day";
}

TEST_F(Calendar, WhatWasNotedWhileTheClockWasAheadKeepsNobodyWaiting) {
    // The clock runs 21 days ahead while times are noted, and is put right by ComeOn below.
    Now = At(4 + 21, 12);
    ASSERT_TRUE(May("Attendance/Attendance28Get"));
    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":2,"Receipts":"paid"})"));
    ASSERT_TRUE(May("IAPPurchase/StudentPackage", R"({"Index":401})"));
    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":9})"));  // once an hour
    Mine.PointShopInfo.ExpireTime = double(Now + OneDay);
    Mine.Stamina = 10;
    Mine.StaminaRecoveryStartTime = Now;
    ComeOn(4, 13);
    // Uses up a daily limit after the correction. If the stored day had stayed on the 25th, the
    // 5th would not be a new day and the second purchase would be refused.
    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":6})"));
    ComeOn(5, 0);
    EXPECT_TRUE(May("Attendance/Attendance28Get"));
    EXPECT_TRUE(May("IAPPurchase/Purchase", R"({"Index":9})"));
    EXPECT_TRUE(May("IAPPurchase/Purchase", R"({"Index":6})"));
    EXPECT_TRUE(May("IAPPurchase/StudentPackage", R"({"Index":401})"));
    // The menu was cut back at 13:00 on the 4th to at most one refresh from then, and the visit at
    // midnight doesn't lengthen it.
    EXPECT_LE(Mine.PointShopInfo.ExpireTime, At(5, 13));
    // Recovery was made to start at 13:00 on the 4th, so eleven hours of it have come back by
    // midnight.
    EXPECT_GT(Mine.Stamina, 10);
}

// As the version before a new slot left them.
TEST_F(Calendar, ARecordWithFewerSlotsThanItsEventIsCompleted) {
    const Account whole = Mine;
    const auto events = [](Account& it) {
        return std::array{&it.EventDavudu, &it.EventVavi, &it.EventZozovu, &it.EventRoullet, &it.Event7};
    };
    for (EventServerInfo* event : events(Mine)) {
        // An event that isn't running would make the comparison below worthless.
        ASSERT_GT(event->Season, 0);
        event->Params.clear();
    }
    ComeOn(5, 0);
    Account now = whole;
    // Only the numbers of slots are compared, since a new day may change what is in them.
    for (size_t i = 0; i < events(now).size(); i++)
        EXPECT_EQ(events(Mine)[i]->Params.size(), events(now)[i]->Params.size()) << i;
}

TEST_F(Calendar, AMissionMoreLeavesTheSkinEventWhatWasTaken) {
    const std::vector<int32_t> before{3, 1, 0};  // counts from 3, its reward is taken, the last one is not
    Mine.EventSkin = {.Season = 5, .Params = before};
    Mine.AchievementAggregateInfos[int32_t(eAchievementMissionType::AttendanceCount)] = 7;
    // The record holds a starting count for each mission, then a mark for each reward taken, then
    // one for the last. A second mission turns 3, 1, 0 into 3, 7, 1, 0, 0: it counts from the
    // present 7 and is not taken, while the first keeps its 3 and its 1. Taking the mission away
    // and adding it again has to give the same slots.
    for (const auto& [missions, slots] :
         {std::pair("6, 5", std::vector{3, 7, 1, 0, 0}), {"6", before}, {"6, 5", {3, 7, 1, 0, 0}}}) {
        Service<EventSkinTable>().LoadSource("EventSkin", Format("Index\tAchievements\n1\t{0}\n", missions));
        ComeOn(4, 13);
        EXPECT_EQ(Mine.EventSkin.Params, slots) << missions;
    }
}

TEST_F(Calendar, TheLimitOfASaleLastsAsLongAsTheSale) {
    ASSERT_TRUE(May("IAPPurchase/Purchase", R"({"Index":7})"));
    ComeOn(9, 12);
    EXPECT_FALSE(May("IAPPurchase/Purchase", R"({"Index":7})"));
    ComeOn(12, 12);
    EXPECT_TRUE(May("IAPPurchase/Purchase", R"({"Index":8})")) << "the next sale has begun";
    ComeOn(13, 12);
    EXPECT_FALSE(May("IAPPurchase/Purchase", R"({"Index":8})"));
    ComeOn(20, 12);
    // Purchases are kept by ShopIndex, here 404, and not by the Index that requests name. The
    // count is cleared although no sale is running.
    EXPECT_EQ(Mine.IAPShopPurchaseInfos.at(404).CountR, 0);
}

TEST_F(Calendar, ASeasonThatEndsInTheTopGradeCountsForMissions) {
    Mine.AbilityTestInfo.CurrentGrade = 4;
    Mine.AbilityTestInfo.StageInfos[1].BestScore = 900;
    Now = DateTime::Of(2099, 6, 1).Milliseconds;
    ASSERT_TRUE(May("Account/Get"));
    EXPECT_EQ(Mine.AchievementAggregateInfos[int32_t(eAchievementMissionType::AbilityTestGradeElite)], 1);
}

TEST_F(Calendar, ASeasonThatEndsTellsBothGradesAndPaysOnlyThoseWhoSatIt) {
    struct {
        int32_t Grade;
        uint32_t Score;  // of 1000; 0: stayed away
        int32_t NewGrade, Diamonds;
    } const seasons[] = {{1, 750, 2, 50}, {1, 749, 1, 50}, {1, 0, 1, 0}, {2, 0, 1, 0}};
    // Each case starts from this copy, because the new season and its reward change the account.
    const Account before = Mine;
    // 750 * 4 equals 1000 * 3 and goes up; 749 * 4 is 2996 and stays. Nothing at all goes down,
    // from 2 to 1, but never below 1.
    for (const auto& it : seasons) {
        Mine = before;
        Mine.AbilityTestInfo.CurrentGrade = it.Grade;
        // For a score of 0 no stage is entered: BeginAbilityTest takes an empty list for staying
        // away, and a stage with 0 points for having taken part.
        if (it.Score) Mine.AbilityTestInfo.StageInfos[1].BestScore = it.Score;
        Now = DateTime::Of(2099, 6, 1).Milliseconds;
        ASSERT_TRUE(May("Account/Get"));
        EXPECT_EQ(Mine.AbilityTestInfo.LastSeasonGrade, it.Grade);
        EXPECT_EQ(Mine.AbilityTestInfo.CurrentGrade, it.NewGrade);

        const int32_t diamonds = Count(ItemTable::DIA_INDEX);
        // Also accepted from those who stayed away, who get no diamonds for it, and accepted once
        // only.
        EXPECT_TRUE(May("Stage/StageAbilityTestLastSeasonReward", R"({"Season":2})"));
        EXPECT_FALSE(May("Stage/StageAbilityTestLastSeasonReward", R"({"Season":2})"));
        EXPECT_EQ(Count(ItemTable::DIA_INDEX) - diamonds, it.Diamonds);
    }
}
