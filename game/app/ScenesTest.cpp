/*
 * Sends the real scenes, login and screens through starts that go wrong, inside a TestGame whose
 * server the tests control. A typical test breaks one thing, such as a component, the cache, the
 * disk or the navigation, waits for the message box and checks which step or reason it names. Then
 * it mends the cause and presses Button1 to try again, or Button2 to leave. The fixtures differ in
 * what the game has at the beginning: tables or none, and SDKs that start at once or only when
 * told.
 */
#include "game/app/Scenes.h"

#include "engine/assets/Assets.h"
#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "engine/ui/UIText.h"
#include "game/app/Engine.h"
#include "game/app/gallery/SampleAccount.h"
#include "game/core/GameContent.h"
#include "game/core/LocalSettingsController.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/AuthService.h"
#include "game/services/ServiceCommon.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/login/GameStart.h"
#include "game/ui/screens/login/UILoginModel.h"

namespace {

// What goes wrong on the device, where no tour can reach.
struct BadStart : testing::Test {
    explicit BadStart(const TestGame::Options& options = {}) : Game(options) {}

    const UIView& Box() {
        // Throws instead of using an expectation, because without a box there is no view to return
        // a reference to. The test then fails at this point.
        if (!Game.WaitUntil([this] { return Game.Ui().IsOpen("UIMessageBox"); }))
            throw std::runtime_error("no box came");
        return Game.Seen(*Game.Ui().Find("UIMessageBox"));
    }
    testing::AssertionResult BoxNames(std::string_view step) {
        const std::string& text = Box().Part("TextMain")->Get<UIText>()->Shown();
        // The shown text goes along with the result, so a failed expectation prints what the box
        // said instead.
        return testing::AssertionResult(text.contains(step)) << text;
    }

    TestGame Game;
};

// Starts without the tables, for tests in which the game itself has to load them or hasn't come
// that far.
struct BadStartBeforeTheTouch : BadStart {
    BadStartBeforeTheTouch() : BadStart({.HasTables = false}) {}
};

// StartAsync stays pending until a test sets Starts, whose value becomes the result.
struct LateSdks : ISdks {
    Signal<bool> Starts;
    Scope Life;
    Task<bool> StartAsync(eSdk) override { co_return co_await Starts.Wait(Life); }
};
struct WithLateSdks {
    LateSdks Sdks;
};
// The order of the bases matters: Sdks has to exist before BadStart builds the game that is given
// a reference to it, and has to outlive that game. A plain member of this class would be made too
// late.
struct LateServices : WithLateSdks, BadStart {
    LateServices() : BadStart({.Replace = [this](Services& it) { it.StandIn<ISdks>(Sdks); }}) {}
};

struct WithoutFields final : Component {};

Task<> OpenLobbyAsync(Scope& life) {
    // The cover comes first, so that the player doesn't see the screens close. Its guard then
    // passes to the lobby, which decides when to drop it.
    Guard cover = co_await Service<UITransitionModel>().CoverAsync(life);
    Service<UIController>().CloseAll();
    Service<IScenes>().OpenLobby(std::move(cover));
}

}  // namespace

TEST_F(BadStartBeforeTheTouch, AnOverlayThatFailsIsToldAndTriedAgain) {
    // Puts a component without fields under the name ParticlePlayer, so an overlay that uses one
    // can't be built. AddAllComponents brings the real kind back before the second try.
    static constexpr ComponentKind unfit[] = {KindOf<WithoutFields>("ParticlePlayer")};
    AddComponentKinds(unfit);
    Service<Scenes>().OpenSplash();
    EXPECT_TRUE(BoxNames("Overlays"));

    AddAllComponents();
    Game.Press(Box(), "Button1");
    EXPECT_TRUE(Game.WaitUntil([this] { return Game.Ui().IsOpen("UILoginBack"); }));
    EXPECT_TRUE(Stage::Current().Lasting().Find("Overlays/UIMouseClickView"));
}

