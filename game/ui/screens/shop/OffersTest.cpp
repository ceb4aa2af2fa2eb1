/*
 * Tests when shop packages and rolling offers come due, what is sent to the server for them and
 * what the screens are then told. The fixture logs in one player with known progress and sets the
 * game's clock, and the tests then call ShopHelper and RollingOfferHelper through their services.
 * Replies of the server are scripted before the call that asks for them, and the reactive commands
 * are caught in local variables that outlive the call.
 */
#include "engine/platform/Device.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestGame.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"

namespace {

using Paths = std::vector<std::string>;
using Indexes = std::vector<int32_t>;

struct Offers : testing::Test {
    // The thresholds below are measured against this player: tutorial 2, hero 10001, stage 3, one
    // purchase of 401 and 16 in the orientation.
    Offers() {
        Game.Reply(ePacketType::Login, R"({"PID":5,"Tutorial":2,"CharacterInfos":{"10001":{"DataIndex":10001}},
            "StageInfos":{"3":{"ClearCount":1}},"IAPShopPurchaseInfos":{"401":{"Count":1}},
            "EventOnBoarding":{"Season":1,"Params":[16,0]}})");
        At(DateTime::Of(2026, 1, 15));
    }
    // On the game's clock.
    void At(DateTime time) {
        Game.Player().SetupRequestServerTime(Service<Device>().Seconds());
        // Dates in these tests are Korean time, nine hours ahead of the UTC that the server sends:
        // 2026-01-15 00:00 goes in as 2026-01-14 15:00.
        Game.Player().SetupServerTime(double((time - 9 * OneHour).Milliseconds));
    }
    bool Sends(Task<bool> check) {
        // A test body is no coroutine and can't co_await, so the game runs until the task is done
        // and its result is taken by hand.
        Game.WaitUntil([&check] { return check.Done(); });
        return check.await_resume();
    }

    TestGame Game;
};

TEST_F(Offers, EachTriggerOfAPackageHasItsThreshold) {
    using enum ePackageTrigger;
    // Holds is a value that this player just reaches, Fails one that is out of reach: with stage 3
    // cleared, 3 passes and 4 doesn't.
    const struct {
        ePackageTrigger Trigger;
        float Holds, Fails;
    } cases[] = {{AcademyLevelUp, 1, 2}, {ClearStoryMode, 3, 4}, {GetCharacter, 10001, 10501},
                 {PackageBuy, 401, 400}, {ClearQuest, 2, 3},     {ClearOnBoarding, 16, 17}};
    auto& shop = Service<ShopHelper>();
    for (const auto& [trigger, holds, fails] : cases) {
        EXPECT_TRUE(shop.IsValidTrigger({.PackageTrigger = trigger, .TriggerValue1 = holds})) << EnumName(trigger);
        EXPECT_FALSE(shop.IsValidTrigger({.PackageTrigger = trigger, .TriggerValue1 = fails}))
            << EnumName(trigger);
    }
    EXPECT_FALSE(shop.IsValidTrigger({.ShopIndex = 401, .PackageTrigger = BattleFail}));  // bought already

    // The end counts with its first moment alone: midnight of January 31 is still inside, one
    // second later is outside.
    const ShopData january{.PackageTrigger = Date, .TriggerValue1 = 260101, .TriggerValue2 = 260131};
    for (const auto& [time, holds] : {std::pair(DateTime::Of(2025, 12, 31, 23), false),
                                      {DateTime::Of(2026, 1, 1), true},
                                      {DateTime::Of(2026, 1, 31, 0, 0, 1), false}}) {
        At(time);
        EXPECT_EQ(shop.IsValidTrigger(january), holds) << time.Text("yyyyMMdd");
    }
}

