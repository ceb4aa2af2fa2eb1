/*
 * Plays requests and purchases against a server, a store and ads that answer as each test sets
 * them. Requests starts a game and opens a screen; a test sets an answer, sends, and lets Finish
 * run the task, which confirms boxes and gathers their words in Told. Buys puts one Outside in the
 * place of store, ads and purchase account. Server.Asked() gives the paths since it was last
 * called, so a check of it also clears the list for the next.
 */
#include "game/ui/framework/stack/Request.h"

#include <set>

#include "engine/platform/App.h"
#include "engine/ui/UIText.h"
#include "game/core/SmallLine.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/CharacterRequests.h"
#include "game/net/requests/GearRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/CharacterInfo.h"
#include "game/services/AdMediationController.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/Purchases.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/TestTasks.h"
#include "game/ui/framework/stack/UIView.h"

namespace {

std::string ErrorText(int code, const char* words = "UI_Error_Content") {
    return WithSmallLine(TextTable::Get(words), Format("ERROR CODE {0}", code));
}

using Reason = eCustomPurchaseFailureReason;
using Paths = std::vector<std::string>;

constexpr auto Heroes = R"({"10001":{"DataIndex":10001}})";
// PID 5 is what the tests count from: a reply with 6 is the next in line, 4 and 0 are lower, and 8
// skips 6 and 7.
constexpr auto Account = R"({"PID":5,"ServerTime":1000000,"CharacterInfos":{"10001":{"DataIndex":10001}}})";
constexpr auto Title = "Character/ChangeTitle";

// A screen that sends, and a server that answers as it is told.
struct Requests : testing::Test {
    void SetUp() override { Start({}); }
    void Start(const TestGame::Options& options) {
        Game.emplace(options);
        Game->Reply(ePacketType::AccountGet, Account);
        Game->Server.Answer("Account/Get", "AccountGet", Account);
        OpenScreen();
    }
    void OpenScreen() {
        It = Game->Ui().Open<UISortOptionModel>(std::vector<SortOption>());
        Game->Seen(*It);
    }

    const CS_CharacterChangeTitle ChangeTitle{.Group = 10001, .Title = 7};
    // Settle turns the Cancelled that TakeReplyAsync throws into WasCancelled. Otherwise Value
    // holds what RequestAsync gave, an optional itself: value() takes off the outer one, and the
    // inner one is empty when nothing was sent or the request was refused.
    auto Send(Sending how = {}) {
        return Settle(RequestAsync(*It, Service<MainServerHandler>(), ChangeTitle, std::move(how)));
    }
    void Grant(int pid) {
        Game->Server.Answer(Title, "CharacterChangeTitle",
                            Format(R"({{"PID":{0},"Group":10001,"Title":7}})", pid));
    }
    int32_t WornTitle() { return Game->Player().Heroes->GetCharacterInfoByGroup(10001)->Title; }

    // Runs it to its end, confirming each box. What these said, and how many rewards were shown, is in Told.
    template <class T>
    T Finish(Task<T> task) {
        Told.clear();
        UIController& ui = Game->Ui();
        Game->WaitUntil([&] {
            if (auto* box = ui.Find<UIMessageBoxModel>()) {
                Told += box->Box.Text;
                Game->Confirm();
            }
            if (auto* won = ui.Find<UICommonRewardModel>()) {
                Told += Format("{0} rewards", won->Rewards.size());
                won->Close();
            }
            // A finished task is not enough: a box or a request may outlast it, and their words
            // and paths would then be missing from the checks that follow.
            return task.Done() && !ui.IsOpen("UIMessageBox") && !Service<MainServerHandler>().IsReq();
        });
        return ResultOf(task);
    }

    std::optional<TestGame> Game;
    std::shared_ptr<CallUIEvent> It;
    std::string Told;
};

}  // namespace