TEST_F(BadStart, ALobbyThatDoesNotComeIsToldAndTheCoverStaysUntilItDoes) {
    LogInSampleAccount();
    // While this reason is held the lobby doesn't arrive, and EnterLobbyAsync gives up after
    // LongestArrival.
    Guard stuck = Service<LobbyNavigation>().BlockReasons.Hold("Test");
    // Shared, because the cover belongs to the scene and may be dropped after the locals of this
    // test are gone, if an assertion fails early.
    const auto isCovered = std::make_shared<bool>(true);
    Service<Scenes>().OpenLobby(Guard([isCovered] { *isCovered = false; }));
    Game.Run(15, 0.1);
    EXPECT_TRUE(BoxNames("Lobby"));
    EXPECT_TRUE(*isCovered);

    stuck.Drop();
    Game.Press(Box(), "Button1");
    EXPECT_TRUE(Game.WaitUntil([isCovered] { return !*isCovered; }));
    EXPECT_TRUE(Game.Ui().IsOpen("UILobby"));
}

TEST_F(BadStart, WhoWaitsForMidnightInTheLobbyHasTheNewDayAtOnce) {
    // The lobby asks for the account only if somebody is signed in, so a user has to be there
    // first.
    Game.Wait(Service<IAuthentication>().SignInAnonymouslyAsync());
    Game.WaitUntil([] { return Service<AuthService>().GetUserInfo() != nullptr; });
    constexpr int64_t midnight = 1781103600000;  // on the game's clock
    const auto accountAt = [](int64_t time) {
        return Format(R"({{"CharacterInfos":{{"10001":{{"DataIndex":10001}}}},"ServerTime":{0}}})",
                      std::to_string(time));
    };
    // The account is dated ten seconds before midnight, so the day turns while the lobby is open
    // and within the 20 seconds waited below.
    Game.Reply(ePacketType::Login, accountAt(midnight - 10 * OneSecond));
    Service<Scenes>().OpenLobby({});
    const auto& player = Game.Player();
    ASSERT_TRUE(Game.WaitUntil([&player] { return !player.IsOfToday(); }, 20));

    // The answer was written a moment before midnight, and is on its way for longer.
    Game.Server.Holds = true;
    // One millisecond short of midnight: the reply is new, yet still belongs to yesterday.
    Game.Server.Answer("Account/Get", "AccountGet", accountAt(midnight - 1));
    Game.Run(1.5);
    Game.Server.Holds = false;
    ASSERT_TRUE(Game.WaitUntil(
        [&player] { return player.LastGetPlayerInfoKrTime == DateTime{midnight - 1}.ToGameClock(); }));
    EXPECT_FALSE(player.IsOfToday());
    // The earlier reply changed LastGetPlayerInfoKrTime, so the lobby's loop counts it as arrived
    // and asks again after 1 second instead of 60. That is why 3 seconds are enough here.
    Game.Server.Answer("Account/Get", "AccountGet", accountAt(midnight + OneSecond));
    EXPECT_TRUE(Game.WaitUntil([&player] { return player.IsOfToday(); }, 3));
}

// Decoding them takes a slow device up to a second.
TEST_F(BadStart, TheLobbysPicturesStayLoadedWhileAnotherMenuIsOpenButNotInABattle) {
    LogInSampleAccount();
    Service<Scenes>().OpenLobby({});
    auto& navigation = Service<LobbyNavigation>();
    // The first round waits for the lobby itself, the second moves on to the shop, so both
    // pictures have been needed and are then out of sight.
    for (const eLobbyMenu menu : {eLobbyMenu::Lobby, eLobbyMenu::Shop}) {
        if (menu != eLobbyMenu::Lobby) navigation.ChangeMenu(menu);
        const auto isThere = [&] { return navigation.CurrentMenu == menu && !navigation.BlockReasons.Any(); };
        ASSERT_TRUE(Game.WaitUntil(isThere, 20));
    }
    // The flag is also the expected result: both atlases are loaded while the shop is open, and
    // neither is once the battle has begun.
    for (const bool isLobby : {true, false}) {
        if (!isLobby) Service<Scenes>().OpenBattle();
        Game.Run(1);
        for (const char* atlas : {"ActorDotIllustAtlas", "Backgrounds"})
            EXPECT_EQ(Service<Assets>().Get<const Atlas>(atlas) != nullptr, isLobby) << atlas;
    }
}

