/*
 * Plays the server's part for the pass and cafeteria screens and checks what their models then
 * hold. Replies pushed through Game->Reply set the player's account and the clock, Server.Answer
 * lays down what a later request gets, and Seen opens a screen whose state the expectations read.
 * Most cases therefore log in before they open anything, since the models build their rows from
 * the account. Several share one pattern: open a screen, let time or the account move under it,
 * and check what stays open. The reward rows of the battle pass are also tested directly, without
 * a screen.
 */
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/services/InAppPurchasingController.h"
#include "game/testing/TestScreens.h"
#include "game/ui/screens/passes/UIAcademyRankPassModel.h"
#include "game/ui/screens/passes/UICharacterTotalTestModel.h"
#include "game/ui/screens/passes/UIPointShopView.h"
#include "game/ui/screens/passes/battle/UIBattlePassBuyLevelModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassMissionModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassModel.h"

namespace {

// In milliseconds since 1970. It falls on 03:00 UTC, which is noon nine hours ahead, the same
// shift that the season tests below subtract from midnight.
constexpr int64_t Noon = 1781060400000;

struct Passes : ScreenTest {
    // The text in more is spliced in after CharacterInfos, inside the outer object, so it must be
    // empty or begin with a comma. It goes in as an argument of Format, so its own braces are
    // single by then.
    void LogIn(std::string_view more = "") {
        Game->Reply(ePacketType::Login, Format(R"({{"PID":0,"ServerTime":{0},"ItemInfos":{{"1":{{"Count":120}}}},
            "CharacterInfos":{{"10001":{{"DataIndex":10003,"BattleCount":3}}}}{1}}})",
                                               std::to_string(Noon), more));
    }
    // Turns a level into points at 100 a level, so level 12 is 1200. Data points at the first row
    // of the table, whatever its season.
    static BattlePassInfo AtLevel(int32_t level) {
        return {.Season = 1, .Exp = level * 100, .Data = &*Service<BattlePassTable>().begin()};
    }
};

}  // namespace

// The focus is a row counted from 0. With level 12 and 9 taken, row 9 is level 10, the first
// reward still open. With all 12 taken it rests on row 11, the last level reached. Buying the
// second track opens its rewards from the first level on, so the focus goes back to row 0. At
// level 0 there is no row to focus.
TEST_F(Passes, TheBattlePassOpensWhereSomethingIsToBeTaken) {
    const std::tuple<int32_t, int32_t, bool, std::optional<size_t>> cases[] = {
        // level, taken of the free track, the second track is bought, row
        {0, 0, false, std::nullopt},
        {12, 9, false, 9},
        {12, 12, false, 11},
        {12, 12, true, 0}};
    for (const auto& [level, taken, isBought, focus] : cases) {
        BattlePassInfo pass = AtLevel(level);
        pass.Getd1 = taken;
        pass.IsOpen2 = isBought;
        const auto rows = UIBattlePassModel::RewardsOf(pass);
        EXPECT_EQ(UIBattlePassModel::FocusOf(rows), focus) << level << " " << taken;
        EXPECT_EQ(rows[0].IsAllTaken(), taken > 0 && !isBought);
        // The third reward stays locked and unclaimed in all four cases, so buying the second
        // track must not open it.
        EXPECT_TRUE(rows[0].Rewards[2].IsLock && rows[0].Rewards[2].Claim == eClaim::Open);
    }
}

// What the screen promises is what the server gives.
TEST_F(Passes, APortraitOfAnEarlierSeasonIsNotPromisedAgain) {
    // The count owned is weighed against what this season's track has already given. One portrait
    // with the level taken is this season's own, so it still shows. One without the level taken,
    // or two with it, means that an earlier season gave it, and the row shows the replacement
    // item.
    constexpr int32_t level = 18, portrait = 951;
    const std::tuple<int32_t, int32_t, int32_t> cases[] = {// how often it came, taken of the free track, shown
                                                           {0, 0, portrait},
                                                           {1, level, portrait},
                                                           {1, 0, ItemTable::DIA_INDEX},
                                                           {2, level, ItemTable::DIA_INDEX}};
    for (const auto& [owned, taken, shown] : cases) {
        Game->Player().Items->SetupItemInfo({{portrait, {.Count = owned}}});
        BattlePassInfo pass = AtLevel(level);
        pass.Getd1 = taken;
        // Rows count from 0, so level 18 is row 17.
        EXPECT_EQ(UIBattlePassModel::RewardsOf(pass)[level - 1].Rewards[0].Item->DataIndex, shown)
            << owned << " " << taken;
    }
}