TEST_F(Requests, ARefusalIsToldAndChangesNothing) {
    struct Case {
        const char *Type, *Reply;
        std::string Told;
    };
    // 27 comes in the reply's own type and 17 as an Error packet, yet both end in the same kind of
    // box. -2000 is refused without a word.
    for (const Case& c :
         {Case{"CharacterChangeTitle", R"({"Error":27})", ErrorText(27)},
          Case{"Error", R"({"result":17})", ErrorText(17)}, Case{"Error", R"({"result":-2000})", ""}}) {
        Game->Server.Answer(Title, c.Type, c.Reply);
        EXPECT_FALSE(Finish(Send()).Value.value()) << c.Reply;
        EXPECT_EQ(Told, c.Told);
        EXPECT_EQ(Game->Server.Asked(), Paths{Title});
        EXPECT_FALSE(It->BlockReasons.Any() || WornTitle());
    }
}

// Another request's answer, and no answer at all.
TEST_F(Requests, WhatIsNoAnswerIsAskedForAgainUnderTheSameNumber) {
    const std::pair<const char*, const char*> wrong[] = {{"GetTime", R"({"ServerTime":1000000})"},
                                                         {"CharacterChangeTitle", "<html>"}};
    int pid = 5;
    for (const auto& [type, reply] : wrong) {
        Game->Server.Answer(Title, type, reply);
        auto sending = Send();
        // The good answer may be set only when the box is up; earlier, a resend would get it and
        // no box would come.
        ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); }));
        Grant(++pid);
        EXPECT_TRUE(Finish(std::move(sending)).Value.value()) << reply;
        EXPECT_EQ(Told, ErrorText(-1000, "UI_NetworkError_Content"));
        // Four sends until the box opens, and a fifth after Finish confirms it, which gets the
        // good answer.
        EXPECT_EQ(Game->Server.Asked(), Paths(5, Title));
        EXPECT_EQ(WornTitle(), 7);
    }
    const auto bodies = Game->Server.Bodies(Title);
    // Resends with a new body would make this more than 2, and a second request that repeated the
    // first one's body would make it 1.
    EXPECT_EQ(std::set(bodies.begin(), bodies.end()).size(), 2u);
}

// It looks like one to an earlier request, but no other comes.
TEST_F(Requests, ALowerNumberIsTakenTheFourthTimeAndBringsTheWholeAccount) {
    // After the first round Account/Get brings PID 5 once more, so 0 is compared with 5 just as 4
    // was. The first three replies are put aside, and the fourth is taken without a box.
    for (const int pid : {4, 0}) {
        Grant(pid);
        EXPECT_TRUE(Finish(Send()).Value.value());
        EXPECT_EQ(Told, "");
        EXPECT_EQ(Game->Server.Asked(), (Paths{Title, Title, Title, Title, "Account/Get"}));
    }
}

// The first try may have set it: then the answer to the second has nothing to tell.
TEST_F(Requests, WhatHasNoNumberBringsTheWholeAccountWhenItWasSentTwice) {
    constexpr auto path = "Account/BirthDay";
    Game->Server.Answer(path, "AccountBirthDay", "<html>");
    auto sending = Settle(RequestAsync(*It, Service<MainServerHandler>(), CS_AccountBirthDay{.Day = "20000101"}));
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); }));
    // A good answer this time, but without a PID: nothing in it shows whether an earlier send was
    // carried out, hence the Account/Get at the end.
    Game->Server.Answer(path, "AccountBirthDay", "{}");
    EXPECT_TRUE(Finish(std::move(sending)).Value.value());
    EXPECT_EQ(Game->Server.Asked(), (Paths{path, path, path, path, path, "Account/Get"}));
}

// A change in between has never arrived.
TEST_F(Requests, AReplyThatSkipsANumberBringsTheWholeAccount) {
    // The account is at 5, so 6 and 7 are missing. Unlike a lower number this one is taken at the
    // first send, and the fetch makes up for the gap.
    Grant(8);
    EXPECT_TRUE(Finish(Send()).Value.value());
    EXPECT_EQ(Game->Server.Asked(), (Paths{Title, "Account/Get"}));
}

