#include "game/ui/screens/lobby/LobbyNavigation.h"

#include "engine/assets/Assets.h"
#include "engine/assets/TestPackage.h"
#include "engine/base/TestFolder.h"
#include "engine/scene/Stage.h"
#include "engine/scene/TemplateAssets.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/UIComponents.h"
#include "engine/world/SceneView.h"
#include "game/core/AssetPool.h"
#include "game/core/IConfirmBox.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/player/ContentLocks.h"
#include "game/player/TestPlayer.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/lobby/ContentsHelper.h"

namespace {

// These three are globals because the screens that use them are separate types made from a
// template. The fixture's constructor sets them back, so no test sees the values of the one
// before.
bool refuses = false;
double saving = 0;  // seconds, of the squads
int forwarded = 0;

// Each id gives a type of its own, since the screen's description is a static constant of the
// class. UIShopMain alone is eRepeat::Forward and so hears of a link while it is open.
template <ScreenId Id, eOrderFrom From = eOrderFrom::Lobby>
struct Plain : ScreenModel<Plain<Id, From>> {
    static constexpr ScreenInfo Screen{
        .Id = Id, .From = From, .Repeat = Id == "UIShopMain" ? eRepeat::Forward : ScreenInfo().Repeat};
    using Showing = CallUIEvent;
    explicit Plain(UIController& ui) : ScreenModel<Plain>(ui) {}
    void WhenForwarded(CallUIEvent&, CallUIEvent&) { forwarded++; }
    // Two screens answer in a special way: UIStageMain refuses while the flag is set, and
    // UIFormation takes its time as if saving, then closes itself. The others agree at once.
    Task<bool> OnReqClose(CallUIEvent& it) {
        if (Id == "UIStageMain" && refuses) co_return false;
        if (Id == "UIFormation") {
            co_await Delay(saving, Clock::Real, it.Life);
            it.Close();
        }
        co_return true;
    }
};

struct PlainView final : UIView {
    void Initialize(CallUIEvent&) override {}
};

// Both kinds of message go into one count, so a test can tell that the player was told something,
// but not in which form.
struct CountingBox : IConfirmBox {
    int Asked = 0;
    Task<> OpenConfirm(std::string, std::string) override {
        Asked++;
        co_return;
    }
    Task<> OpenConfirmOverlay(std::string, std::string) override {
        Asked++;
        co_return;
    }
};

// Notes each request together with HasLink at that moment, which shows whether the navigation had
// finished its links before it asked. IsFree decides between a completed and a refused tutorial.
struct Teacher : ITutorial {
    bool IsFree = false;
    std::vector<std::pair<eTutorialType, bool>> Asked;  // whether a link was still being followed
    std::function<bool()> HasLink;
    Task<eTutorialEnd> StartAsync(eTutorialType type, bool, std::any) override {
        Asked.emplace_back(type, HasLink());
        co_return IsFree ? eTutorialEnd::Completed : eTutorialEnd::Refused;
    }
};

// A lobby of empty screens, and not of all.
struct Lobby : TestPlayer {
    Lobby() {
        static constexpr ComponentKind kinds[] = {KindOf<PlainView>("PlainView")};
        AddComponentKinds(kinds);
        AddUIComponents();
        View.Paints = false;
        refuses = false;
        saving = 0;
        forwarded = 0;
        // Tutorial is built before Navigation, so it gets the question as a function to be called
        // later.
        Tutorial.HasLink = [this] { return Navigation.HasLink(); };
        Make<"UILobbyHUD", "UILobby", "UIFormation", "UIShopMain", "UIShopPackage", "UIStageMain", "UIStoryStage",
             "UIFarmingStage", "UIMail", "UIProfile", "UIRudevavev", "UICurriculumMain">();
        // Registered before Enter, so that any link to the stages already finds its opener.
        Navigation.OpenWith("UIStageMain", [this](ContentLink link) { return OpenStagesAsync(link); });
        // The views are loaded before the first screen opens; the short runs in the tests then
        // don't depend on how fast files arrive.
        for (const auto& model : Models) Warm(model->ViewAddress());
        Hud = Ui.Open("UILobbyHUD");
        Navigation.Enter(Hud->Life);
        // Lets the first switch finish, so that UILobby is open and the block has ended when a
        // test begins.
        Run(0.5);
    }
    // The frames after closing let the screens finish while the members they use still exist.
    ~Lobby() {
        Ui.CloseAll();
        Run(0.1);
    }

