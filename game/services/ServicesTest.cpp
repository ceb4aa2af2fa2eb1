/*
 * Tests the classes that connect the game with sign-in, configuration, payments, ads and
 * reminders. The doubles below answer, refuse, fail or stay silent as each test sets them, and
 * write down what they are told. OutsideServices holds what the tests share, Purchases puts a shop
 * on top, and Run turns frames until a task has its result. Until StartServices is called the
 * outside services count as not started, and some tests depend on that.
 */
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/Services.h"
#include "engine/base/TestFolder.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "game/core/IConfirmBox.h"
#include "game/core/LogCatcher.h"
#include "game/core/TimeController.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/services/AdMediationController.h"
#include "game/services/AuthService.h"
#include "game/services/InAppPurchasingController.h"
#include "game/services/PushMessageService.h"
#include "game/services/RemoteConfigController.h"
#include "game/services/ServiceCommon.h"
#include "game/services/local/LocalAuthentication.h"
#include "game/services/local/LocalServices.h"
#include "game/services/local/LocalStore.h"

namespace {

// The player, as far as windows and boxes ask one.
struct Player : IServiceWindow, IConfirmBox {
    // The answer to every question a window asks, such as whether to pay.
    bool SaysYes = true;
    int Boxes = 0;
    std::string LastBox;
    Signal<> Never;
    Scope Life;

    Task<bool> AskAsync(Question) override { co_return SaysYes; }
    Task<> OpenConfirm(std::string title, std::string) override {
        Boxes++;
        LastBox = title;
        // The box is never closed, so a caller that opens it again after each confirmation stays
        // at its first one, and the count shows how many callers got this far.
        co_await Never.Wait(Life);
    }
    Task<> OpenConfirmOverlay(std::string title, std::string text) override { return OpenConfirm(title, text); }
};

struct Events : IEvents {
    // Everything told, in order, with a space after each. The receiver is not noted, so an event
    // for two services appears twice.
    std::string Told;
    void Send(eEventsTo, const std::string& event, const Json&) override { Told += event + " "; }
    void SetUserId(eEventsTo, const std::string&) override {}
    void SetUserProperty(const std::string& name, const std::string& value) override {
        Told += name + "=" + value + " ";
    }
};

struct Sdks : ISdks {
    // One signal for all kinds of services. Until it is set, none of them answers.
    Signal<bool> Starts;
    Scope Life;
    Task<bool> StartAsync(eSdk) override { co_return co_await Starts.Wait(Life); }
};

struct Config : IRemoteConfig, IConfigServer {
    ConfigValues Values;
    // What the game server answers; nothing means that it has no answer.
    std::optional<ConfigValues> OfServer;
    bool Answers = true, IsSilent = false, IsDeveloper = false;
    Signal<> Never;
    Scope Life;
    void SetupDevAccount(bool isDeveloper) override { IsDeveloper = isDeveloper; }
    Task<bool> FetchAsync() override {
        // A silent service never comes back, which is different from one that answers false.
        if (IsSilent) co_await Never.Wait(Life);
        co_return Answers;
    }
    std::optional<std::string> Get(const std::string& key) const override {
        const auto found = Values.find(key);
        return found == Values.end() ? std::nullopt : std::optional(found->second);
    }
    Task<std::optional<ConfigValues>> GetRemoteConfigAsync() override { co_return OfServer; }
};

struct OutsideServices : testing::Test {
    const std::filesystem::path Folder = TestFolder();
    FrameLoop Loop;
    Services Context;
    TextTable Texts;
    // Has to come before the content: making the device clears the folder, and would delete a
    // package already written there.
    std::unique_ptr<Device> Phone = MakeDevice();
    App Program{*Phone};
    TimeController Time;
    Assets Content{EmptyPackage(), Folder / "cache", ""};
    LogCatcher Log{Content};
    Player Me;
    Sdks Start;
    Events Ears;
    ServiceCommon Common{Start, Ears, *Phone, Time, Log};
    Scope Life;

