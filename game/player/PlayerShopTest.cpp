/*
 * Checks the shop's answers at the edges of days, weeks, expiry times and limits. Records come in
 * through replies or Setup calls, rows through Table or directly as ShopData, and the clock is set
 * to the exact moment under test. Most dates are written in UTC, although days and weeks turn at
 * 15:00 UTC, midnight in Korea.
 */
#include "game/player/PlayerShop.h"

#include "game/data/ShopTables.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerData.h"
#include "game/player/TestPlayer.h"

class PlayerShopTest : public TestPlayer {};

TEST_F(PlayerShopTest, ResetsAndDailyRewardsFollowTheDayInKorea) {
    Table("Shop", R"(Index|ShopIndex|StoreType|PackageType|LimitCount|ResetTiming
        1|77|Google|StudentID|0|None
        2|78|Google|Normal|3|EndTime)");
    const DateTime noon = DateTime::Of(2024, 3, 3, 12);  // a Sunday; 21:00 in Korea
    const auto buy = [&](DateTime last) {
        // Each login sets the server's time back to noon and lets the card end one millisecond
        // later. Doubled braces are literal ones for Format.
        Reply(ePacketType::Login, Format(R"({{"ServerTime":{0},"IAPShopPurchaseInfos":{{
            "77":{{"Count":1,"ExpireTime":{1},"Value1":{2}}},"78":{{"Count":9,"CountR":2}}}}}})",
                                         noon.Milliseconds, noon.Milliseconds + 1, last.Milliseconds));
    };
    buy(DateTime::Of(2024, 3, 2, 15));  // the first moment of this day in Korea
    EXPECT_EQ(Player.Shop->TryGetedStudentIDPackageDailyReward(), true);
    buy(DateTime::Of(2023, 3, 3, 12));  // a year ago
    EXPECT_EQ(Player.Shop->TryGetedStudentIDPackageDailyReward(), false);
    // Product 78 resets, so CountR is given and not the total of 9.
    EXPECT_EQ(Player.Shop->GetIAPShopPurchaseCount(78), 2);
    // The clock counts seconds, so this goes well past the card's last millisecond.
    Clock.Now += 1;
    EXPECT_EQ(Player.Shop->TryGetedStudentIDPackageDailyReward(), std::nullopt);  // it has run out

    using enum eShopResetTiming;
    struct {
        DateTime Now;
        eShopResetTiming Timing;
        DateTime Reset;
    } cases[] = {
        {noon, Daily, DateTime::Of(2024, 3, 3, 15)},
        {noon, Weekly, DateTime::Of(2024, 3, 3, 15)},
        {noon + 3 * OneHour, Weekly, DateTime::Of(2024, 3, 10, 15)},  // Monday has begun there
        {noon, None, DateTime::Smallest()},
    };
    for (const auto& it : cases) {
        At(it.Now);
        // Treasure 1 has no record here, so the date is worked out from the clock and the timing.
        EXPECT_EQ(Player.Shop->GetShopTreasureExpireTime({.Index = 1, .LimitCount = 1, .ResetTiming = it.Timing}),
                  it.Reset);
    }
}

TEST_F(PlayerShopTest, OffersEndWithTheirTimeOrTheirLimit) {
    Table("RollingOffer", "Index\n1");
    const ShopData package{.ShopIndex = 5, .PackageType = ePackageType::Special};
    ShopData limited = package;
    limited.Duration = 1;
    limited.LimitCount = 2;
    // In turn: one of two bought and time left, the limit reached, and an end that is exactly now.
    for (const auto [count, end, isValid] : {std::tuple{1, 101, true}, {2, 101, false}, {1, 100, false}}) {
        At({100});
        Player.Shop->SetupIAPShopPurchaseInfos({{5, {.Count = count, .ExpireTime = end}}});
        EXPECT_EQ(Player.Shop->IsValidSpecialPackageShopData(limited), isValid) << count << ' ' << end;
        // The same record doesn't help a row that has neither duration nor limit.
        EXPECT_FALSE(Player.Shop->IsValidSpecialPackageShopData(package));
    }

    // Their ends are on the Korea clock.
    Player.Shop->SetupRollingOfferInfos({{1, {.EndTime = 9 * OneHour + 101}}, {2, {.EndTime = 1e12}}});
    // It is 9 hours and 100 ms on the Korea clock, one before the end of offer 1. Offer 2 ends
    // much later but has no row, so it was dropped.
    EXPECT_EQ(Player.Shop->GetValidRollingOfferInfos().size(), 1u);
    At({101});
    EXPECT_TRUE(Player.Shop->GetValidRollingOfferInfos().empty());
}

TEST_F(PlayerShopTest, ThePointShopKnowsItsSlots) {
    Table("RandomBox", "Index|BoxItemInfo|ReqItemInfo\n7|30:2|1:50");
    Login(R"({"PointShopInfo":{"Items":[8,7],"Geted":[1,2]}})");
    const PointShopInfo& shop = Player.Data.PointShop;
    EXPECT_EQ(shop.GetItemInfo(1)->DataIndex, 30);
    EXPECT_EQ(shop.GetReqItemInfo(1)->Count, 50);
    // Slot 0 holds box 8, which the table lacks; -1 and 2 lie outside the two slots.
    for (const int32_t slot : {-1, 0, 2}) {
        EXPECT_EQ(shop.GetItemInfo(slot), nullptr);
        EXPECT_FALSE(shop.IsGetedItemInfo(slot));
    }
    EXPECT_TRUE(shop.IsGetedItemInfo(1));
}
