/*
 * Tests the shop's screens, and the passes and banners that sell for money, against a scripted
 * server and a store that records what it charged. The fixture puts that store in place of the
 * real one, logs a player in and sets the clock. A test then opens a screen, taps what it sells,
 * waits until the screen is no longer blocked and looks at what was told, charged and left
 * unconfirmed. Purchases that fail halfway, offers that end while a question is open and
 * deliveries that come late take up the largest part.
 */
#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "engine/ui/UIText.h"
#include "game/core/SmallLine.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/services/InAppPurchasingController.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gacha/GachaHelper.h"
#include "game/ui/screens/gacha/UIGachaModel.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/passes/UIAcademyRankPassModel.h"
#include "game/ui/screens/passes/UICharacterTotalTestModel.h"
#include "game/ui/screens/passes/UIPassItemListModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassBuyModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassModel.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/shop/offers/UIBattleFailGuideModel.h"
#include "game/ui/screens/shop/offers/UIIAPFirstBonusModel.h"
#include "game/ui/screens/shop/offers/UIRollingOfferModel.h"
#include "game/ui/screens/shop/packages/UIShopPackagePopUpModel.h"
#include "game/ui/screens/shop/tabs/UIShopNormalModel.h"
#include "game/ui/screens/shop/tabs/UIShopPackageModel.h"
#include "game/ui/screens/shop/tabs/UIShopTreasureModel.h"

namespace {

using Refusal = eCustomPurchaseFailureReason;
using Products = std::vector<int32_t>;

// A store that keeps what it has sold until the game confirms it.
struct Till final : IStore {
    // Empty means that the store sells. Deferred takes the purchase but reports a failure, and
    // other refusals end it before anything is charged.
    std::optional<Refusal> Says;
    std::string Currency = "USD";
    // Also numbers the receipts, so the first purchase after a reset to 0 is "receipt 1".
    int Charged = 0;
    std::vector<StorePurchase> Open;

    Task<std::string> StartAsync(std::vector<const ShopData*> rows) override {
        _products.clear();
        // The currency is copied into the products here, so a change of Currency has no effect
        // until the store is started again.
        for (const ShopData* row : rows) _products.push_back({row->ProductId, 5, Currency});
        co_return "";
    }
    const std::vector<StoreProduct>& Products() const override { return _products; }
    Task<Order> BuyAsync(std::string product) override {
        if (Says && Says != Refusal::Deferred) co_return Order{.Failure = *Says};
        Open.push_back({product, Format("receipt {0}", ++Charged)});
        // With Deferred the purchase already stands in Open and has been counted, although the
        // caller gets a failure. It can turn up later through Unconfirmed.
        co_return Says ? Order{.Failure = *Says} : Order{Open.back()};
    }
    std::vector<StorePurchase> Unconfirmed() override { return Open; }
    // Clears the whole list whichever purchase is named, which is enough while a test keeps one
    // purchase open at a time.
    void Confirm(const StorePurchase&) override { Open.clear(); }

private:
    std::vector<StoreProduct> _products;
};

struct ShopScreensTest : testing::Test {
    ShopScreensTest() {
        Game.Reply(ePacketType::Login,
                   R"({"CharacterInfos":{"10001":{"DataIndex":10001}},"BattlePassInfos":{"Season":1}})");
        At(DateTime::Of(2026, 6, 10, 12));
        SellIn("USD");
        Game.Server.Answer("IAPPurchase/ShowPackage", "IAPShowPackage", "{}");
    }
    void SellIn(std::string currency) {
        Store.Currency = std::move(currency);
        // Starting the purchasing service again makes it ask the store for its products, now in
        // the new currency.
        Finish(Service<InAppPurchasingController>().InitializePurchasing());
    }
    // On the game's clock.
    void At(DateTime time) {
        Game.Player().SetupRequestServerTime(Service<Device>().Seconds());
        // Korean time goes in and UTC is stored: noon on June 10 becomes 03:00.
        Game.Player().SetupServerTime(double((time - 9 * OneHour).Milliseconds));
    }
    // A moment relative to now in UTC milliseconds, as packages keep their expiry; a negative
    // argument gives one that has passed.
    int64_t In(int64_t milliseconds) { return Game.Player().GetCurrentServerUTCTimeMilliseconds() + milliseconds; }
    void GiveOffer(int32_t offer, int64_t lasts, int32_t taken = 0) {
        Game.Player().Shop->SetupRollingOfferInfos(
            {{offer, {.EndTime = double(In(9 * OneHour + lasts)), .Geted = taken}}});
    }
    template <class T>
    T Finish(Task<T> task) {
        // Keeps the game running meanwhile, since the task depends on replies and screens that
        // advance with it.
        Game.WaitUntil([&task] { return task.Done(); });
        return task.await_resume();
    }
    template <class Model, class... Args>
    std::shared_ptr<typename Model::Showing> Open(Args... args) {
        auto it = Game.Ui().Open<Model>(args...);
        // The view has to be there before a test presses its buttons or reads its parts. The
        // shared pointer returned keeps the showing readable even after the screen has closed.
        Game.Seen(*it);
        Settle(*it);
        return it;
    }
    void Settle(CallUIEvent& it) {
        // A screen is blocked while a purchase is under way, so this is the point at which its
        // outcome can be checked. A block that doesn't lift fails the test.
        EXPECT_TRUE(Game.WaitUntil([&it] { return !it.BlockReasons.Any(); }));
    }
    // What has opened since the last call.
    std::string Told() {
        // Rewards and the text of a message box are joined if both are open. Both are closed on
        // the way, so the next call tells of new ones alone.
        std::string told = Game.Ui().IsOpen("UICommonReward") ? "rewards" : "";
        if (const auto* box = Game.Ui().Find<UIMessageBoxModel>()) {
            told += box->Box.Text;
            Game.Confirm();
        }
        Game.Ui().Close("UICommonReward");
        return told;
    }
    static Products ProductsOf(Rows<PackageCellInfo>& cards) {
        Products products;
        for (const PackageCellInfo& card : cards) products.push_back(card.Data->ShopIndex);
        return products;
    }
    static const ShopData* Row(int32_t product) { return Service<ShopTable>().FindByShopIndex(product); }