TEST_F(BadStart, WhoGivesUpLeavesTheGame) {
    LogInSampleAccount();
    const Guard stuck = Service<LobbyNavigation>().BlockReasons.Hold("Test");
    Service<Scenes>().OpenLobby({});
    Game.Run(15, 0.1);
    // Button2 is the way out, where the other tests try again with Button1.
    Game.Press(Box(), "Button2");
    EXPECT_TRUE(Service<App>().Quits());
}

TEST_F(BadStartBeforeTheTouch, TablesThatFailAreFetchedAnew) {
    Game.Wait(DownloadContentAsync(Service<Assets>(), Game.Life));  // from here on their hash is trusted
    // The bundles keep their length and lose only their content, so a check of the size alone
    // wouldn't notice.
    for (const auto& file : std::filesystem::directory_iterator(Service<Device>().CacheFolder / "content"))
        if (file.path().filename().string().starts_with("Tables"))
            ReplaceFile(file.path(), std::string(file.file_size(), 'x'));

    StartProgress progress;
    // Makes one whole attempt: start, confirm the box, wait for the end. The step at which it
    // stopped is still in progress afterwards.
    const auto stepThatFails = [&] {
        const auto start = Service<GameStart>().RunAsync(progress, Game.Life);
        Game.Press(Box(), "Button1");
        EXPECT_TRUE(Game.WaitUntil([&start] { return start.Done(); }));
        return progress.Step.Value();
    };
    // The login is made to fail so that the second attempt also ends in a box. The first stops at
    // the damaged tables; the second gets past them, which shows that they were fetched anew, and
    // stops at the server.
    Game.Server.Answer("Account/Login", "Login", R"({"Error":1})");
    EXPECT_EQ(stepThatFails(), "Load Data");
    EXPECT_EQ(stepThatFails(), "Connect Server");
}

TEST_F(BadStartBeforeTheTouch, AFullDeviceIsNotCalledABadConnection) {
    for (const auto& file : std::filesystem::directory_iterator(Service<Device>().CacheFolder / "content")) {
        const std::filesystem::path bundle = file.path();
        if (!bundle.filename().string().starts_with("Tables")) continue;
        std::filesystem::remove(bundle);
        // On Linux, writing to /dev/full fails as on a disk without room. The link takes the place
        // of the partial file, so the download of the removed bundle runs into it.
        std::filesystem::create_symlink("/dev/full", bundle.string() + ".part");
    }
    StartProgress progress;
    const auto start = Service<GameStart>().RunAsync(progress, Game.Life);
    EXPECT_TRUE(BoxNames("too little room"));
    Game.Picture("full");
    Game.Press(Box(), "Button1");
    EXPECT_TRUE(Game.WaitUntil([&start] { return start.Done(); }));
}

TEST_F(BadStart, AGuestReadsThatTheDeviceIsFullAndComesInOnceThereIsRoom) {
    const auto start = Service<ServiceCommon>().InitializeGamingServicesAsync();
    ASSERT_TRUE(Game.WaitUntil([&start] { return start.Done(); }));
    Service<LocalSettingsController>().Save(eLocalSettingType::AcceptTerm, true);
    const auto login = Game.Ui().Open<UILoginModel>();
    const auto folder = Service<Device>().DataFolder / "sign-in";
    std::filesystem::create_directories(folder);
    // The same device stands where the new accounts file is written, so the guest can't be saved
    // at the first press.
    std::filesystem::create_symlink("/dev/full", folder / "accounts.json.new");
    Game.Press(Game.Seen(*login), "ButtonGuest");
    EXPECT_TRUE(BoxNames("too little room"));

    Game.Press(Box(), "Button1");
    Game.Press(Game.Seen(*login), "ButtonGuest");
    EXPECT_EQ(login->LoginStep, UILoginModel::eLoginStep::Login);
}