    OutsideServices() { Context.AddExisting(Texts); }
    std::unique_ptr<Device> MakeDevice() {
        // Accounts and purchases of an earlier run would change the results.
        std::filesystem::remove_all(Folder);
        auto device = Device::Make(Folder);
        // In a developer's run ServiceCommon keeps events and user properties to itself, and there
        // would be nothing to compare.
        device->DeveloperRun = false;
        return device;
    }
    std::filesystem::path EmptyPackage() const {
        WriteTestPackage(Folder / "package", {});
        return Folder / "package";
    }
    void StartServices() {
        Start.Starts.Set(true);
        // The signal wakes the waiting start; the frame gives it the time to send what has queued
        // up.
        Loop.Frame(0.01);
    }
    template <class T>
    static Task<> Keep(Task<T> task, std::optional<T>& result) {
        result = co_await std::move(task);
    }
    // The result, or nothing when there is none within 30 seconds.
    template <class T>
    std::optional<T> Run(Task<T> task) {
        std::optional<T> result;
        // A scope of its own, within the fixture's: a task that is still waiting when Run returns
        // must not write to the local result later.
        Scope running(Life);
        running.Start(Keep(std::move(task), result));
        // Long enough for the limits within the services, such as the 10 seconds that
        // RemoteConfigController waits for the start. A task that still has no result after this
        // is taken as one that does not come back.
        for (int i = 0; i < 300 && !result; i++) Loop.Frame(0.1);
        return result;
    }
};

}  // namespace

// The first two wait in the queue and are sent by the start, the third goes out directly.
TEST_F(OutsideServices, EventsWaitForTheStartAndKeepTheirOrder) {
    Common.LogNormalStageEnter(4);
    Common.SetupUserProperties("accept_push", true);
    EXPECT_EQ(Ears.Told, "");
    StartServices();
    Common.LogGacha(1);
    EXPECT_EQ(Ears.Told, "normal_stage accept_push=true gacha ");
}

TEST_F(OutsideServices, OnlyErrorsOfACaughtLogAreReported) {
    StartServices();
    // The log is not caught yet, so this error reaches no service.
    LogError("before anybody listens");
    Log.Initialize();
    // With the error after them these are 101 entries. The log keeps 100, so warning 0 is gone and
    // warning 1 is the first.
    for (int i = 0; i < 100; i++) LogWarning("warning " + std::to_string(i));
    LogError("broken");
    EXPECT_EQ(Ears.Told, "game_error game_error ");  // one for each of the two services
    EXPECT_EQ(Log.Logs().size(), 100);
    EXPECT_TRUE(Log.Logs().front().starts_with("Warning: warning 1\n")) << Log.Logs().front();
    EXPECT_TRUE(Log.Logs().back().starts_with("Error: broken\n"));
}

TEST_F(OutsideServices, AGuestIsRememberedAndKeepsTheAccountWhenLinked) {
    StartServices();
    LocalAccountPicker picker(Me);
    std::string token, id;
    {
        // Both objects end with this block. Those made after it can know the guest only from what
        // was saved on the device.
        LocalAuthentication device(*Phone);
        AuthService auth(Common, device, picker);
        // Run gives one optional and the service another: the first says that the task ended, the
        // second whether there is a token.
        EXPECT_FALSE(*Run(auth.GetUserToken()));
        EXPECT_TRUE(*Run(auth.SignInAnonymouslyAsync()));
        // The types checked in these tests are 1 for a guest, 2 for Google, 3 for Apple and 4 for
        // e-mail.
        EXPECT_EQ(auth.GetAccountType(), 1);
        token = **Run(auth.GetUserToken());
        id = auth.GetUserInfo()->Id;
        EXPECT_GE(token.size(), 32);
    }
    LocalAuthentication device(*Phone);
    AuthService auth(Common, device, picker);
    EXPECT_EQ(**Run(auth.GetUserToken()), token);

    Me.SaysYes = false;
    // The player refuses in the account window, so there is no credential.
    EXPECT_FALSE(*Run(auth.GetCredentialGoogleTask()));
    Me.SaysYes = true;
    const auto google = **Run(auth.GetCredentialGoogleTask());
    // Settle turns a failure into a value with an Error, so the test can look at it.
    Run(Settle(auth.LinkAnonymously(google)));
    EXPECT_EQ(auth.GetAccountType(), 2);
    EXPECT_FALSE(auth.IsGuestUser());
    EXPECT_EQ(auth.GetUserInfo()->DisplayName, google.Name);
    EXPECT_FALSE(*Run(auth.LinkAnonymouslyWithPlayGames())) << "only guests are linked";

    auth.SignOut();
    EXPECT_EQ(auth.GetUserInfo(), nullptr);
    EXPECT_TRUE(*Run(auth.SignInAnonymouslyAsync()));
    // Signing out ends the guest's session for good: the next anonymous sign-in makes another
    // player.
    EXPECT_NE(auth.GetUserInfo()->Id, id);
    const auto taken = Run(Settle(auth.LinkAnonymously(google)));
    EXPECT_TRUE(taken->Error) << "two players can't share one account of another service";
    // The Google account still belongs to the first player, so signing in with it brings back the
    // old id and the old token.
    EXPECT_TRUE(*Run(auth.SignInWithGoogleAsync()));
    EXPECT_EQ(auth.GetUserInfo()->Id, id);
    EXPECT_EQ(**Run(auth.GetUserToken()), token);

    EXPECT_TRUE(*Run(auth.SignInWithAppleAsync()));
    EXPECT_EQ(auth.GetAccountType(), 3);
    auto stolen = **Run(auth.GetCredentialAppleTask());
    // The nonce has to be the one the credential was made with; a changed one makes it worthless.
    stolen.RawNonce = "another";
    EXPECT_TRUE(Run(Settle(device.SignInAsync(stolen)))->Error);
}