    // Must stand before Game, whose setup puts a reference to it among the services; members are
    // destroyed in reverse, so the store also outlives the game.
    Till Store;
    TestGame Game{{.Replace = [this](Services& it) { it.StandIn<IStore>(Store); }}};
};

TEST_F(ShopScreensTest, WhereverItIsPaidMoneyIsNeitherLostNorTakenTwice) {
    const auto tap = [](auto it, auto& rows, size_t row) -> std::shared_ptr<CallUIEvent> {
        rows.Tap(rows[row]);
        return it;
    };
    // These screens are opened once and serve all rounds, so a round that left one blocked would
    // show up in the next.
    const auto goods = Open<UIShopNormalModel>(UIShopNormalModel::eTab::Normal);
    const auto packages = Open<UIShopPackageModel>(ePackageType::Normal);
    const auto popup = Open<UIShopPackagePopUpModel>(std::vector{Row(402), Row(403), Row(404)});
    const auto guide = Open<UIBattleFailGuideModel>();
    const auto ranks = Open<UIAcademyRankPassModel>();
    Game.Ui().Close("UIPassItemList");
    const auto report = Open<UICharacterTotalTestModel>(10001);
    // A pass is sold through the list that Tracks.Offer opens, but the pass screen is returned,
    // because that is the one whose block is waited for.
    const auto buyTrack = [this](auto it) -> std::shared_ptr<CallUIEvent> {
        it->Tracks.Offer();
        Game.Ui().Find<UIPassItemListModel>()->Offer.OnBuyPass();
        return it;
    };
    const struct {
        std::function<std::shared_ptr<CallUIEvent>()> Buy;
        const char* Thanks = nullptr;  // a box in place of the rewards
    } counters[] = {
        {[&] { return tap(goods, goods->Shelves[0].ItemCellInfos, 0); }},
        {[&] { return tap(goods, goods->PackageCell, 0); }},
        {[&] { return tap(packages, packages->PackageCellInfos, 1); }},
        {[&] { return tap(popup, popup->MainCellInfos, 0); }},
        {[&] {
            // A successful round moves the offer on, so each round grants it afresh with two steps
            // taken and opens the screen anew. Row 2 is then the third step, the one to pay for.
            Game.Ui().Close("UIRollingOffer");
            GiveOffer(1, OneDay, 2);
            const auto offers = Open<UIRollingOfferModel>();
            return tap(offers, offers->RollingCellInfos, 2);
        }},
        {[&] { return tap(guide, guide->MainCellInfos, 0); }},
        {[&] { return buyTrack(ranks); }, "UI_AcademyPass_Reward_Purchase_Complete"},
        {[&] { return buyTrack(report); }, "UI_Actorpass_Reward_Purchase_Complete"},
        {[&] {
             const auto tracks = Open<UIBattlePassBuyModel>(
                 BattlePassInfo{.Season = 1, .Data = &*Service<BattlePassTable>().begin()});
             tracks->View->OnClickEvent("Button_Buy2");
             return tracks;
         },
         "UI_Purchase_Balttlepass_Purchase_Success"},
    };
    // Both routes get the same answer, because rolling offers are bought through a request of
    // their own. The doubled braces are how Format writes a single one.
    const auto serverSays = [this](int32_t error) {
        const std::string reply =
            Format(R"({{"Error":{0},"PID":5,"RewardInfos":[{{"DataIndex":2,"Count":9}}]}})", error);
        Game.Server.Answer("IAPPurchase/Purchase", "IAPPurchase", reply);
        Game.Server.Answer("RollingOffer/Buy", "RollingOfferBuy", reply);
    };
    // Stands ready for when the game reloads the account. The server time is 03:00 UTC on June 10,
    // noon in Korea, so a reload leaves the clock where the fixture set it, and the season and the
    // offer stay as the counters need them.
    Game.Server.Answer("Account/Get", "AccountGet",
                       R"({"ServerTime":1781060400000,"CharacterInfos":{"10001":{"DataIndex":10001}},
        "BattlePassInfos":{"Season":1},"RollingOfferInfos":{"1":{"EndTime":9e12,"Geted":2}}})");
    const std::string failed = TextTable::Get("UI_Shop_Purchase_Fail_Content");
    // Three things can happen: the store refuses and nothing is charged; money is taken but the
    // goods are still owed, as with Deferred, 402 and 410; or the purchase is complete. 406
    // belongs to the last group, as the goods have arrived already.
    const struct {
        std::optional<Refusal> Store;
        int32_t Server;
        std::string Told;
        int Charged;
        size_t ArrivesLater;  // when the lobby comes the next time, also after a restart
    } outcomes[] = {
        {Refusal::UserCancelled, 0, "", 0, 0},
        {Refusal::PaymentDeclined, 0, failed + "(5)", 0, 0},
        {Refusal::Deferred, 0, "", 1, 1},
        {{}, 402, failed + "(102)", 1, 1},
        {{}, 410, TextTable::Get("UI_ConfirmAge_Purchase_Limit_Content"), 1, 1},
        {{}, 0, "rewards", 1, 0},
        {{}, 406, "rewards", 1, 0},
    };
    auto& store = Service<InAppPurchasingController>();
    for (const auto& outcome : outcomes)
        for (const auto& counter : counters) {
            // Both loops go by reference, so subtracting the start of the array from the address
            // of the element gives its index.
            SCOPED_TRACE(Format("outcome {0} at counter {1}", &outcome - outcomes, &counter - counters));
            Store.Says = outcome.Store;
            Store.Charged = 0;
            serverSays(outcome.Server);
            Settle(*counter.Buy());
            // Passes thank with a box of their own where the other counters show rewards; failures
            // read the same at all of them.
            const bool thanks = counter.Thanks && outcome.Told == "rewards";
            EXPECT_EQ(Told(), thanks ? TextTable::Get(counter.Thanks) : outcome.Told);

            // From here on the server accepts, as it might when the player comes back later.
            serverSays(0);
            EXPECT_EQ(Finish(store.CheckPendingShopData()).size(), outcome.ArrivesLater);
            // The first check delivered what was owed, so a second one must find nothing left to
            // hand in.
            EXPECT_TRUE(Finish(store.CheckPendingShopData()).empty());
            // Checked after both deliveries, so this also proves that handing in a pending
            // purchase takes no money again.
            EXPECT_EQ(Store.Charged, outcome.Charged);
        }
}