TEST_F(Requests, ABusyScreenSendsOnlyWhatBelongsToItsFlow) {
    Grant(6);
    const Guard flow = It->Busy("LevelUp");
    // MaySend turns it down before anything is awaited, so the result is there without running the
    // game.
    EXPECT_FALSE(ResultOf(Send()).Value.value());
    EXPECT_TRUE(Finish(Send({.IsInFlow = true})).Value.value());
    EXPECT_EQ(Game->Server.Asked(), Paths{Title});
    EXPECT_EQ(It->BlockReasons.List(), Paths{"LevelUp"});
}

TEST_F(Requests, AScreenMayAnswerACodeByItself) {
    Game->Server.Answer(Title, "CharacterChangeTitle", R"({"Error":362})");
    int answered = 0;
    // 362 is found in OnError, so TakeReplyAsync calls the lambda and returns before
    // ErrorHandling: one answer, no box.
    EXPECT_FALSE(Finish(Send({.OnError = {{362, [&answered] { answered++; }}}})).Value.value());
    EXPECT_EQ(answered, 1);
    EXPECT_EQ(Told, "");
}

TEST_F(Requests, AfterACloseOnlyErrorsAndWhatWasPaidForAreShown) {
    const auto closedMeanwhile = [this](Sending how) {
        auto sending = Send(std::move(how));
        // MaySend has let the request through by now; closed any earlier, the screen would send
        // nothing.
        It->Close();
        auto outcome = Finish(std::move(sending));
        OpenScreen();
        return outcome;
    };
    Game->Server.Answer(Title, "Error", R"({"result":17})");
    // OutlivesScreen does not help against an error: the box is shown, and the caller is cancelled
    // all the same.
    EXPECT_TRUE(closedMeanwhile({.OutlivesScreen = true}).WasCancelled);
    EXPECT_EQ(Told, ErrorText(17));
    Grant(6);
    EXPECT_TRUE(closedMeanwhile({}).WasCancelled);
    // The caller was cancelled, but the server did change the title, so the reply has been applied
    // nonetheless.
    EXPECT_EQ(WornTitle(), 7);
    Grant(7);
    EXPECT_TRUE(closedMeanwhile({.OutlivesScreen = true}).Value.value());
}

// The last request may have been carried out, and the account couldn't be had since.
TEST_F(Requests, AfterADoubtARequestGoesOnUnlessItSpendsAndThePlayerHasNotSeenWhatThereIs) {
    // Leaves the account in doubt: the title gets broken answers until the box opens, then a
    // refusal, and the fetch that would settle it is refused as well.
    const auto doubt = [this] {
        Game->Server.Answer("Account/Get", "Error", R"({"result":17})");
        Game->Server.Answer(Title, "CharacterChangeTitle", "<html>");
        auto sending = Send();
        Game->WaitUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); });
        Game->Server.Answer(Title, "Error", R"({"result":17})");
        EXPECT_FALSE(Finish(std::move(sending)).Value.value());
        Game->Server.Asked();
    };
    const auto consume = [this] {
        return Settle(
            RequestAsync(*It, Service<MainServerHandler>(), CS_ItemConsume{.DataIndex = 704, .Count = 1}));
    };
    const auto accountAt = [](int pid) { return Format(R"({"PID":{0},"CharacterInfos":{1}})", pid, Heroes); };
    const Paths both{"Account/Get", "Item/ItemConsume"};

    // The account comes back with 5, as the game had it. Nothing has changed, so KnowsAccountAsync
    // lets the spending through and its reply brings 6.
    doubt();
    Game->Server.Answer("Account/Get", "AccountGet", accountAt(5));
    Game->Server.Answer("Item/ItemConsume", "ItemConsume", R"({"PID":6})");
    EXPECT_TRUE(Finish(consume()).Value.value()) << "nothing had come of it";
    EXPECT_EQ(Game->Server.Asked(), both);

    // Now the game is at 6 and the server at 7, so the account has changed. The box says so and
    // nothing is consumed. The second attempt finds no doubt any more and is sent, its 8 following
    // on 7.
    doubt();
    Game->Server.Answer("Account/Get", "AccountGet", accountAt(7));
    Game->Server.Answer("Item/ItemConsume", "ItemConsume", R"({"PID":8})");
    EXPECT_FALSE(Finish(consume()).Value.value());
    EXPECT_EQ(Told, TextTable::Get("UI_Account_Changed_Content"));
    EXPECT_EQ(Game->Server.Asked(), Paths{"Account/Get"});
    EXPECT_TRUE(Finish(consume()).Value.value());

    doubt();
    Game->Server.Answer("Account/Get", "AccountGet", "<html>");
    auto spending = consume();
    ASSERT_TRUE(Game->WaitUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); }));
    // Set while the box is open: four fetches have failed, the fifth brings 9 where the game had
    // 8, and so the spending is called off.
    Game->Server.Answer("Account/Get", "AccountGet", accountAt(9));
    EXPECT_FALSE(Finish(std::move(spending)).Value.value()) << "the line was down for longer";
    EXPECT_EQ(Game->Server.Asked(), Paths(5, "Account/Get"));

    // A title doesn't pass through KnowsAccountAsync, so it is sent first, and the one Account/Get
    // comes after its reply.
    doubt();
    Game->Server.Answer("Account/Get", "AccountGet", accountAt(10));
    Grant(11);
    EXPECT_TRUE(Finish(Send()).Value.value()) << "a title costs nothing";
    EXPECT_EQ(Told, "");
    EXPECT_EQ(Game->Server.Asked(), (Paths{Title, "Account/Get"})) << "nor does the player wait twice for it";
}