TEST_F(OutsideServices, AGuestIsNeverWrittenOver) {
    StartServices();
    const auto file = Phone->DataFolder / "sign-in/accounts.json";
    const auto signIn = [&] {
        // A new object for each call, so that each one has to read the file again.
        LocalAuthentication device(*Phone);
        EXPECT_TRUE(Run(Settle(device.SignInAnonymouslyAsync()))->Value);
        return *Run(device.GetTokenAsync());
    };
    const std::string token = signIn();
    EXPECT_EQ(signIn(), token);

    // Whole, but written by somebody who names the fields otherwise.
    const std::string foreign = ReplaceText(*ReadFile(file), "\"List\"", "\"Accounts\"");
    ReplaceFile(file, foreign);
    // The unknown file is not taken for an empty list and overwritten: a new guest begins, and the
    // old file is kept beside it, unchanged.
    EXPECT_NE(signIn(), token);
    EXPECT_EQ(ReadFile(file.string() + ".damaged"), foreign);

    // Can't be read at all.
    std::filesystem::remove(file);
    // Now a folder stands where the file should be. It is moved aside as well, under a second
    // name, because the first is already taken.
    ReplaceFile(file / "inside", token);
    EXPECT_NE(signIn(), token);
    EXPECT_EQ(ReadFile(file.string() + ".damaged2/inside"), token);
}

TEST_F(OutsideServices, AGuestWhoCouldNotBeReadAtTheStartIsFoundByTheNextLook) {
    const auto file = Phone->DataFolder / "sign-in/accounts.json", aside = Phone->DataFolder / "aside";
    // Asks a new object, which knows nothing but what is on the disk.
    const auto sawThem = [&] {
        LocalAuthentication device(*Phone);
        return device.Remembers();
    };
    // With no file there is nothing it failed to read, so this counts as remembering.
    EXPECT_TRUE(sawThem()) << "nobody has played here";
    std::string token;
    {
        LocalAuthentication device(*Phone);
        Run(Settle(device.SignInAnonymouslyAsync()));
        token = *Run(device.GetTokenAsync());
    }
    std::filesystem::rename(file, aside);
    std::filesystem::create_directory(file);  // can be opened, but not read
    LocalAuthentication device(*Phone);
    // The saved guest can't be read, and no other one is made up in the meantime.
    EXPECT_FALSE(device.Remembers() || device.User());

    std::filesystem::remove(file);
    std::filesystem::rename(aside, file);
    // The same object as before: it reads again when asked and does not keep its first failure.
    EXPECT_TRUE(device.Remembers());
    EXPECT_EQ(*Run(device.GetTokenAsync()), token);
}