TEST_F(Passes, LevelsAreSoldUpToTheLastAndForWhatThePlayerHas) {
    LogIn();
    // The choice is held between 1 and what is left up to level 65: from level 10, a wish for 99
    // becomes 65 - 10 = 55. At 65 nothing is left, so the choice is 0 and cannot be bought. The
    // login's balance covers two levels but not 55.
    for (const auto& [level, wanted, chosen, canBuy] :
         {std::tuple(10, 0, 1, true), {10, 2, 2, true}, {10, 99, 55, false}, {65, 1, 0, false}}) {
        const auto it = Seen<UIBattlePassBuyLevelModel>(AtLevel(level));
        it->AddLevel.Set(wanted);
        EXPECT_EQ(std::pair(it->AddLevel.Current.Value(), it->IsEnableBuy()), std::pair(chosen, canBuy))
            << level << " " << wanted;
        it->Close();
    }
}

TEST_F(Passes, AtMidnightTheBattlePassAndItsMissionsBeginAnewWhileOpen) {
    // This text passes through Format itself before LogIn splices it in, hence the doubled braces
    // and the leading comma.
    constexpr std::string_view served =
        R"(,"AchievementDailyInfos":{{"{0}":1}},"BattlePassInfos":{{"Season":1,"Exp":200}})";
    LogIn(Format(served, int(eAchievementMissionType::BuyPointShopItem)));
    const auto pass = Seen<UIBattlePassModel>();
    const auto missions = Seen<UIBattlePassMissionModel>();
    EXPECT_TRUE(pass->IsRedDotReward && missions->TabCellInfos[0].IsRedDot);

    // The new account arrives while both screens are open and brings season 2 without points. The
    // red dots must go out and the season change with no reopening.
    Game->Reply(ePacketType::AccountGet, R"({"PID":1,"BattlePassInfos":{"Season":2}})");
    EXPECT_FALSE(pass->IsRedDotReward || missions->TabCellInfos[0].IsRedDot);
    EXPECT_EQ(pass->Info.Season, 2);
}

// The account of the new day is a moment on its way, or the server's answer is.
TEST_F(Passes, WhoClaimsFromTheSeasonThatHasJustEndedSeesTheNewOneAndNoError) {
    // Midnight nine hours ahead of UTC, so 15:00 UTC on 31 July.
    const auto midnight = (DateTime::Of(2026, 8, 1) - 9 * OneHour).Milliseconds;
    Game->Server.Answer("BattlePass/GetAllReward", "BattlePassGetAllReward", R"({"Error":241})");
    Game->Server.Answer(
        "Account/Get", "AccountGet",
        Format(R"({{"PID":1,"ServerTime":{0},"BattlePassInfos":{{"Season":2}}}})", std::to_string(midnight)));
    // Covers both orders: the claim is already on its way when the clock reaches midnight, or the
    // button is pressed just after. In both, the claim is answered with an error that must not
    // reach the player as a box.
    for (const bool pressesBefore : {false, true}) {
        Game->Reply(ePacketType::Login,
                    Format(R"({{"PID":0,"ServerTime":{0},"BattlePassInfos":{{"Season":1,"Exp":200}}}})",
                           std::to_string(midnight - OneMinute)));
        const auto pass = Seen<UIBattlePassModel>();
        const auto press = [&] { Game->Press(*pass->View, "ButtonGetAllReward"); };
        Game->Server.Holds = true;  // the season ends on the way
        if (pressesBefore) press();
        Game->Reply(ePacketType::GetTime, Format(R"({{"Time":{0}}})", std::to_string(midnight)));
        Game->Server.Holds = false;
        if (!pressesBefore) press();
        EXPECT_TRUE(Game->WaitUntil([&] { return pass->Info.Season == 2; }, 5));
        EXPECT_FALSE(Ui.IsOpen("UIMessageBox"));
        pass->Close();
    }
}