// Or whoever deletes it would hear of that from the lobby, too.
TEST_F(Requests, AnAccountThatIsGoneIsNotInDoubt) {
    // The same course as doubt() above, but with the code for an invalid user in place of 17:
    // there is no account left to fetch, so the flag must be off.
    const auto isGone = Format(R"({"result":{0}})", int32_t(eErrorCode::FailAuthenticatedInvalidUser));
    Game->Server.Answer(Title, "CharacterChangeTitle", "<html>");
    auto sending = Send();
    Game->WaitUntil([this] { return Game->Ui().IsOpen("UIMessageBox"); });
    Game->Server.Answer(Title, "Error", isGone);
    Game->Server.Answer("Account/Get", "Error", isGone);
    Finish(std::move(sending));
    EXPECT_FALSE(Service<MainServerHandler>().IsAccountInDoubt());
}

// --- Purchases ---

namespace {

// Store, ads and the server behind them, in one.
struct Outside final : IStore, IAds, IPurchaseAccount {
    std::string Currency = "USD";
    std::optional<Reason> StoreSays;
    int32_t ServerSays = 0;
    bool IsWatched = true, IsSilent = false, IsOutdated = false;
    int Sold = 0, Shown = 0;
    std::vector<StorePurchase> Held;  // paid for, and not yet confirmed
    // Set only once the game has started. The store's BuyAsync and ShowAsync wait on it, so
    // neither may be called before.
    Scope* Life = nullptr;            // the game's

    Task<std::string> StartAsync(std::vector<const ShopData*> rows) override {
        // SellIn starts the store repeatedly, and without this the products of the former currency
        // would stay in front.
        _products.clear();
        for (const ShopData* row : rows) _products.push_back({row->ProductId, 5, Currency});
        co_return "";
    }
    const std::vector<StoreProduct>& Products() const override { return _products; }
    Task<Order> BuyAsync(std::string product) override {
        Sold++;
        // The frame in between gives a test time to buy twice or to close the screen while the
        // purchase is under way.
        co_await NextFrame(*Life);
        co_return StoreSays ? Order{.Failure = *StoreSays} : Order{StorePurchase{product, "receipt"}};
    }
    std::vector<StorePurchase> Unconfirmed() override { return Held; }
    void Confirm(const StorePurchase&) override { Held.clear(); }