TEST_F(OutsideServices, EMailAccountsNeedTheirPassword) {
    LocalAccountPicker picker(Me);
    LocalAuthentication device(*Phone);
    AuthService auth(Common, device, picker);
    EXPECT_FALSE(*Run(auth.CreateUserWithEmailAsync("a@b.c", "secret word")))
        << "before the services have started";
    StartServices();
    EXPECT_FALSE(*Run(auth.CreateUserWithEmailAsync("nobody", "secret word")));
    EXPECT_TRUE(*Run(auth.CreateUserWithEmailAsync("a@b.c", "secret word")));
    // The address is taken, and another password does not change that.
    EXPECT_FALSE(*Run(auth.CreateUserWithEmailAsync("a@b.c", "another word")));
    EXPECT_EQ(auth.GetAccountType(), 4);
    auth.SignOut();
    EXPECT_FALSE(*Run(auth.SignInWithEmailAsync("a@b.c", "secret")));
    EXPECT_TRUE(*Run(auth.SignInWithEmailAsync("a@b.c", "secret word")));

    const auto folder = Phone->DataFolder / "sign-in";
    // The password is not written down as it was typed, and the folder is open to its owner alone.
    EXPECT_EQ(ReadFile(folder / "accounts.json")->find("secret word"), std::string::npos);
    EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms::owner_all);
}

TEST_F(OutsideServices, AVersionIsLetInUnlessANewerMinorOneIsPublished) {
    enum Is { In, Developer, Outside };
    struct {
        const char *Own, *Published;
        Is Expected;
    } const cases[] = {{"1.2.3", "1.2.3", In},        {"1.2.3", "1.2.4", In},        {"1.2.3", "1.3.0", Outside},
                       {"1.2.0", "2.2.0", Outside},   {"1.3.0", "1.2.9", Developer}, {"2.0.0", "1.9.9", Developer},
                       {"1.0.100", "1.1.0", Outside}, {"1.2.4", "1.2.3", Developer}, {"1.2.3", "1.2", Outside}};
    StartServices();
    for (const auto& [own, published, expected] : cases) {
        Config config;
        // Only the AOS key is filled in, so the test needs a device that is neither IOS nor Mac.
        config.Values = {{"AOS_Version", published}, {"Live", "true"}};
        Phone->AppVersion = own;
        // The player counts boxes over all cases, so each case looks at the difference.
        const int boxes = Me.Boxes;
        RemoteConfigController it({}, Common, config, config, Time, Me, Log, Program, *Phone);
        const auto answer = Run(it.AppVersionCheckAsync());
        // For somebody outside the check does not return, and Run ends without a result. For
        // everybody else there is one.
        EXPECT_EQ(answer.has_value(), expected != Outside) << own << " of " << published;
        EXPECT_EQ(Me.Boxes - boxes, expected == Outside) << own << " of " << published;
        EXPECT_EQ(config.IsDeveloper, expected == Developer) << own << " of " << published;
    }
}

TEST_F(OutsideServices, OneBoxStaysWhenTheServerClosesDuringPlay) {
    StartServices();
    Config config;
    config.Values = {{"AOS_Version", "1.0.0"}, {"Live", "true"}};
    Phone->AppVersion = "1.0.0";
    RemoteConfigController it({}, Common, config, config, Time, Me, Log, Program, *Phone);
    EXPECT_EQ(Run(it.ServerLiveStateCheckAsync()), true);

    config.Values["Live"] = "false";
    // Each update starts both checks again. The first one opens the box, the other two find the
    // flag set and wait without one.
    for (int i = 0; i < 3; i++) {
        config.WhenUpdated.Execute();
        Loop.Frame(0.1);
    }
    EXPECT_EQ(Me.Boxes, 1);
    // Nobody confirms the box, so the game's time stays stopped.
    EXPECT_EQ(Loop.TimeScale, 0);
}