// Somebody on the way has kept it.
TEST_F(ShopScreensTest, APaymentIsNotOverWithAnAnswerToAnEarlierOne) {
    constexpr auto purchase = "IAPPurchase/Purchase";
    // The account is known up to PID 9, so the purchase answer with PID 5 below is older than what
    // the player has already.
    Game.Reply(ePacketType::AccountGet, R"({"PID":9,"CharacterInfos":{"10001":{"DataIndex":10001}}})");
    Game.Server.Answer("Account/Get", "AccountGet", R"({"PID":9,"CharacterInfos":{"10001":{"DataIndex":10001}}})");
    Game.Server.Answer(purchase, "IAPPurchase", R"({"PID":5,"RewardInfos":[{"DataIndex":2,"Count":9}]})");
    const auto goods = Open<UIShopNormalModel>(UIShopNormalModel::eTab::Normal);
    goods->Shelves[0].ItemCellInfos.Tap(goods->Shelves[0].ItemCellInfos[0]);
    Settle(*goods);
    // The old answer must not pass for this purchase, although it lists rewards and no error. The
    // game reports a failed connection, and the payment stays open.
    EXPECT_EQ(Told(), WithSmallLine(TextTable::Get("UI_NetworkError_Content"), "ERROR CODE -1000"));

    // PID 10 is later than 9, so this answer counts: the pending purchase is delivered and
    // confirmed without a second charge.
    Game.Server.Answer(purchase, "IAPPurchase", R"({"PID":10,"RewardInfos":[{"DataIndex":2,"Count":9}]})");
    EXPECT_EQ(Finish(Service<InAppPurchasingController>().CheckPendingShopData()).size(), 1u);
    EXPECT_TRUE(Store.Open.empty() && Store.Charged == 1);
}