    template <ScreenId... Ids>
    void Make() {
        (Models.push_back(std::make_unique<Plain<Ids>>(Ui)), ...);
    }
    // Files come from another thread, which a test doesn't wait for.
    void Warm(const std::string& view) {
        Life.Start(WarmAsync(view));
        while (!Pool.IsEnoughPool(view)) Run(0.02);
    }
    Task<> WarmAsync(std::string view) { co_await Pool.GetOrCreatePoolAsync(view, 2, Life); }
    // Plays the hub: opens the main screen together with a tab and keeps the link's place. Without
    // a place Lesson becomes -1, which differs from its initial 0 and so shows that the opener
    // ran.
    Task<bool> OpenStagesAsync(ContentLink link) {
        Lesson = link.Place.value_or(-1);
        Ui.Open("UIStageMain");
        Ui.Open(link.Content == eContentsType::Farming ? ScreenId("UIFarmingStage") : ScreenId("UIStoryStage"));
        co_return true;
    }
    // Goes in steps of 0.02 s, so Run(0.2) is about ten frames; rounding of the remainder may add
    // one.
    void Run(double seconds) {
        for (; seconds > 0; seconds -= 0.02) Loop.Frame(0.02);
    }
    bool IsFree() const { return !Navigation.BlockReasons.Any(); }
    // Everything that is open but the HUD.
    std::string Open() const {
        std::string names;
        for (const auto& it : Ui.AllEvents())
            if (it != Hud) names += it->Info().Id.Name() + " ";
        return names;
    }

    // Static, because the initializer of Content calls it while the fixture is still being built.
    // A screen added to Make needs its view in this list as well.
    static std::filesystem::path Package() {
        std::vector<TestAsset> views;
        for (const char* screen :
             {"UILobbyHUD", "UILobby", "UIFormation", "UIShopMain", "UIShopPackage", "UIStageMain", "UIStoryStage",
              "UIFarmingStage", "UIMail", "UIProfile", "UIRudevavev", "UICurriculumMain"})
            views.push_back({std::string(screen) + "View", "template", R"({"Canvas": {}, "PlainView": {}})"});
        const auto folder = TestFolder();
        WriteTestPackage(folder, views);
        return folder;
    }

    ::Stage Stage;
    SceneView View{Program};
    Canvases Sheets{View};
    Assets Content{Package(), Package() / "cache", "http://127.0.0.1:1/"};
    // A member only for the sake of order: its initializer runs after Content is built and before
    // Pool and Ui, which use it, are.
    const bool Taught = (TeachTemplates(Content), true);
    AssetPool Pool{Content};
    UIController Ui{Pool, Program};
    CountingBox Box;
    ContentLocks Locks{Player, Box};
    Teacher Tutorial;
    LobbyNavigation Navigation{Ui, Locks, Tutorial};
    // Declared after Ui, so the models are destroyed before the controller they were given.
    std::vector<std::unique_ptr<UIModel>> Models;
    std::shared_ptr<CallUIEvent> Hud;
    int Lesson = 0;
};

}  // namespace

TEST_F(Lobby, MenusTakeTurnsAndNothingHoldsTheLobby) {
    EXPECT_EQ(Open(), "UILobby ");
    Ui.Open("UIMail");
    Navigation.ChangeMenu(eLobbyMenu::Lobby);
    EXPECT_EQ(Open(), "UILobby ");  // what lay over it has closed

    Navigation.ChangeMenu(eLobbyMenu::Formation);
    // The first switch is still waiting for its screen and holds the block, so this one is refused
    // and not kept for later.
    Navigation.ChangeMenu(eLobbyMenu::Shop);  // too early: one at a time
    Run(0.2);
    EXPECT_EQ(Open(), "UIFormation ");
    EXPECT_EQ(Navigation.CurrentMenu, eLobbyMenu::Formation);

    Tutorial.Current = eTutorialType::CharacterCard;
    Navigation.ChangeMenu(eLobbyMenu::Lobby);
    Run(0.2);
    EXPECT_EQ(Navigation.CurrentMenu, eLobbyMenu::Formation);
    // The guide of cards held back the button just above, but a link takes another way and gets
    // through.
    Navigation.Goto(eContentsType::StageStory);
    Run(1);
    EXPECT_EQ(Navigation.CurrentMenu, eLobbyMenu::Lobby);
}