TEST_F(OutsideServices, TheGameServerStepsInWhenTheServicesDoNotStart) {
    Config config;
    // One empty version is enough to refuse the whole answer, even on a device that would not use
    // it.
    config.OfServer = {{"AOS_Version", "1.0.0"}, {"IOS_Version", ""}, {"Live", "true"}};
    RemoteConfigController it({}, Common, config, config, Time, Me, Log, Program, *Phone);
    // The services have not started, so this first waits its full 10 seconds and then asks the
    // game server.
    EXPECT_EQ(Run(it.FetchDataAsync()), false);
    // The refused answer was not stored, and the service may not be asked before its start.
    EXPECT_EQ(it.TryGetStringValue("AOS_Version"), std::nullopt);
    (*config.OfServer)["IOS_Version"] = "1.0.0";
    EXPECT_EQ(Run(it.FetchDataAsync()), true);
    EXPECT_EQ(it.TryGetBooleanValue("Live"), true);
    // A version is there, but it is no truth value.
    EXPECT_EQ(it.TryGetBooleanValue("AOS_Version"), std::nullopt);

    StartServices();
    // Now the services run but the fetch hangs, so its own limit leads to the game server.
    config.IsSilent = true;
    EXPECT_EQ(Run(it.FetchDataAsync()), true);
    EXPECT_EQ(it.TryGetLockContents(), std::nullopt);
    // The game server's values don't have this key, so it is found at the service even while they
    // count.
    config.Values["LockContents"] = " 3, 5,x";
    EXPECT_EQ(it.TryGetLockContents(), (std::vector{eContentsType(3), eContentsType(5)}));
}

namespace {

struct ShopOfTest : ShopTable {
    // One row for each way to pay, and a fourth whose purchase also needs the choice of a hero.
    // Cells left out at the end of a row keep their defaults.
    ShopOfTest() {
        const auto faults = LoadSource("Shop",
                                       "Index\tShopIndex\tStoreType\tCurrencyType\tProductId\tSpecialActorGacha\n"
                                       "1\t1\tGoogle\tRealCash\tgems\n"
                                       "2\t2\tGoogle\tFree\t\n"
                                       "3\t3\tGoogle\tAd\t\n"
                                       "4\t4\tGoogle\tRealCash\thero\ttrue\n");
        EXPECT_TRUE(faults.empty());
    }
};

struct PurchaseAccount : IPurchaseAccount {
    int32_t Error = 0;
    bool HasPackage = false;
    std::vector<Payment> Payments;
    std::vector<int32_t> Heroes;
    Task<Answer> BuyAsync(const ShopData&, IAPBuyItemExtraParam extra, Payment payment) override {
        // Written down before the answer, so that refused attempts are in the list too. A hero of
        // 0 means that none was sent.
        Payments.push_back(payment);
        Heroes.push_back(extra.SpecialActorGacha ? extra.SpecialActorGacha->ActorGroup : 0);
        co_return Answer{Error, nullptr};
    }
    bool IsActiveStudentIDPackage() const override { return HasPackage; }
};

struct Ads : IAds {
    bool Ready = true, Rewards = true, Breaks = false;
    int Shown = 0;
    void Load() override {}
    bool IsReady() const override { return Ready; }
    Task<bool> ShowAsync() override {
        // Counts an ad that breaks as well, but not one that was never asked for.
        Shown++;
        if (Breaks) throw std::runtime_error("no picture came");
        co_return Rewards;
    }
};

struct Purchases : OutsideServices {
    using Reason = eCustomPurchaseFailureReason;
    ShopOfTest Shop;
    PurchaseAccount Account;
    Ads Screen;
    AdMediationController AdController{Common, Screen, Program};
    std::unique_ptr<LocalStore> Store;
    std::unique_ptr<InAppPurchasingController> It;

    Purchases() {
        StartServices();
        Restart();
    }
    void Restart() {
        // The controller refers to the store and has to go before the store is replaced. The
        // device's folder and the account stay, as they do when a game is started again.
        It.reset();
        Store = std::make_unique<LocalStore>(*Phone, Me);
        It = std::make_unique<InAppPurchasingController>(Shop, *Store, Account, AdController, Common, *Phone);
        EXPECT_EQ(Run(It->InitializePurchasing()), true);
    }
    // Gives the reason of the failure, or nothing when the purchase succeeded.
    std::optional<Reason> Buy(int32_t row, IAPBuyItemExtraParam extra = {}) {
        const auto result = Run(It->BuyItem(*Shop.Find(row), std::move(extra)));
        EXPECT_TRUE(result) << "every purchase has an outcome";
        return result ? result->Failure : Reason::Unknown;
    }
};

}  // namespace