// "Connection lost" stood open for a while, and meanwhile the account has come. The first answer comes again.
TEST_F(ShopScreensTest, APaymentIsHandedInOnceWhenTheAccountKnowsOfItAlready) {
    constexpr auto purchase = "IAPPurchase/Purchase";
    Game.Server.Answer(purchase, "IAPPurchase", R"({"PID":1,"RewardInfos":[{"DataIndex":2,"Count":9}]})");
    const auto goods = Open<UIShopNormalModel>(UIShopNormalModel::eTab::Normal);
    // The request goes out but its answer is kept back, which leaves time for the account to come
    // in between.
    Game.Server.Holds = true;
    goods->Shelves[0].ItemCellInfos.Tap(goods->Shelves[0].ItemCellInfos[0]);
    Game.Run();
    // Carries the same PID as the answer that is still held, so that answer brings nothing newer
    // than the account.
    Game.Reply(ePacketType::AccountGet, R"({"PID":1,"CharacterInfos":{"10001":{"DataIndex":10001}}})");
    Game.Server.Holds = false;
    Settle(*goods);
    EXPECT_EQ(Told(), "rewards");
    // One body means that the purchase wasn't sent again, and the empty store below that it was
    // confirmed after all.
    EXPECT_EQ(Game.Server.Bodies(purchase).size(), 1u);
    EXPECT_TRUE(Store.Open.empty());
}

TEST_F(ShopScreensTest, WhatHasArrivedEarlierIsShownAsAReplyWouldShowIt) {
    // An answer with 406 lists no rewards, so what the popup shows can't come from the reply
    // itself.
    Game.Server.Answer("IAPPurchase/Purchase", "IAPPurchase", R"({"Error":406})");
    Game.Server.Answer("Account/Get", "AccountGet", R"({"CharacterInfos":{"10001":{"DataIndex":10001}}})");
    const auto goods = Open<UIShopNormalModel>(UIShopNormalModel::eTab::Normal);
    goods->Shelves[0].ItemCellInfos.Tap(goods->Shelves[0].ItemCellInfos[0]);
    Settle(*goods);
    const auto* popup = Game.Ui().Find<UICommonRewardModel>();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->Rewards.size(), 1u) << "the bought share of the diamonds is none of its own";
}

// Won and yen have the game ask before each purchase.
TEST_F(ShopScreensTest, AQuestionAboutMoneyClosesWithWhatItSells) {
    // In this currency a tap opens a question first, so an offer can end between the tap and the
    // consent.
    SellIn("KRW");
    const DateTime before = DateTime::Of(2026, 6, 10, 12), after = before + 2 * OneHour;
    const struct {
        const char* What;
        std::function<std::shared_ptr<CallUIEvent>()> Buy;
        std::function<void()> End;
    } offers[] = {
        {"a step of an offer",
         [this]() -> std::shared_ptr<CallUIEvent> {
             // Granted in each round, because the clock is set back to noon and the record of the
             // round before would carry over. The offer ends at 13:00, and End moves the clock to
             // 14:00.
             GiveOffer(1, OneHour, 2);
             const auto it = Open<UIRollingOfferModel>();
             it->RollingCellInfos.Tap(it->RollingCellInfos[2]);
             return it;
         },
         [&] { At(after); }},
        {"a package of an hour",
         [this]() -> std::shared_ptr<CallUIEvent> {
             Game.Player().Shop->SetupIAPShopPurchaseInfos({{421, {.ExpireTime = In(OneHour)}}});
             const auto it = Open<UIShopPackagePopUpModel>(std::vector{Row(421)});
             it->MainCellInfos.Tap(it->MainCellInfos[0]);
             return it;
         },
         [&] { At(after); }},
        {"a pass that has come meanwhile",
         [this]() -> std::shared_ptr<CallUIEvent> {
             // The End below marks the pass as owned, so the next round has to clear that before
             // the pass can be offered again.
             Game.Player().Data.AcademyPasInfos.clear();
             const auto it = Open<UIAcademyRankPassModel>();
             it->Tracks.Offer();
             Game.Ui().Find<UIPassItemListModel>()->Offer.OnBuyPass();
             return it;
         },
         [this] { Game.Player().Data.AcademyPasInfos[1].Geted2 = 1; }},
        {"a season's pass",
         [this] {
             Open<UIBattlePassModel>()->View->OnClickEvent("Button_BuyBattlePass");
             auto& tracks = *Game.Ui().Find<UIBattlePassBuyModel>();
             Game.Seen(tracks).OnClickEvent("Button_Buy2");
             // Find gives a plain pointer; sharing the ownership keeps the showing valid for the
             // checks after its screen has closed.
             return tracks.shared_from_this();
         },
         [this] { At(DateTime::Of(2026, 8, 1)); }},
    };
    for (const auto& offer : offers)
        for (const bool isAnswered : {false, true}) {
            SCOPED_TRACE(Format("{0}, answered: {1}", offer.What, isAnswered));
            // The clock goes back before the purchase, since the End of the previous round moved
            // it past the offer's time.
            At(before);
            const auto it = offer.Buy();
            const auto* question = Game.Ui().Find("UIIAPPurchaseConfirm");
            ASSERT_TRUE(question);
            // The view is fetched before the offer ends, because the question may be gone as soon
            // as the game runs again.
            UIView& view = Game.Seen(*question);
            offer.End();
            // The game hasn't run since the offer ended, so the question is still open and takes
            // the press. The consent must come to nothing all the same.
            if (isAnswered) view.OnClickEvent("Button1");  // in the same moment
            Game.Run();
            // The question has closed and the screen behind it isn't left blocked, whether the
            // player answered or not.
            EXPECT_FALSE(Game.Ui().IsOpen("UIIAPPurchaseConfirm") || it->BlockReasons.Any());
            EXPECT_FALSE(Game.Ui().IsOpen("UIPassItemList"));
            // Leaves no screen of this round behind for the next one to find.
            it->Close();
        }
    // Counted over all eight rounds, four offers with and without an answer.
    EXPECT_EQ(Store.Charged, 0);
}