TEST_F(Lobby, AMenuTakesAllThatIsItsOwnAlong) {
    // Opened twice on purpose: the switch has to take both along, not just the first it finds.
    // Going straight to Ui passes the registered opener by, so no tab comes with them.
    Ui.Open("UIStageMain");
    Ui.Open("UIStageMain");
    Run(0.2);
    Guard picture;
    // Holds back each view that is shown from now on, which keeps UIFormation from counting as
    // open. Until the guard is dropped, the old screens have to stay.
    Ui.WhenShow.Subscribe([&picture](CallUIEvent* it) { picture = it->View->Await(); }, Life);
    Navigation.ChangeMenu(eLobbyMenu::Formation);
    Run(0.2);
    EXPECT_EQ(Open(), "UILobby UIStageMain UIStageMain UIFormation ") << "until that is seen";
    picture.Drop();
    Run(0.2);
    EXPECT_EQ(Open(), "UIFormation ");
}

TEST_F(Lobby, AScreenThatRefusesKeepsItsMenu) {
    Navigation.Goto(eContentsType::StageStory, 12);
    Run(1);
    EXPECT_EQ(Open(), "UILobby UIStageMain UIStoryStage ");
    // The hub now says no when asked, so the switch ends before anything opens: UILobby stays, the
    // menu stays, and the block is released.
    refuses = true;
    Navigation.ChangeMenu(eLobbyMenu::Formation);
    Run(0.2);
    EXPECT_TRUE(Ui.IsOpen("UILobby") && IsFree());
    EXPECT_EQ(Navigation.CurrentMenu, eLobbyMenu::Lobby);
}

TEST_F(Lobby, AScreenThatSavesFirstGoesOnMeanwhile) {
    Navigation.ChangeMenu(eLobbyMenu::Formation);
    Run(0.2);
    // The formation takes 2 s to agree. After 1 s it is still open and the picture still moves;
    // after 2.2 s in all, the switch has gone through.
    saving = 2;
    Navigation.Goto(eContentsType::ShopNormal);
    Run(1);
    EXPECT_TRUE(Ui.IsOpen("UIFormation") && !View.HoldsPicture());
    Run(1.2);
    EXPECT_EQ(Navigation.CurrentMenu, eLobbyMenu::Shop);
}

TEST_F(Lobby, LinksKeepTheirPlaceOnTheWayAndFollowOneAnother) {
    Navigation.ChangeMenu(eLobbyMenu::Formation);
    Run(0.2);
    Navigation.Goto(eContentsType::StageStory, 12);
    EXPECT_FALSE(IsFree());
    Run(0.1);
    // Waits in the slot while the first link is on its way. Lesson 12 proves that the first was
    // followed to its end with its place; the stages then close for the mail.
    Navigation.Goto(eContentsType::Mail);  // asked for on the way
    Run(2);
    EXPECT_EQ(Lesson, 12);
    EXPECT_EQ(Open(), "UILobby UIMail ");

    Navigation.Goto(eContentsType::Profile);
    Run(0.1);
    EXPECT_EQ(Open(), "UILobby UIMail UIProfile ");  // over whatever there is
    Run(1);
    Navigation.Goto(eContentsType::ShopPackage);  // the shop comes, its page doesn't
    // UIShopPackage has a model, but nobody opens it, so the link waits the full 10 s for it:
    // still blocked after 5 s, free after 13.
    Run(5);
    EXPECT_EQ(Open(), "UIShopMain ");
    EXPECT_FALSE(IsFree());
    Run(8);
    EXPECT_TRUE(IsFree());
}

TEST_F(Lobby, ALinkShowsNoMenuOnTheWay) {
    Navigation.ChangeMenu(eLobbyMenu::Formation);
    Run(0.2);
    std::vector<std::string> seen{Open()};
    // Declared after the list it writes to, so the subscription ends before the list is destroyed.
    Scope watch;
    View.WhenShown.Subscribe(
        [&] {
            if (seen.back() != Open()) seen.push_back(Open());
        },
        watch);
    Navigation.Goto(eContentsType::StageStory);
    Run(1);
    // Two entries mean that no picture in between showed the lobby without its stages.
    EXPECT_EQ(seen, (std::vector<std::string>{"UIFormation ", "UILobby UIStageMain UIStoryStage "}));
}