TEST_F(Purchases, EveryWayToPayEndsWithOneOutcome) {
    Me.SaysYes = false;
    EXPECT_EQ(Buy(1), Reason::UserCancelled);
    // Cancelled in the store, so the game server was not even asked.
    EXPECT_TRUE(Account.Payments.empty());
    Me.SaysYes = true;
    EXPECT_EQ(Buy(1), std::nullopt);
    EXPECT_GT(Account.Payments.back().Price, 0);
    EXPECT_FALSE(Account.Payments.back().Receipt.empty());
    EXPECT_EQ(Buy(2), std::nullopt);
    EXPECT_EQ(Account.Payments.back().Receipt, "");

    EXPECT_EQ(Buy(3), std::nullopt);
    Screen.Rewards = false;
    EXPECT_EQ(Buy(3), Reason::FailAdRewarded);
    // An ad that throws ends like one that gives no reward; the exception does not reach the shop.
    Screen.Breaks = true;
    EXPECT_EQ(Buy(3), Reason::FailAdRewarded);
    Screen.Ready = false;
    EXPECT_EQ(Buy(3), Reason::FailAdRewarded);
    // With the package the row is granted without an ad, although none is ready.
    Account.HasPackage = true;
    EXPECT_EQ(Buy(3), std::nullopt);
    // The rewarded one, the one without a reward and the broken one. The ad that was not ready and
    // the purchase with the package showed nothing.
    EXPECT_EQ(Screen.Shown, 3);
    EXPECT_FALSE(Common.IsIgnoreApplicationPauseWork.Any()) << "the player is back";

    ShopData unknown;
    EXPECT_EQ(Run(It->BuyItem(unknown))->Failure, Reason::CustonUnknown);
    EXPECT_EQ(It->GetPriceFullText(*Shop.Find(2)), "FREE");
    EXPECT_EQ(It->GetPriceFullText(*Shop.Find(3)), "ERROR");
    EXPECT_TRUE(It->GetPriceFullText(*Shop.Find(1)).ends_with(" USD"));
}

TEST_F(Purchases, WhatWasPaidForArrivesAfterARestart) {
    // The store takes the money, but the game server fails to deliver.
    Account.Error = -1000;
    EXPECT_EQ(Buy(4, {.SpecialActorGacha = IAPBuySpecialActorGacha{7, 4, 14501}}), Reason::ServerError);
    Restart();
    EXPECT_TRUE(Run(It->CheckPendingShopData())->empty());
    // Uses the payment that is already there, as the comparison of receipts below shows.
    EXPECT_EQ(Buy(4), Reason::ServerError);

    Account.Error = 0;
    const auto granted = *Run(It->CheckPendingShopData());
    ASSERT_EQ(granted.size(), 1);
    EXPECT_EQ(granted[0]->Index, 4);
    // The hero was chosen before the restart and was not given again since, so the choice must
    // have been saved with the purchase.
    EXPECT_EQ(Account.Heroes.back(), 14501);
    for (const auto& payment : Account.Payments) EXPECT_EQ(payment.Receipt, Account.Payments[0].Receipt);
    // Once delivered, the payment is confirmed and does not come up a second time.
    EXPECT_TRUE(Run(It->CheckPendingShopData())->empty());
}

TEST_F(Purchases, AChoiceThatWasPaidForIsNeverTakenWithoutItsHeroAndTheNewestCounts) {
    const auto choose = [this](int32_t hero) {
        return Buy(4, {.SpecialActorGacha = IAPBuySpecialActorGacha{7, 4, hero}});
    };
    Account.Error = -1000;
    EXPECT_EQ(choose(14501), Reason::ServerError);
    EXPECT_EQ(choose(12001), Reason::ServerError);
    // Both attempts reached the server, each with the hero chosen for it.
    EXPECT_EQ(Account.Heroes, (std::vector{14501, 12001}));

    Account.Error = 0;
    // The saved choice is gone, while the store still knows of the payment.
    std::filesystem::remove(Phone->DataFolder / "purchases.json");  // as on another phone
    Restart();
    EXPECT_TRUE(Run(It->CheckPendingShopData())->empty());
    // Without a choice the server was not asked at all: the two are the attempts from above.
    EXPECT_EQ(Account.Heroes.size(), 2u);
    EXPECT_TRUE(It->HoldsPaymentFor(*Shop.Find(4)));

    Me.SaysYes = false;  // to paying again
    // Succeeds although the player would refuse to pay, so the payment held by the store was used,
    // now with the new hero.
    EXPECT_EQ(choose(10001), std::nullopt);
    EXPECT_EQ(Account.Heroes.back(), 10001);
    EXPECT_FALSE(It->HoldsPaymentFor(*Shop.Find(4)));
}