TEST_F(Offers, ASpecialPackageIsOfferedOnceAndThenRunsOut) {
    auto& shop = Service<ShopHelper>();
    At(DateTime::Of(2026, 12, 15));
    const auto rows = Service<ShopTable>().GetValues();
    const ShopData* dated = *std::ranges::find(rows, ePackageTrigger::Date, &ShopData::PackageTrigger);
    std::vector<const ShopData*> offered;
    shop.WhenOffered.Subscribe([&offered](const auto& packages) { offered = packages; }, Game.Life);
    // The expiry is in UTC milliseconds, one hour after the scripted day begins.
    const int64_t end = Game.Player().GetCurrentServerUTCTimeMilliseconds() + OneHour;
    Game.Server.Answer("IAPPurchase/ShowPackage", "IAPShowPackage",
                       R"({"PID":6,"IAPShopPurchaseInfos":{")" + std::to_string(dated->ShopIndex) +
                           R"(":{"ExpireTime":)" + std::to_string(end) + "}}}");

    EXPECT_FALSE(shop.GetMinValidSpecialPackageRemainTime());
    EXPECT_TRUE(Sends(shop.CheckShopPackageTrigger(ePackageTrigger::Date)));
    // The reply to the first call gave the package its time, so it counts as shown and no second
    // request goes out.
    EXPECT_FALSE(Sends(shop.CheckShopPackageTrigger(ePackageTrigger::Date)));
    EXPECT_EQ(Game.Server.Asked(), Paths{"IAPPurchase/ShowPackage"});
    EXPECT_EQ(offered, std::vector{dated});

    const ShopData* ofDraw = *std::ranges::find_if(rows, &ShopData::IsSpecialActorGacha);
    Game.Server.Answer("IAPPurchase/ShowPackage", "IAPShowPackage", R"({"PID":7})");
    // The server is told of this package, hence true, but nobody is offered it, so the list caught
    // earlier stays as it was.
    EXPECT_TRUE(Sends(shop.CheckShopPackageTrigger({ofDraw})));
    EXPECT_EQ(offered, std::vector{dated}) << "the draw shows its package itself";

    At(DateTime::Of(2026, 12, 15, 0, 30));
    // Half of the hour is gone, which leaves 1800 seconds; the tolerance of 60 allows for time
    // that passes while the test runs.
    EXPECT_NEAR(double(shop.GetMinValidSpecialPackageRemainTime().value_or(0)), 1800, 60);
    At(DateTime::Of(2026, 12, 15, 2));
    EXPECT_TRUE(shop.GetHaveSpecialPackages().empty());
}

TEST_F(Offers, OnlyNewRollingOffersAreAskedForAndMarked) {
    auto& offers = Service<RollingOfferHelper>();
    using enum eRollingOfferTrigger;
    EXPECT_FALSE(offers.IsDue({.Index = 9, .StartTime = "20260101"}));  // no end, no offer
    // The clock stands at midnight of January 15, and the end of a window is outside it, so this
    // offer is over.
    EXPECT_FALSE(offers.IsDue({.Index = 9, .EndTime = "20260115"}));
    EXPECT_FALSE(offers.IsDue({.Index = 9, .EndTime = "20260116", .Trigger = GachaCount, .TriggerValue = 1}));
    // Without a single draw the count is 0, which reaches -1 but not the 1 of the line before.
    EXPECT_TRUE(offers.IsDue({.Index = 9, .EndTime = "20260116", .Trigger = GachaCount, .TriggerValue = -1}));

    At(DateTime::Of(2026, 8, 1));
    RollingOfferHelper::Granted granted;
    offers.WhenGranted.Subscribe([&granted](const auto& it) { granted = it; }, Game.Life);
    // Offer 2 is held before the request, so of the two in the next reply only 1 may be called
    // new.
    Game.Reply(ePacketType::RollingOfferShow, R"({"PID":6,"RollingOfferInfos":{"2":{}}})");
    Game.Server.Answer("RollingOffer/Show", "RollingOfferShow",
                       R"({"PID":7,"RollingOfferInfos":{"1":{},"2":{}}})");
    EXPECT_TRUE(Sends(offers.CheckTrigger({StartTime})));
    EXPECT_FALSE(Sends(offers.CheckTrigger({StartTime})));
    EXPECT_EQ(granted.Indexes, (Indexes{1, 2}));
    EXPECT_EQ(granted.NewIndexes, Indexes{1});
}

TEST_F(Offers, EveryTriggerHasAnOfferAndANewcomerMeetsOne) {
    const auto& offers = Service<RollingOfferTable>();
    for (const auto& trigger : EnumOf<eRollingOfferTrigger>().Entries())
        EXPECT_TRUE(std::ranges::any_of(offers, [&](const auto& row) {
            return EnumName(row.Trigger) == trigger.Name;
        })) << trigger.Name;

    // After the first hour: six lessons, rank 2, and two days of the orientation.
    Game.Reply(ePacketType::Login, R"({"PID":5,"Tutorial":3,"StageInfos":{"6":{"ClearCount":1}},
        "EventOnBoarding":{"Season":1,"Params":[16,0]}})");
    Game.Player().Items->SetupItemInfo(
        {{ItemTable::ACADEMYPOINT_INDEX, {.Count = int32_t(Service<AcademyExpTable>().Find(2)->PreExp)}}});
    const auto opensItself = [](const ShopData* row) {
        // Packages for a defeat or a draw are left out, since they don't open by themselves.
        return !row->IsBattleFail && !row->IsSpecialActorGacha && Service<ShopHelper>().IsValidTrigger(*row);
    };
    const auto isDue = [](const RollingOfferData& row) { return Service<RollingOfferHelper>().IsDue(row); };
    // Nothing is sent or taken in this loop, so the same player meets each of the 730 days at
    // noon. Packages and rolling offers share the limit of one a day.
    for (DateTime day = DateTime::Of(2026, 1, 1, 12); day.Year() < 2028; day = day + OneDay) {
        At(day);
        const auto packages = std::ranges::count_if(Service<ShopTable>().GetValues(), opensItself);
        ASSERT_LE(packages + std::ranges::count_if(offers, isDue), 1) << day.Text("yyyyMMdd");
    }
}

}  // namespace