    void Load() override {}
    bool IsReady() const override { return true; }
    Task<bool> ShowAsync() override {
        Shown++;
        // While IsSilent is set this doesn't come back, and the caller has to give up by itself.
        co_await Until([this] { return !IsSilent; }, *Life);
        co_return IsWatched;
    }

    Task<Answer> BuyAsync(const ShopData&, IAPBuyItemExtraParam, Payment) override {
        auto reply = std::make_shared<SC_IAPPurchase>();
        reply->RewardInfos = {{.DataIndex = 2, .Count = 100}};
        reply->IsOutdated = IsOutdated;
        co_return Answer{ServerSays, reply};
    }
    bool IsActiveStudentIDPackage() const override { return false; }

private:
    std::vector<StoreProduct> _products;
};

struct Buys : Requests {
    void SetUp() override {
        Start({.Replace = [this](Services& it) {
            it.StandIn<IStore>(*World);
            it.StandIn<IAds>(*World);
            it.StandIn<IPurchaseAccount>(*World);
        }});
        World->Life = &Game->Life;
        Shop = &Service<Purchases>();
        SellIn("USD");
    }
    // World belongs to this struct and Game to the base, so by itself World would be destroyed
    // first, with the game still referring to it. The screen is let go before its game.
    void TearDown() override {
        It.reset();
        Game.reset();
    }
    // The currency gets into the products only in StartAsync, so purchasing has to be initialized
    // anew for a change to show.
    void SellIn(std::string currency) {
        World->Currency = std::move(currency);
        Finish(Service<InAppPurchasingController>().InitializePurchasing());
    }
    const ShopData* Row(int32_t index) { return Service<ShopTable>().FindByShopIndex(index); }
    uint32_t AdsCounted() {
        AchievementData mission;
        mission.MissionType = eAchievementMissionType::AdViewCount;
        mission.ResetType = eAchievementResetType::Daily;
        return Game->Player().Missions->GetAchievementCurrentValue(mission);
    }

    static constexpr int32_t Package = 402, Free = 400, ForAnAd = 601;  // the package holds three items
    Purchases* Shop = nullptr;
    std::unique_ptr<Outside> World = std::make_unique<Outside>();
};

}  // namespace

TEST_F(Buys, EachOutcomeHasItsMessage) {
    const std::string failed = TextTable::Get("UI_Shop_Purchase_Fail_Content");
    struct Case {
        std::optional<Reason> Store;
        int32_t Server;
        eBought Bought;
        std::string Told;
        bool IsOutdated = false;
    };
    for (const Case& c : {
             // 406 is a grant as well, but the three rewards are those of the package, while the
             // single one in the other granted cases comes from the reply.
             Case{{}, 0, eBought::Granted, "1 rewards"},
             Case{{}, 406, eBought::Granted, "3 rewards"},
             Case{{}, 0, eBought::Granted, "1 rewards", true},
             Case{Reason::UserCancelled, 0, eBought::Failed, ""},
             Case{Reason::Deferred, 0, eBought::Pending, ""},
             Case{Reason::PaymentDeclined, 0, eBought::Failed, failed + "(5)"},
             Case{{}, 410, eBought::Failed, TextTable::Get("UI_ConfirmAge_Purchase_Limit_Content")},
             Case{{}, 402, eBought::Failed, failed + "(102)"},
             Case{{}, -3000, eBought::Failed, "-1"},
             Case{{}, -1000, eBought::Failed, ErrorText(-1000, "UI_NetworkError_Content")},
         }) {
        World->StoreSays = c.Store;
        World->ServerSays = c.Server;
        World->IsOutdated = c.IsOutdated;
        EXPECT_EQ(Finish(Shop->BuyAsync(*It, Row(Package))), c.Bought) << c.Told;
        EXPECT_EQ(Told, c.Told);
        const bool isUnknown = c.Server == 406;  // what the server has granted
        EXPECT_EQ(Game->Server.Asked(), isUnknown ? Paths{"Account/Get"} : Paths{});
        EXPECT_FALSE(It->BlockReasons.Any());
    }
}