TEST_F(Purchases, AUsedReceiptEndsThePurchaseAndAFullMonthDoesNot) {
    // The month's limit is reached: the receipt stays unconfirmed and can still be delivered
    // later.
    Account.Error = 410;
    EXPECT_EQ(Buy(1), Reason::OverPurchaseMonth);
    EXPECT_EQ(Store->Unconfirmed().size(), 1);
    Account.Error = 406;
    EXPECT_EQ(Buy(4, {.SpecialActorGacha = IAPBuySpecialActorGacha{7, 4, 14501}}), Reason::AlreadyExistsReceipts);
    // The one left is that of the first purchase. The used receipt was confirmed, as it has
    // nothing more to bring.
    EXPECT_EQ(Store->Unconfirmed().size(), 1);
}

namespace {

// A store whose payments take their time, and come when the test says so.
struct SlowStore : LocalStore {
    using LocalStore::LocalStore;
    Signal<> Answers;
    Scope Life;
    Task<Order> BuyAsync(std::string) override {
        co_await Answers.Wait(Life);
        // The payment is still open at this point. The test lets it arrive later through
        // LocalStore's own BuyAsync.
        co_return Order{.Failure = eCustomPurchaseFailureReason::Deferred};
    }
};

}  // namespace

TEST_F(Purchases, ADeferredPaymentFreesTheShopAndArrivesAsWhatItWasFor) {
    SlowStore store(*Phone, Me);
    InAppPurchasingController shop(Shop, store, Account, AdController, Common, *Phone);
    Run(shop.InitializePurchasing());
    std::optional<InAppPurchasingController::Result> first;
    // Not through Run, which would wait for the outcome: this purchase has to stay open while the
    // next one is tried.
    Life.Start(
        Keep(shop.BuyItem(*Shop.Find(4), {.SpecialActorGacha = IAPBuySpecialActorGacha{7, 4, 14501}}), first));
    // One purchase at a time, even if the second is free.
    EXPECT_EQ(Run(shop.BuyItem(*Shop.Find(2)))->Failure, Reason::AlreadyExistsBuyItem);
    store.Answers.Set();
    Loop.Frame(0.1);
    EXPECT_EQ(first.value().Failure, Reason::Deferred);
    EXPECT_EQ(Run(shop.BuyItem(*Shop.Find(2)))->Failure, std::nullopt);

    // Goes past the slow store and past the shop, so the payment turns up as one that no running
    // purchase waits for.
    Run(store.LocalStore::BuyAsync("hero"));
    EXPECT_EQ(Run(shop.CheckPendingShopData())->size(), 1);
    // The 0 is the free row in between. The hero comes from the choice made when the deferred
    // purchase began.
    EXPECT_EQ(Account.Heroes, (std::vector{0, 14501}));
}

namespace {

struct ReminderAccount : IReminderAccount {
    DateTime Now;
    std::optional<DateTime> Major;
    bool OnBoarding = false;
    DateTime GetCurrentServerUTCTime() const override { return Now; }
    std::optional<DateTime> IntensiveMajorEnd() const override { return Major; }
    bool IsOnBoardingRunning() const override { return OnBoarding; }
};
struct Reminders : IReminders {
    // By id, so that a reminder scheduled again replaces the old one, and the size counts
    // different ids.
    std::map<int32_t, DateTime> List;
    void Schedule(Reminder reminder) override { List[reminder.Id] = reminder.Time; }
    void Cancel(int32_t id) override { List.erase(id); }
    void CancelAll() override { List.clear(); }
};

}  // namespace