// What was chosen a moment before midnight must not be bought for the season that begins then.
TEST_F(Passes, LevelsAndRewardsAreSoldForTheirSeasonOnly) {
    const DateTime midnight = DateTime::Of(2026, 8, 1);
    // Logs in again with the clock so many milliseconds before midnight and with the given season,
    // so the clock and the season can be moved independently.
    const auto comeOn = [&](int64_t before, int32_t season) {
        Game->Reply(ePacketType::Login,
                    Format(R"({{"PID":0,"ServerTime":{0},"ItemInfos":{{"1":{{"Count":9999}}}},
            "BattlePassInfos":{{"Season":{1}}}}})",
                           std::to_string((midnight - 9 * OneHour).Milliseconds - before), season));
    };
    // Both popups sell something that belongs to one season, so both go through the same two
    // endings.
    const std::pair<ScreenId, const char*> popups[] = {{"UIBattlePassBuyLevel", "Button_BuyLevel"},
                                                       {"UIBattlePassBuy", "Button_BuyBattlePass"}};
    for (const auto& [popup, button] : popups) {
        SCOPED_TRACE(button);
        comeOn(OneMinute, 1);
        const auto pass = Seen<UIBattlePassModel>();
        const auto open = [&] {
            pass->View->OnClickEvent(button);
            return Ui.IsOpen(popup);
        };
        EXPECT_TRUE(open());
        // The clock reaches midnight while the account still says season 1: the time alone must
        // close the popup.
        comeOn(0, 1);  // the new account is still on its way
        Game->Run();
        EXPECT_FALSE(Ui.IsOpen(popup));

        comeOn(OneMinute, 1);
        EXPECT_TRUE(open());
        // Here the clock is still a minute short, and the changed season alone must close it.
        comeOn(OneMinute, 2);  // the server's clock is ahead
        Game->Run();
        EXPECT_FALSE(Ui.IsOpen(popup));
        pass->Close();
    }
}

TEST_F(Passes, TheRankPassOffersItselfOnlyTheFirstTime) {
    LogIn();
    // The offer shows a price, so the store's prices are awaited before the screen opens.
    const auto prices = Service<InAppPurchasingController>().InitializePurchasing();
    ASSERT_TRUE(Game->WaitUntil([&prices] { return prices.Done(); }, 20));
    // There is no new login between the two rounds. What differs in the second is that the offer
    // has been remembered as made.
    for (const bool isFirst : {true, false}) {
        const auto it = Seen<UIAcademyRankPassModel>();
        EXPECT_EQ(Game->Ui().IsOpen("UIPassItemList"), isFirst);
        // The third banner has no pass behind it; it is there to bring the row up to three.
        EXPECT_TRUE(it->BannerCellInfos[0].IsRedDot && !it->BannerCellInfos[2].Data);
        it->Close();
    }
}

TEST_F(Passes, OneTapClaimsAllMissionsOfAHeroAndRaisesItsPass) {
    LogIn();
    // The login holds no hero of group 12001, so that screen must close by itself.
    EXPECT_TRUE(
        Game->WaitUntil([it = Game->Ui().Open<UICharacterTotalTestModel>(12001)] { return it->Closed(); }, 20));

    const auto it = Seen<UICharacterTotalTestModel>(10001);
    Game->Server.Answer("Achievement/GetAll", "AchievementGetAll",
                        R"({"PID":1,"AchievementInfos":{"100012":2,"100014":1}})");
    // A tap on one mission that can be claimed sends the groups of all such missions, as the
    // request body checked below shows.
    it->Missions.Tap(*std::ranges::find_if(it->Missions, &PassMissionRow::IsGetable));
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UICharacterPassLevelUpResult"); }, 20));
    EXPECT_TRUE(Game->Server.Bodies("Achievement/GetAll").at(0).ends_with(R"("Groups":[100012,100014]})"));
    // Exp counts within the level, so it reads 50 of 100 and not the total. Grade is left at 0.
    EXPECT_EQ(it->Report.Value(),
              (UICharacterTotalTestModel::Standing{.Level = 3, .Exp = 50, .ExpPerLevel = 100}));
    // The claimed missions put out the first tab's dot, and the levels they brought light the
    // reward tab's.
    EXPECT_TRUE(it->TabCellInfos[1].IsRedDot && !it->TabCellInfos[0].IsRedDot);
}