TEST_F(Buys, OnceAndOnlyWhatIsOnOffer) {
    auto first = Shop->BuyAsync(*It, Row(Package), {.SuccessText = "UI_Purchase_Balttlepass_Purchase_Success"});
    // The first purchase still waits in the store, so the second ends at once with nothing tried.
    EXPECT_EQ(ResultOf(Shop->BuyAsync(*It, Row(Package))), eBought::NotTried);
    EXPECT_EQ(Finish(std::move(first)), eBought::Granted);
    EXPECT_EQ(Told, TextTable::Get("UI_Purchase_Balttlepass_Purchase_Success"));

    Game->Player().Shop->SetupIAPShopPurchaseInfos({{Package, {.Count = 1}}});
    EXPECT_EQ(ResultOf(Shop->BuyAsync(*It, Row(Package))), eBought::NotTried);
    EXPECT_EQ(ResultOf(Shop->BuyAsync(*It, nullptr)), eBought::NotTried);
    EXPECT_EQ(World->Sold, 1);
}

// Its first answer never came, and the account has got it since.
TEST_F(Buys, APaymentThatTheStoreStillHoldsIsHandedInAlsoWhenItIsSoldOut) {
    Game->Player().Shop->SetupIAPShopPurchaseInfos({{Package, {.Count = 1}}});
    World->Held = {{Row(Package)->ProductId, "receipt"}};
    World->ServerSays = 406;
    EXPECT_EQ(Finish(Shop->BuyAsync(*It, Row(Package))), eBought::Granted);
    // An empty Held shows that the receipt was confirmed to the store, and Sold at 0 that no new
    // payment was asked for.
    EXPECT_TRUE(World->Held.empty());
    EXPECT_EQ(World->Sold, 0);
}

TEST_F(Buys, WhatWasPaidForIsShownAfterAClose) {
    auto buying = Settle(Shop->BuyAsync(*It, Row(Package)));
    // Closed while the store is still at it. The rewards are shown all the same, and the caller is
    // cancelled.
    It->Close();
    EXPECT_TRUE(Finish(std::move(buying)).WasCancelled);
    EXPECT_EQ(Told, "1 rewards");
}

TEST_F(Buys, WonAndYenAskFirstForRealMoney) {
    SellIn("JPY");
    Game->Player().Progress->SetupBirthDay("20000101");
    const auto answer = [this](const char* button) {
        auto buying = Shop->BuyAsync(*It, Row(Package));
        const UIView& box = Game->Seen(*Game->Ui().Find("UIIAPPurchaseConfirm"));
        EXPECT_TRUE(box.Part("GroupJp")->ActiveSelf() && !box.Part("GroupKr")->ActiveSelf());
        Game->Press(box, button);
        return Finish(std::move(buying));
    };
    EXPECT_EQ(answer("Button2"), eBought::NotTried);
    EXPECT_EQ(World->Sold, 0);
    EXPECT_EQ(answer("Button1"), eBought::Granted);
    // Finish confirms message boxes only. Had the question about real money come up here, the
    // purchase would not have ended.
    EXPECT_EQ(Finish(Shop->BuyAsync(*It, Row(Free))), eBought::Granted);
    World->Held = {{Row(Package)->ProductId, "receipt"}};
    EXPECT_EQ(Finish(Shop->BuyAsync(*It, Row(Package))), eBought::Granted) << "it was paid for earlier";
}