TEST_F(Lobby, LockedUnknownAndMissingContentsLeaveTheLobbyFree) {
    // Three ways to lead nowhere: Farming is locked, Dormitory has no row in the table, and
    // BattlePass has one but no screen in this fixture. Only the locked one speaks to the player,
    // hence the single message.
    for (const auto content : {eContentsType::Farming, eContentsType::Dormitory, eContentsType::BattlePass}) {
        Navigation.Goto(content);
        Run(0.5);
        EXPECT_TRUE(IsFree()) << EnumName(content);
        EXPECT_EQ(Open(), "UILobby ");
    }
    EXPECT_EQ(Box.Asked, 1);
}

TEST_F(Lobby, ALinkToTheCoursesAsksNoLock) {
    ASSERT_TRUE(Locks.IsLockContents(eContentsType::Curriculum));
    Navigation.Goto(eContentsType::Curriculum);
    Run(1);
    EXPECT_EQ(Open(), "UILobby UIRudevavev ");
    EXPECT_EQ(Box.Asked, 0);
    // While the content is locked, the first of its three screens is enough. Waiting for the
    // others would keep the lobby blocked for 10 s, far beyond this one.
    EXPECT_TRUE(IsFree());  // and waits for no course
}

TEST_F(Lobby, WhatHasJustBeenReachedBeginsWithItsTutorialInTheHub) {
    Login(R"({"StageInfos":{"8":{"ClearCount":1}}})");
    ASSERT_TRUE(Locks.IsLockContents(eContentsType::AbilityTest));
    ContentsHelper helper(Navigation, Player, Locks, Game.Get<ShopTable>(), Box);
    const AchievementData mission{.MissionType = eAchievementMissionType::ClearAbilityTest};
    EXPECT_TRUE(helper.IsGotoable(mission));
    helper.Goto(mission);
    Run(1);
    // The ability test is still locked but its tutorial is due, so the link is turned into one to
    // the story stages and no message appears.
    EXPECT_EQ(Open(), "UILobby UIStageMain UIStoryStage ");
    EXPECT_EQ(Box.Asked, 0);
}

TEST_F(Lobby, WhatOnlyItsTutorialKeepsLockedBeginsWithThatOrSaysSo) {
    Login(R"({"StageInfos":{"6":{"ClearCount":1}}})");
    ASSERT_TRUE(Locks.TutorialDue(eContentsType::CoordiHouse));
    using enum eTutorialType;
    // What the tutorial answers, what is already playing, and how many messages there are by then
    // in all. The count isn't reset between the cases, so the 1 belongs to the last, where the
    // tutorial refuses and isn't playing either.
    const std::tuple<bool, eTutorialType, int> cases[] = {
        {true, None, 0}, {false, UnlockCoordiHouse, 0} /* the second tap of a double one */, {false, None, 1}};
    for (const auto& [isFree, playing, told] : cases) {
        Tutorial.IsFree = isFree;
        Tutorial.Current = playing;
        Navigation.Goto(eContentsType::CoordiHouse);
        Run(1);
        EXPECT_EQ(Box.Asked, told);
    }
    // Asked once in each case, and each time with HasLink already false: the link has to be over
    // before the tutorial starts.
    EXPECT_EQ(Tutorial.Asked, std::vector(3, std::pair(UnlockCoordiHouse, false)));
}

TEST_F(Lobby, ALinkIntoThePresentShopGoesToItsMainScreen) {
    Navigation.ChangeMenu(eLobbyMenu::Shop);
    Run(0.2);
    Navigation.Goto(eContentsType::ShopPackage);
    // Shorter than the 0.3 s of rest after a shown content, so being free now means that the link
    // ended with the forward and waited for no page.
    Run(0.2);
    EXPECT_EQ(forwarded, 1);
    EXPECT_EQ(Open(), "UIShopMain ");
    EXPECT_TRUE(IsFree());
}

TEST_F(Lobby, WhoClosesAScreenWhileItComesHasTheLobbyAtOnce) {
    int closed = 0;
    Navigation.WhenOpened.Subscribe(
        [&](ScreenId id, const ContentLink&) {
            // Closes the screen inside the very call that announces it, before the navigation
            // begins to wait. It has to notice that at once instead of after 10 s.
            Ui.Close(id);
            closed++;
        },
        Life);
    Navigation.Goto(eContentsType::Mail);
    Run(0.5);
    // The lobby was the present menu already, so the mail is the one screen that was opened.
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(IsFree());
}