TEST_F(ShopScreensTest, InYenTheBirthdayIsAskedForBeforeMoneyIsTaken) {
    SellIn("JPY");
    Game.Server.Answer("IAPPurchase/Purchase", "IAPPurchase", "{}");
    const auto goods = Open<UIShopNormalModel>(UIShopNormalModel::eTab::Normal);
    // One attempt: tap, meet the question about age, leave a birthday and close it. The result is
    // the question about the price, or null if the purchase ended before that.
    const auto buy = [&](const char* birthday) {
        goods->Shelves[0].ItemCellInfos.Tap(goods->Shelves[0].ItemCellInfos[0]);
        EXPECT_TRUE(Game.Ui().IsOpen("UIConfirmAge"));
        Game.Player().Progress->SetupBirthDay(birthday);
        Game.Ui().Close("UIConfirmAge");
        Game.Run();
        return Game.Ui().Find("UIIAPPurchaseConfirm");
    };
    // The purchase stops here, and the block must be lifted, or the second attempt couldn't start.
    EXPECT_FALSE(buy(""));
    EXPECT_FALSE(goods->BlockReasons.Any());
    const auto* question = buy("20000101");
    ASSERT_TRUE(question);
    // Consent comes last, so the one charge below belongs to this attempt and the abandoned one
    // cost nothing.
    Game.Press(Game.Seen(*question), "Button1");
    Settle(*goods);
    EXPECT_EQ(Store.Charged, 1);
}

TEST_F(ShopScreensTest, TheListOfAPassClosesWhenThePassArrives) {
    Open<UIAcademyRankPassModel>()->Tracks.Offer();
    ASSERT_TRUE(Game.Ui().IsOpen("UIPassItemList"));
    // The pass becomes owned without a purchase on this screen, as it would by a reply from
    // elsewhere. The open list has to notice by itself in the next run.
    Game.Player().Data.AcademyPasInfos[1].Geted2 = 1;
    Game.Run();
    EXPECT_FALSE(Game.Ui().IsOpen("UIPassItemList"));
}

// The server refuses to deliver, so the account tells nothing new. Then a month ends, and with it another banner.
TEST_F(ShopScreensTest, ABannerThatWasPaidForSaysSoAndKeepsItsChoice) {
    // One hour before the month ends in Korea. The package below runs for another day, so the
    // change of month ends a different banner and not this one.
    At(DateTime::Of(2026, 6, 30, 23));
    Game.Player().Shop->SetupIAPShopPurchaseInfos({{431, {.ExpireTime = In(OneDay)}}});
    // The store takes the money but the server won't hand the goods over, so the payment stays
    // open and the account shows no purchase.
    Game.Server.Answer("Gacha/SpecialActorGacha", "SpecialActorGacha", R"({"Error":402})");
    const auto it = Open<UIGachaModel>(10003);
    it->SubCellInfos.Tap(it->SubCellInfos[1]);
    it->View->OnClickEvent("SpecialActorGacha");
    Settle(*it);
    // Closes whatever the refusal has brought up; the text isn't under test here.
    Told();
    Game.Run();
    // Already paid for, so the banner must not ask for the price again.
    EXPECT_EQ(it->CurrentInfo.Value().Cost, TextTable::Get("UI_Shop_Free"));

    const size_t banners = it->TabCellInfos.size();
    // Two hours on, one banner has ended and the tabs are fewer by one. The second choice must
    // survive that, though the player touched nothing.
    At(DateTime::Of(2026, 7, 1, 1));
    Game.Run();
    ASSERT_EQ(it->TabCellInfos.size(), banners - 1);
    EXPECT_EQ(it->SubCellInfos.Selected(), &it->SubCellInfos[1]);
}