// Checks the data tables against each other: the scores of a hero's missions must add up to the
// last level, or a buyer could never reach the final rewards. The pass must also have a product on
// sale.
TEST_F(Passes, EveryHerosMissionsReachTheLastLevelOfAPassThatIsSold) {
    for (const ActorPassData& pass : Service<ActorPassTable>()) {
        int32_t points = 0;
        for (const AchievementData& mission : Service<AchievementTable>())
            if (mission.TypeValue == pass.Index) points += mission.Score;
        EXPECT_EQ(ActorPassTable::GetLevel(points), ActorPassData::MAX_LEVEL) << pass.Index;
        EXPECT_TRUE(Service<ShopTable>().FindSelling(ItemTable::BUYACTORPASSDEFINE_INDEX, pass.Index))
            << pass.Index;
    }
}

TEST_F(Passes, TheQuestionForANewMenuClosesWithTheOldOne) {
    // Gives the account fragment for a menu that ends so long after noon. It starts with a comma,
    // so it fits both the login and the later account reply.
    const auto menuUntil = [](int64_t end) {
        return Format(R"(,"PointShopInfo":{{"ExpireTime":{0}}})", std::to_string(Noon + end));
    };
    LogIn(menuUntil(OneDay));
    const auto it = Seen<UIPointShopModel>();
    it->View->OnClickEvent("Button_Refresh");
    ASSERT_TRUE(Ui.IsOpen("UIMessageBox"));
    // The end moves from one day to two, which makes it another menu. The question must close,
    // while the screen stays open and is not left blocked.
    Game->Reply(ePacketType::AccountGet,
                Format(R"({{"PID":1,"ServerTime":{0}{1}}})", std::to_string(Noon), menuUntil(2 * OneDay)));
    EXPECT_FALSE(Ui.IsOpen("UIMessageBox") || it->Closed() || it->BlockReasons.Any());
}

TEST_F(Passes, ADishHasAPriceOrThePlaySign) {
    constexpr int32_t forGold = 90101, forAnAdvert = 90105;
    LogIn(Format(R"(,"PointShopInfo":{{"ExpireTime":{0},"Items":[{1},{2}]}})", std::to_string(Noon + OneDay),
                 forGold, forAnAdvert));
    const auto it = Seen<UIPointShopModel>();
    // Slot 0 costs gold and shows its price; slot 1 is paid for with an advert and shows the sign
    // instead.
    for (const size_t slot : {0, 1}) {
        const auto& dish = *it->View->Cell("RectTContainer", slot)->Get<UIPointShopSlotCell>();
        EXPECT_EQ(dish.ReqItem->Object().ActiveSelf(), slot == 0);
        EXPECT_EQ(dish.RectTAd->ActiveSelf(), slot == 1);
    }
}

TEST_F(Passes, AMenuThatCannotBeRenewedClosesTheCafeteriaAfterOneBox) {
    // 93,784 seconds are 26 hours, 3 minutes and 4 seconds. The last digit is left out of the
    // check below, so a few seconds may pass before the text is read.
    LogIn(Format(R"(,"PointShopInfo":{{"ExpireTime":{0}}})", std::to_string(Noon + 93'784'000)));
    const auto it = Seen<UIPointShopModel>();
    EXPECT_TRUE(it->TextRefreshTime.Value().starts_with("New menu in 26:03:0"));
    it->Close();

    LogIn(Format(R"(,"PointShopInfo":{{"ExpireTime":{0}}})", std::to_string(Noon + OneMinute)));
    Game->Server.Answer("PointShop/Refresh", "PointShopRefresh", R"({"Error":441})");
    const auto late = Seen<UIPointShopModel>();
    const auto comeTo = [this](int64_t time) {
        Game->Reply(ePacketType::GetTime, Format(R"({{"Time":{0}}})", std::to_string(Noon + time)));
        Game->Run(1.5);
    };
    // The menu has just ended by the game's clock, but the model holds its request back for two
    // seconds more.
    comeTo(OneMinute);
    EXPECT_TRUE(Game->Server.Bodies("PointShop/Refresh").empty())
        << "there the old menu may last for a moment yet";
    comeTo(OneMinute + 2 * OneSecond);
    Answer();
    EXPECT_TRUE(Game->WaitUntil([&] { return late->Closed(); }, 20));
    // One request and no second try: the refusal closes the screen.
    EXPECT_EQ(Game->Server.Bodies("PointShop/Refresh").size(), 1u);
}