TEST_F(Lobby, ALinkWaitsForTheNextLobby) {
    Navigation.Goto(eContentsType::Profile);
    Run(0.1);
    // Kept apart from the link in progress: the profile stays open and no mail comes in this
    // lobby.
    Navigation.Next(eContentsType::Mail);  // a battle is to begin, though this one is still being followed
    Run(1);
    EXPECT_EQ(Open(), "UILobby UIProfile ");
    // The visit lives in the HUD's scope, so closing it ends the visit, and the calls below meet
    // no lobby.
    Hud->Close();
    Ui.CloseAll();
    Run(1);
    // Takes the place of the mail that was waiting. The switch and the Open after it are lost, as
    // neither is kept for a later lobby.
    Navigation.Goto(eContentsType::StageStory, 3);  // during the battle
    Navigation.ChangeMenu(eLobbyMenu::Shop);
    Navigation.Open("UIMail");
    Run(1);
    EXPECT_EQ(Open(), "");
    Hud = Ui.Open("UILobbyHUD");
    Navigation.Enter(Hud->Life);
    Run(1);
    EXPECT_EQ(Open(), "UILobby UIStageMain UIStoryStage ");
    EXPECT_EQ(Lesson, 3);
}

TEST_F(Lobby, ShortcutsAndTheirTestReadOneTable) {
    ContentsHelper helper(Navigation, Player, Locks, Game.Get<ShopTable>(), Box);
    using enum eAchievementMissionType;
    for (const auto locked : {ClearFarmingStage, ClearCostumeStage, OlympiadScore, CurriculumLevelUpCount})
        EXPECT_FALSE(helper.IsGotoable({.MissionType = locked})) << EnumName(locked);
    // Runs through every mission type there is, so a new one is tested without a change here. No
    // frame passes inside the loop, so a message has to come within the call to Goto itself.
    for (const auto& entry : EnumOf<eAchievementMissionType>().Entries()) {
        const auto type = eAchievementMissionType(entry.Value);
        const int asked = Box.Asked;
        const AchievementData mission{.MissionType = type, .TypeValue = 5};
        const bool leads = helper.IsGotoable(mission);
        helper.Goto(mission);
        if (!leads && type != eAchievementMissionType::IsCheckBuyShopItemCount)
            EXPECT_EQ(Box.Asked, asked + 1) << entry.Name;  // whoever stays is told why
    }
    // Long enough for a link that waits 10 s for a screen missing here, so the last step starts
    // from a free lobby.
    Run(20);
    Navigation.Goto(eContentsType::Mail);
    Run(1);
    // The value of the mission arrives as the link's place: 5 goes in and is read back from the
    // opener as Lesson.
    helper.Goto({.MissionType = eAchievementMissionType::IsCheckStoryStageBestScore, .TypeValue = 5});
    Run(1);
    EXPECT_EQ(Lesson, 5);
}

TEST_F(Lobby, AMissionOfOneHeroLeadsToHer) {
    // The first two are keys of the account below; the third belongs to no hero in it.
    constexpr int32_t first = 100, second = 200, missing = 300;
    Login(R"({"CharacterInfos":{"100":{"DataIndex":101},"200":{"DataIndex":201}}})");
    ContentsHelper helper(Navigation, Player, Locks, Game.Get<ShopTable>(), Box);
    std::vector<std::pair<int32_t, eHeroPage>> wanted;
    helper.WhenHeroWanted.Subscribe([&](int32_t hero, eHeroPage page) { wanted.emplace_back(hero, page); }, Life);
    using enum eAchievementMissionType;
    helper.Goto({.MissionType = CharacterLevel, .TypeValue = second});
    helper.Goto({.MissionType = CharacterSpecialWeaponLv, .TypeValue = second});
    // Here 5 isn't a hero's key, and the mission leads to the first hero, 100.
    helper.Goto({.MissionType = IsCheckAnyWeaponLevel, .TypeValue = 5});
    helper.Goto({.MissionType = CharacterLevel, .TypeValue = missing});
    using enum eHeroPage;
    // Four calls, three entries: the hero missing from the account sends no one anywhere.
    EXPECT_EQ(wanted, (decltype(wanted){{second, Info}, {second, Weapon}, {first, Weapon}}));
}