TEST_F(Buys, AnAdCountsOnceWhatItPaidForHasCome) {
    const auto watch = [this] { return Finish(Shop->RequestForAdAsync(*It, ChangeTitle)); };
    World->IsWatched = false;
    EXPECT_FALSE(watch());
    EXPECT_EQ(Told, TextTable::Get("Ad_Fail_Content"));
    EXPECT_EQ(Finish(Shop->BuyAsync(*It, Row(ForAnAd))), eBought::Failed);
    EXPECT_EQ(Told, TextTable::Get("Ad_Fail_Content"));
    EXPECT_EQ(Game->Server.Asked(), Paths{});

    World->IsWatched = true;
    Game->Server.Answer(Title, "Error", R"({"result":17})");
    EXPECT_FALSE(watch());
    // The ad was watched, but the request it was for was refused, so it doesn't count. The two
    // that follow bring something and make 2.
    EXPECT_EQ(AdsCounted(), 0u);
    Grant(6);
    EXPECT_TRUE(watch());
    EXPECT_EQ(Finish(Shop->BuyAsync(*It, Row(ForAnAd))), eBought::Granted);
    EXPECT_EQ(AdsCounted(), 2u);

    World->Shown = 0;
    // The card's ExpireTime lies beyond the ServerTime of 1000000 in Account, so it is running:
    // WatchAdAsync says yes at once and Shown stays 0.
    Game->Player().Shop->SetupIAPShopPurchaseInfos(
        {{401, {.Count = 1, .ExpireTime = 9'000'000}}});  // the student card
    EXPECT_TRUE(ResultOf(Shop->WatchAdAsync()));
    EXPECT_EQ(World->Shown, 0);
}

TEST_F(Buys, AnAdThatNeverSaysHowItWentHasFailed) {
    World->IsSilent = true;
    auto watching = Shop->WatchAdAsync();
    Service<App>().Pause();
    Service<App>().Resume();
    // After 9.9 seconds the answer is still awaited; Finish then runs on until the wait is given
    // up.
    Game->Run(9.9, 0.1);
    EXPECT_FALSE(watching.Done());
    EXPECT_FALSE(Finish(std::move(watching)));
    EXPECT_EQ(Told, TextTable::Get("Ad_Fail_Content"));
}

TEST_F(Buys, InYenATooltipTellsPaidFromFree) {
    SellIn("JPY");
    Game->Player().Items->SetupItemInfo({{2, {.Count = 5000}}, {ItemTable::GOLDEX_DEFINE_INDEX, {.Count = 1200}}});
    // Read back and not written as 5000; the paid 1200 are part of this whole. Were held 6200, the
    // tooltip would tell 1,200 paid and 5,000 free.
    const int32_t held = Game->Player().Items->GetItemCount(2);
    const UIView& view = Game->Seen(*Game->Ui().Open<UITooltipModel>(Thing(Service<ItemTable>().Find(2))));
    const auto shown = [&view](const char* part) { return view.Part(part)->Get<UIText>()->Shown(); };
    EXPECT_EQ(shown("TextCount"), GetCommaText(held));
    EXPECT_EQ(shown("TextCountJPPaid"), "1,200");
    EXPECT_EQ(shown("TextCountJPFree"), GetCommaText(held - 1200));
    Game->ExpectReadable(view);
    Game->Picture("tooltip-yen");
}

TEST_F(Buys, LabelsFollowTheStore) {
    ShopData row = *Row(Package);
    row.EfficiencyRate = 500;
    EXPECT_EQ(Shop->PriceText(&row), "5 USD");
    EXPECT_EQ(Shop->PriceText(Row(Free)), "FREE");
    EXPECT_EQ(Shop->ValueText(&row), "500% value");
    EXPECT_EQ(Shop->ValueText(Row(Free)), "");
    World->Held = {{row.ProductId, "receipt"}};
    EXPECT_EQ(Shop->PriceText(&row), "FREE") << "it is paid for";
    row.ProductId = "unknown";
    // No price at all for a product that the store doesn't list, and none for a null row.
    EXPECT_FALSE(Shop->PriceText(&row) || Shop->PriceText(nullptr));

    SellIn("JPY");
    EXPECT_EQ(Shop->ValueText(&row), TextTable::Get("UI_Japan_Package_Recommend_02"));
    // In yen the label changes between 499 and 500, so both sides of that step are checked.
    row.EfficiencyRate = 499;
    EXPECT_EQ(Shop->ValueText(&row), TextTable::Get("UI_Japan_Package_Recommend_01"));
}