TEST_F(BadStart, WhatTheSystemTookFromTheCacheIsFetchedAgainOrMissedAloud) {
    LogInSampleAccount();
    const auto emptyCache = [] { remove_all(Service<Device>().CacheFolder / "content"); };
    emptyCache();
    const auto thanks = Game.Ui().Open("UISpecialThanks");
    Game.Seen(*thanks);
    EXPECT_FALSE(thanks->Closed());

    emptyCache();
    // Now the content can't be fetched either, since the address leads to a port where no server
    // is expected. The screen must then say so and not stay open.
    Service<Assets>().Redirect = [](const std::string&) { return "http://127.0.0.1:1/"; };
    Game.Ui().Open("UICharacterInfoHelp");
    EXPECT_TRUE(BoxNames("That didn't work."));
    EXPECT_FALSE(Game.Ui().IsOpen("UICharacterInfoHelp"));
}

// As long as the line wants: a minute here.
TEST_F(BadStart, WhoeverWaitsForTheCacheToBeFetchedAgainReadsHowFarItIsAndOfNoFailure) {
    LogInSampleAccount();
    auto& ui = Game.Ui();
    // The server holds its replies from before the screen is opened until after the minute and the
    // meanwhile step, so both see a download that is still waiting.
    const auto waitsForContent = [&](const std::function<void()>& open, const std::function<void()>& meanwhile) {
        remove_all(Service<Device>().CacheFolder / "content");
        Game.Server.Holds = true;
        open();
        Game.Run(60, 0.1);
        EXPECT_FALSE(ui.IsOpen("UIMessageBox"));
        meanwhile();
        Game.Server.Holds = false;
    };
    std::shared_ptr<CallUIEvent> thanks;
    const auto open = [&] { thanks = ui.Open("UISpecialThanks"); };
    // Going back during the wait has to close the waiting screen. It is then opened again, and
    // thanks points to the new one, which must survive the end of the download.
    const auto thinkBetterOfIt = [&] {
        Service<App>().Input.PressBack();
        Game.Run();
        EXPECT_TRUE(thanks->Closed());
        open();
    };
    waitsForContent(open, thinkBetterOfIt);
    Game.Seen(*thanks);
    EXPECT_FALSE(thanks->Closed());

    auto& cover = Service<UITransitionModel>();
    const SceneObject* tip = Stage::Current().Lasting().Find("Overlays/UITransitionView/Shown/Tip/TextTip");
    // Nothing has arrived while the server holds its replies, hence 0%.
    waitsForContent([&] { Game.Life.Start(OpenLobbyAsync(Game.Life)); },
                    [&] { EXPECT_EQ(tip->Get<UIText>()->Shown(), "Downloading the academy 0%"); });
    ASSERT_TRUE(Game.WaitUntil([&cover] { return !cover.IsCovered(); }));
    EXPECT_TRUE(ui.IsOpen("UILobby"));
}

TEST_F(LateServices, AreToldAndAskedAgain) {
    Service<Scenes>().OpenSplash();
    Game.Run(20.5, 0.1);
    EXPECT_TRUE(BoxNames("InitializeGamingServices"));
    // Set before the button is pressed, so that the new try finds the SDKs started.
    Sdks.Starts.Set(true);
    Game.Press(Box(), "Button1");
    EXPECT_TRUE(Game.WaitUntil([this] { return Game.Ui().IsOpen("UILoginBack"); }));
}

TEST_F(LateServices, KnowWhoHasPlayedHereAndNobodyBeginsAnew) {
    // Signs in at the provider directly, so an account exists on the device although the SDKs
    // haven't started.
    Game.Wait(Service<IAuthentication>().SignInAnonymouslyAsync());
    Service<LocalSettingsController>().Save(eLocalSettingType::AcceptTerm, true);
    const auto login = Game.Ui().Open<UILoginModel>();
    Game.Seen(*login);
    EXPECT_EQ(login->LoginStep, UILoginModel::eLoginStep::CreateAccount);
    // No button is pressed after this: the open login screen has to notice the start by itself and
    // change from creating an account to logging in.
    Sdks.Starts.Set(true);
    Game.Run(0.1);
    EXPECT_EQ(login->LoginStep, UILoginModel::eLoginStep::Login);
}