TEST_F(ShopScreensTest, AChoiceThatWasPaidForCanBeMadeAfterTheOfferHasEnded) {
    const auto isOffered = [] {
        return std::ranges::count(Service<GachaHelper>().Offered(), eGachaType::ActorSpecial,
                                  &GachaMainData::GachaType) == 1;
    };
    // Ended one millisecond ago, so on its own the banner is no longer offered.
    Game.Player().Shop->SetupIAPShopPurchaseInfos({{431, {.ExpireTime = In(-1)}}});
    EXPECT_FALSE(isOffered());
    // Put straight into the store's open purchases, as if paid in an earlier run. That alone must
    // bring the banner back, and free of charge.
    Store.Open.push_back({Row(431)->ProductId, "paid elsewhere"});
    EXPECT_TRUE(isOffered());
    EXPECT_EQ(Open<UIGachaModel>(10003)->CurrentInfo.Value().Cost, TextTable::Get("UI_Shop_Free"));
}

TEST_F(ShopScreensTest, EachTabOfPackagesListsWhatCanBeHadInItsOrder) {
    // Covers the cases that decide a listing: 400 and 402 were bought, 423 has just expired, and
    // the others have one or two hours left.
    Game.Player().Shop->SetupIAPShopPurchaseInfos({{400, {.Count = 1, .CountR = 1}},
                                                   {402, {.Count = 1}},
                                                   {421, {.ExpireTime = In(2 * OneHour)}},
                                                   {422, {.ExpireTime = In(OneHour)}},
                                                   {423, {.ExpireTime = In(-1)}},
                                                   {431, {.ExpireTime = In(OneHour)}},
                                                   {461, {.ExpireTime = In(OneHour)}}});
    const auto it = Open<UIShopPackageModel>(ePackageType::Normal);
    // 402 is gone after its purchase, while 400 stays in the list and is marked as sold out.
    EXPECT_EQ(ProductsOf(it->PackageCellInfos), (Products{400, 403, 404, 405, 406, 451, 453, 455}));
    EXPECT_TRUE(it->PackageCellInfos[0].IsSoldOut);
    // This is 404. Its end is in UTC: 15:00 on June 30 is midnight in Korea, when July begins.
    EXPECT_EQ(it->PackageCellInfos[2].End, DateTime::Of(2026, 6, 30, 15));

    // Opening the model again switches the screen that is open already, which is why the same
    // showing is read afterwards.
    Game.Ui().Open<UIShopPackageModel>(ePackageType::Special);
    // Sorted by end: 422 and 461 have one hour left and keep their order, 421 has two. The expired
    // 423 is missing, and so is 431, although its time still runs.
    EXPECT_EQ(ProductsOf(it->PackageCellInfos), (Products{422, 461, 421}));

    // One second into July the monthly packages are on sale again, with the end of the new month.
    At(DateTime::Of(2026, 7, 1, 0, 0, 1));
    Game.Ui().Open<UIShopPackageModel>(ePackageType::Normal);
    EXPECT_EQ(ProductsOf(it->PackageCellInfos), (Products{400, 403, 404, 405, 406, 451, 453, 455}));
    EXPECT_EQ(it->PackageCellInfos[2].End, DateTime::Of(2026, 7, 31, 15)) << "the next one";
}

TEST_F(ShopScreensTest, ThePopupLosesWhatIsBoughtAndGoesWithTheLast) {
    Game.Server.Answer("IAPPurchase/Purchase", "IAPPurchase", "{}");
    const auto it = Open<UIShopPackagePopUpModel>(std::vector{Row(421), Row(422)});
    // The second one is bought first, to show that the popup stays open for the one that remains.
    it->MainCellInfos.Tap(it->MainCellInfos[1]);
    Settle(*it);
    EXPECT_EQ(ProductsOf(it->MainCellInfos), Products{421});
    it->MainCellInfos.Tap(it->MainCellInfos[0]);
    Settle(*it);
    EXPECT_TRUE(it->Closed());

    // The same popup serves this package too, but with a layout of its own in place of the
    // scrolling list.
    Service<ShopHelper>().ShowStudentIDPackagePopup();
    const UIView& view = Game.Seen(*Game.Ui().Find("UIShopPackagePopUp"));
    EXPECT_TRUE(view.Part("StudentRoot")->ActiveSelf() && !view.Part("ScrollView")->ActiveSelf());
}