TEST_F(OutsideServices, RemindersComeOnlyAtTimesThatThePlayerAgreedTo) {
    SettingsStore store(Folder / "settings.json", Program);
    LocalSettingsController settings(store);
    ReminderAccount account;
    Reminders reminders;
    PushMessageService it(reminders, account, settings);

    // The same moment by the device's clock, whatever its zone.
    const DateTime local = DateTime::Of(2026, 3, 4, 13);
    // Subtracts the zone's offset: at nine hours ahead of UTC, 13:00 becomes 4:00 UTC, which the
    // device shows as 13:00 again.
    account.Now = local - (local.ToDeviceClock() - local);
    account.OnBoarding = true;
    // Counted from the current 13:00, so 23 means ten hours from now.
    const auto endsAt = [&](int hour) { account.Major = account.Now + (hour - 13) * OneHour; };
    endsAt(23);

    it.BuildAllLocalNotifications();
    // Without consent there is none, although everything else speaks for them.
    EXPECT_TRUE(reminders.List.empty());

    settings.Save(eLocalSettingType::AcceptPush, true);
    it.BuildAllLocalNotifications();
    EXPECT_FALSE(reminders.List.contains(1)) << "noon is over today";
    EXPECT_EQ(reminders.List[2], DateTime::Of(2026, 3, 5, 12));
    EXPECT_FALSE(reminders.List.contains(8)) << "at night";
    EXPECT_EQ(reminders.List[9], DateTime::Of(2026, 3, 4, 18));
    // Six at noon, because today's is over, and seven at 18:00, because today's is still ahead.
    EXPECT_EQ(reminders.List.size(), 6 + 7);

    settings.Save(eLocalSettingType::AcceptPushNight, true);
    account.OnBoarding = false;
    it.BuildLocalNotificationIntensiveMajor();
    it.BuildLocalNotificationEventOnBoardingAfterDay();
    EXPECT_EQ(reminders.List[8], DateTime::Of(2026, 3, 4, 23));
    // The seven of on-boarding are cancelled now that it is over, and the major has come in with
    // id 8. The six at noon were not touched.
    EXPECT_EQ(reminders.List.size(), 6 + 1);
}

TEST_F(OutsideServices, NobodyWaitsForOneThatSaysNothing) {
    // Silent for tokens, credentials and links. Signing in anonymously is left as it is, so there
    // is a guest to try these with.
    struct SilentAuthentication final : LocalAuthentication {
        using LocalAuthentication::LocalAuthentication;
        Signal<> Never;
        Scope Life;
        Task<> SilenceAsync() { co_await Never.Wait(Life); }
        Task<std::string> GetTokenAsync() override {
            co_await Never.Wait(Life);
            co_return "";
        }
        Task<> SignInAsync(AuthCredential) override { return SilenceAsync(); }
        Task<> LinkAsync(AuthCredential) override { return SilenceAsync(); }
    };
    struct SilentStore final : LocalStore {
        using LocalStore::LocalStore;
        Signal<std::string> Never;
        Scope Life;
        Task<std::string> StartAsync(std::vector<const ShopData*>) override {
            co_return co_await Never.Wait(Life);
        }
    };
    // Before StartServices, as its signal would answer for these too. A result of false, not a
    // missing one, shows that the wait ended by itself.
    EXPECT_EQ(Run(Common.InitializeGamingServicesAsync()), false);
    EXPECT_EQ(Run(Common.InitializeSocialSdkAsync()), false);

    StartServices();
    LocalAccountPicker picker(Me);
    SilentAuthentication device(*Phone);
    AuthService auth(Common, device, picker);
    EXPECT_EQ(Run(auth.SignInAnonymouslyAsync()), true);
    const auto token = Run(auth.GetUserToken());
    // The request came to an end, and there is no token.
    EXPECT_TRUE(token && !*token);
    EXPECT_EQ(Run(auth.SignInWithGoogleAsync()), false);
    const auto link = Run(Settle(auth.LinkAnonymously({})));
    // Linking reports an error when its time is up and does not leave the caller waiting.
    EXPECT_TRUE(link && link->Error);

    SilentStore store(*Phone, Me);
    ShopTable shop;
    PurchaseAccount account;
    Ads ads;
    AdMediationController adController(Common, ads, Program);
    InAppPurchasingController purchases(shop, store, account, adController, Common, *Phone);
    // The store never finishes its start, and the shop gives up with false within Run's 30
    // seconds.
    EXPECT_EQ(Run(purchases.InitializePurchasing()), false);
}