TEST_F(ShopScreensTest, ANewOfferIsPresentedWithItsOwnSteps) {
    GiveOffer(1, 3 * OneHour);
    GiveOffer(2, OneHour);
    GiveOffer(3, OneHour);
    GiveOffer(4, 9 * OneHour);  // has no end to show
    // Offers 1, 2 and 4 were granted and 1 alone is new. Offer 3 is held as well but isn't in the
    // list, so it must not appear.
    const auto it = Open<UIRollingOfferModel>(RollingOfferHelper::Granted{{1, 2, 4}, {1}});
    Products strip;
    for (const auto& banner : it->BannerCellInfos) strip.push_back(banner.Data ? banner.Data->Index : 0);
    // The one without an end comes first, then the others by their end, one hour before three.
    // Empty places fill the strip up to five and read as 0 here.
    EXPECT_EQ(strip, (Products{4, 2, 1, 0, 0}));
    // The screen starts with the steps of the new offer, though that stands third in the strip.
    EXPECT_EQ(it->RollingCellInfos[0].Offer->Index, 1);

    it->BannerCellInfos.Tap(it->BannerCellInfos[4]);
    // A tap on an empty place changes nothing, so the new offer stays selected.
    EXPECT_EQ(it->BannerCellInfos.Selected(), &it->BannerCellInfos[2]);
    it->BannerCellInfos.Tap(it->BannerCellInfos[0]);
    EXPECT_EQ(it->RollingCellInfos[0].Offer->Index, 4);
    EXPECT_TRUE(it->View->Part("Unlimited")->ActiveSelf());
}

TEST_F(ShopScreensTest, AnOfferThatHasEndedLeavesTheStripAndSellsNothing) {
    // With two steps taken, row 2 is the paid step, checked below before the offer runs out at
    // 13:00.
    GiveOffer(1, OneHour, 2);
    GiveOffer(2, OneDay);
    const auto it = Open<UIRollingOfferModel>();
    ASSERT_TRUE(it->RollingCellInfos[2].Offer->Index == 1 &&
                it->RollingCellInfos[2].Kind == UIRollingOfferModel::eStepKind::Paid);
    At(DateTime::Of(2026, 6, 10, 14));
    Game.Run();
    // Offer 2 moves up into the first place and leaves an empty one behind it.
    EXPECT_TRUE(it->BannerCellInfos[0].Data->Index == 2 && !it->BannerCellInfos[1].Data);
    // The steps follow the strip: they belong to the offer that remains, so the paid step of the
    // ended one can't be tapped any more.
    EXPECT_TRUE(it->RollingCellInfos[0].Offer->Index == 2 && it->BannerCellInfos[0].IsSelect);
}

TEST_F(ShopScreensTest, ATradeWaitsForItsResetOnlyIfItHasOne) {
    Game.Player().Items->SetupItemInfo({{1, {.Count = 500}}});
    // One record has a reset time that passed a millisecond ago, the other a count and no time at
    // all.
    Game.Player().Shop->SetupShopTreasureInfos({{1, {.ExpireTime = In(-1)}}, {5, {.Count = 1}}});
    Game.Server.Answer("IAPPurchase/BuyShopTreasure", "BuyShopTreasure", R"({"PID":1})");
    const auto it = Open<UIShopTreasureModel>();
    it->SilverGroupInfo.Offers.Tap(it->SilverGroupInfo.Offers[0]);
    // The player gets a message in place of a purchase, and no request goes out for this trade.
    EXPECT_EQ(Told(), TextTable::Get("UI_Shop_Treasure_Purchase_Error_Reset"));
    it->GoldGroupInfo.Offers.Tap(it->GoldGroupInfo.Offers[0]);
    Settle(*it);
    // The single body belongs to the gold offer, which went through without waiting for a reset.
    EXPECT_EQ(Game.Server.Bodies("IAPPurchase/BuyShopTreasure").size(), 1u);
}

// It grows on the page of weapons, too.
TEST_F(ShopScreensTest, TheTradeSellsNoBiggerBagThanThereIs) {
    const auto it = Open<UIShopTreasureModel>();
    // Searches the offers anew on each call, so it doesn't depend on rows that an update may have
    // replaced.
    const auto left = [&it] {
        const auto bag = std::ranges::find_if(it->GoldGroupInfo.Offers, [](const auto& offer) {
            return offer.Data->ItemInfo.DataIndex == ItemTable::INVENTORYSIZE_INDEX;
        });
        return bag->Remain;
    };
    EXPECT_EQ(left(), 12);
    Game.Player().Items->SetupItemInfo({{ItemTable::INVENTORYSIZE_INDEX, {.Count = 120}}});
    // The bag grew while the screen was open, so what remains to be sold has to follow without
    // opening it again.
    Game.Run();
    EXPECT_EQ(left(), 0);
}

TEST_F(ShopScreensTest, AHeroWhoComesWithTheFirstBonusBringsHerPackage) {
    // A first purchase is on record before the bonus is collected; the reply below then brings
    // hero 14501, who isn't in the player's login.
    Game.Player().Shop->SetupIAPShopPurchaseInfos({{201, {.Count = 1}}});
    Game.Server.Answer("IAPPurchase/IAPFirstBonus", "IAPFirstBonus", R"({"PID":1,"IAPFirstBonus":2,
        "CharacterInfos":{"14501":{"DataIndex":14501}},"RewardInfos":[{"DataIndex":11,"Value1":14501,"Count":1}]})");
    const auto it = Open<UIIAPFirstBonusModel>();
    Game.Press(*it->View, "ButtonGet");
    Game.WaitUntil([&it] { return it->Closed(); });
    // This also closes the rewards. The package of the new hero is waited for after that, since it
    // follows them and doesn't open beside them.
    EXPECT_EQ(Told(), "rewards");
    ASSERT_TRUE(Game.WaitUntil([this] { return Game.Ui().IsOpen("UIShopPackagePopUp"); }, 30));
    EXPECT_EQ(Game.Ui().Find<UIShopPackagePopUpModel>()->Offered, std::vector{Row(424)});
}

TEST_F(ShopScreensTest, TheGuideFallsBackOnWhatIsAlwaysForSale) {
    const auto it = Open<UIBattleFailGuideModel>();
    EXPECT_EQ(ProductsOf(it->MainCellInfos), (Products{451, 453, 455}));  // the server has heard of no defeat
    // Each place is judged for itself: 461 was bought and 463 has expired, so their places keep
    // 451 and 455, while 462 still runs and replaces 453.
    Game.Player().Shop->SetupIAPShopPurchaseInfos({{461, {.Count = 1, .ExpireTime = In(OneHour)}},
                                                   {462, {.ExpireTime = In(OneHour)}},
                                                   {463, {.ExpireTime = In(-1)}}});
    Game.Run();
    EXPECT_EQ(ProductsOf(it->MainCellInfos), (Products{451, 462, 455}));
}

TEST_F(ShopScreensTest, TheGuideLeadsToWhoNeedsItMost) {
    // Three heroes who differ in one thing each: 12501 wears gear, 10001 has experience, 10501 has
    // neither. Their cards are the same, and the card has level 100.
    Game.Reply(ePacketType::Login, R"({"DeckInfos":{"0":[12501,10501,10001]},
        "CharacterInfos":{"12501":{"DataIndex":12501,"EquipInfos":[1],"Cards":[53091,53091,53091]},
            "10501":{"DataIndex":10501,"Cards":[53091,53091,53091]},
            "10001":{"DataIndex":10001,"Exp":5000,"Cards":[53091,53091,53091]}},
        "EquipInfos":{"1":{"DataIndex":28106,"Level":1,"EquipActorGroup":12501}},
        "CardInfos":{"53091":{"DataIndex":53091,"Level":100}}})");
    using Way = std::pair<int32_t, eHeroPage>;
    std::optional<Way> led;
    Service<ContentsHelper>().WhenHeroWanted.Subscribe(
        [&led](int32_t hero, eHeroPage page) { led = {hero, page}; }, Game.Life);
    const auto follow = [&](const char* button) {
        // Each button starts from a fresh guide, with no hero left over from the press before.
        Game.Ui().CloseAll();
        led.reset();
        const auto it = Open<UIBattleFailGuideModel>(std::vector{12501, 10501, 10001});
        Game.Press(*it->View, button);
        // The guide closes when it leads somewhere and stays open when it has nobody to lead to.
        EXPECT_EQ(it->Closed(), led.has_value());
        return led;
    };
    EXPECT_EQ(follow("ButtonLevelUp"), Way(10501, eHeroPage::Info));
    EXPECT_EQ(follow("ButtonWeapon"), Way(10501, eHeroPage::Weapon));
    // No hero has a card left to improve, so the player is told so and isn't sent to a page.
    EXPECT_EQ(follow("ButtonCard"), std::nullopt);
    EXPECT_TRUE(Told().starts_with("Every card"));
}

TEST_F(ShopScreensTest, TheGuideStaysAwayUntilMidnight) {
    const auto comes = [this](bool isForce, const char* press = nullptr) {
        // The task is kept in a variable while the guide is looked up, pressed and closed, so it
        // isn't destroyed before the guide has gone.
        const auto shown = Service<UIBattleFailGuideModel>().OpenAsync({10001}, Game.Life, isForce);
        CallUIEvent* it = Game.Ui().Find("UIBattleFailGuide");
        if (it && press) Game.Press(Game.Seen(*it), press);
        Game.Ui().Close("UIBattleFailGuide");
        Game.Run();
        // The guide is closed by now, so the pointer is just compared with null and not followed.
        return it != nullptr;
    };
    At(DateTime::Of(2026, 6, 10, 23));
    // The first visit switches the guide off for the day, one hour before midnight in Korea.
    EXPECT_TRUE(comes(false, "ToggleDoNotShowToday"));
    EXPECT_FALSE(comes(false));
    // Forced, it comes in spite of that. The second press on the toggle takes the wish back, which
    // is why the next unforced call shows it again.
    EXPECT_TRUE(comes(true, "ToggleDoNotShowToday"));
    // The third press switches it off once more, so that the last check rests on the change of day
    // alone.
    EXPECT_TRUE(comes(false, "ToggleDoNotShowToday"));
    // Exactly midnight, not a full day after the press: the wish ends with the calendar day.
    At(DateTime::Of(2026, 6, 11));
    EXPECT_TRUE(comes(false));
}

}  // namespace
