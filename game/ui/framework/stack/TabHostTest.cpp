/*
 * Runs TabHost through real openings on a UIController: a host screen opens, its tabs open child
 * screens, and stepped frames show which child is there, where it lies and what closes it. Shop
 * and Menu carry the same tabs and differ in the back key, which closes the first and passes the
 * second. The fixture installs the models and warms their views before each test, so a child waits
 * only where a test makes it. The locked tabs need a message box and run in a TestGame instead.
 */
#include "game/ui/framework/stack/TabHost.h"

#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/stack/TestStack.h"

namespace {

// One child for several tabs.
struct Packages : ScreenModel<Packages> {
    static constexpr ScreenInfo Screen{
        .Id = "UIShopPackage", .From = eOrderFrom::Host, .Back = eBackKey::Pass, .Repeat = eRepeat::Forward};
    struct Showing : CallUIEvent {
        explicit Showing(std::string kind) : Kind(std::move(kind)) {}
        std::string Kind;
        bool Stays = false;
    };
    explicit Packages(UIController& ui) : ScreenModel(ui) {}
    // The controller drops the second opening and hands it over here, so the child that is open
    // takes the new kind and stays the same object.
    void WhenForwarded(Showing& it, Showing& request) { it.Kind = request.Kind; }
    // MayCloseAsync asks children before their host, so a refusal here also keeps the host open.
    Task<bool> OnReqClose(Showing& it) { co_return !it.Stays; }
};
using Treasure = BareModel<"UIShopTreasure", eBackKey::Pass, eOrderFrom::Host>;

// Used as indices into the tab list below, so both must keep the same order.
enum eTab { Normal, Skins, Chests, About };
struct Shop : ScreenModel<Shop> {
    static constexpr ScreenInfo Screen{.Id = "UIShopMain"};
    struct Showing : CallUIEvent {
        explicit Showing(eTab first = Normal) : First(first) {}
        eTab First;
        TabHost Tabs{*this,
                     {{"Normal", ChildOf<Packages>("normal")},
                      {"Skins", ChildOf<Packages>("skins")},
                      {"Chests", ChildOf<Treasure>()},
                      {"About"}}};
    };
    explicit Shop(UIController& ui) : ScreenModel(ui) {}
    // A child needs its host's weak pointer and SortOrder, and neither is set while the Showing is
    // being constructed.
    void WhenOpenView(Showing& it) { it.Tabs.Change(it.First); }
};

// The same as a main menu, which no key closes.
struct Menu : ScreenModel<Menu> {
    static constexpr ScreenInfo Screen{.Id = "UIStageMain", .Back = eBackKey::Pass};
    using Showing = Shop::Showing;
    explicit Menu(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) { it.Tabs.Change(it.First); }
};

struct Tabs : TestStack {
    void SetUp() override {
        Install<Shop, Menu, Packages, Treasure>();
        Warm();
    }
};

}  // namespace

TEST_F(Tabs, EachShowsItsChild) {
    const auto shop = Ui->Open<Shop>();
    Packages::Showing* packages = Ui->Find<Packages>();
    ASSERT_TRUE(packages);
    Arrive();
    // The 10 is UIController::ChildStep.
    EXPECT_EQ(packages->SortOrder, shop->SortOrder + 10);

    shop->Tabs.Buttons.Tap(shop->Tabs.Buttons[Skins]);
    Arrive();
    EXPECT_EQ(Ui->Find<Packages>(), packages);
    EXPECT_EQ(packages->Kind, "skins");
    EXPECT_EQ(shop->Tabs.Buttons.Selected(), &shop->Tabs.Buttons[Skins]);

    packages->Stays = true;
    // No frame runs in between: ResultOf throws unless the refusal is there at once.
    EXPECT_FALSE(ResultOf(shop->Tabs.ChangeAsync(Chests)));
    EXPECT_TRUE(shop->Tabs.CurrentTab == Skins && !shop->BlockReasons.Any());
    packages->Stays = false;
    const auto change = [&](eTab tab, TabChild instead = {}) {
        auto changes = shop->Tabs.ChangeAsync(tab, std::move(instead));
        Arrive();
        return ResultOf(changes);
    };
    EXPECT_TRUE(change(Chests));
    EXPECT_EQ(Ui->Find("UIShopTreasure")->SortOrder, shop->SortOrder + 10);

    EXPECT_TRUE(change(About));
    // About has no child, so the chests are closed and only the shop is left.
    EXPECT_EQ(Ui->AllEvents().size(), 1u);
    EXPECT_TRUE(change(Skins, ChildOf<Packages>("one skin")));
    EXPECT_EQ(Ui->Find<Packages>()->Kind, "one skin");
}

TEST_F(Tabs, TheBackKeyAndAChildsCloseButtonCloseTheHostLast) {
    std::vector<ScreenId> closed;
    Ui->WhenClose.Subscribe([&closed](CallUIEvent* it) { closed.push_back(it->Info().Id); }, Life);
    Ui->Open<Shop>();
    Arrive();
    Back();
    Ui->Open<Shop>(Chests);
    Arrive();
    Ui->Find("UIShopTreasure")->View->OnClickEvent("Close");
    EXPECT_EQ(closed, (std::vector<ScreenId>{"UIShopPackage", "UIShopMain", "UIShopTreasure", "UIShopMain"}));
    // The subscriber refers to the local list, which is gone when TearDown closes what is still
    // open.
    Life.End();
}

TEST_F(Tabs, ATabThatIsLongInComingCanBeLeftForTheOthers) {
    // With its view there but its loading incomplete, the child keeps coming, and MayTakeLong lets
    // the back key leave it.
    Ui->WhenShow.Subscribe([](CallUIEvent* it) { it->IsCompleteLoading = it->Info().Id != "UIShopTreasure"; },
                           Life);
    const auto leave = [this](Shop::Showing& host) {
        host.Tabs.Change(Chests);
        Arrive();
        Back();
        Arrive();
        EXPECT_FALSE(Ui->IsOpen("UIShopTreasure"));
    };
    const auto shop = Ui->Open<Shop>();
    leave(*shop);
    EXPECT_TRUE(shop->Closed()) << "as from any of its tabs";

    const auto next = Ui->Open<Menu>(Chests);
    // A screen that passes the key and has no host may be left while coming only if this is set.
    next->TakesPlace = true;
    // Past the 10 seconds after which a missing view fails; this view is there, so nothing gives
    // up.
    Run(15);
    EXPECT_TRUE(next->IsComing());
    Back();
    Arrive();
    EXPECT_TRUE(next->Closed()) << "what it was to take the place of is still there";

    const auto menu = Ui->Open<Menu>();
    leave(*menu);
    EXPECT_TRUE(!menu->Closed() && Ui->IsOpen("UIShopPackage")) << "nothing has changed";
    EXPECT_EQ(menu->Tabs.Buttons.Selected(), &menu->Tabs.Buttons[Normal]);
    menu->Tabs.Change(Skins);
    Arrive();
    EXPECT_EQ(menu->Tabs.CurrentTab, Skins);
}

TEST_F(Tabs, ATabOfAnotherOpeningStandsInForNone) {
    const auto below = Ui->Open<Shop>(Chests);
    Arrive();
    const auto above = Ui->Open<Shop>();
    Arrive();
    auto change = above->Tabs.ChangeAsync(Chests);
    // Treasure may be open many times, and Find gives the newest, so the one below stays.
    Ui->Find("UIShopTreasure")->Close();
    Arrive();
    EXPECT_FALSE(ResultOf(change));
    EXPECT_EQ(above->Tabs.CurrentTab, Normal);
    EXPECT_EQ(below->Tabs.CurrentTab, Chests);
}

TEST_F(Tabs, AChangeHoldsEverythingBackUntilItsChildComesOrFails) {
    // Undoes the warming for this one view, so that it must be loaded again and meets Never.
    Pool->Release("UIShopTreasureView");
    Run();
    Loads = eLoads::Never;
    const auto shop = Ui->Open<Shop>();
    Arrive();
    auto change = shop->Tabs.ChangeAsync(Chests);
    EXPECT_FALSE(ResultOf(shop->Tabs.ChangeAsync(About)));
    auto closing = Ui->RequestCloseAsync(*shop);
    // Swallowed: the child covers the shop, has no view yet and isn't downloading, so it can't be
    // left.
    Back();
    Run(9);
    EXPECT_FALSE(change.Done() || closing.Done() || shop->Closed());
    EXPECT_TRUE(Ui->IsOpen("UIShopPackage"));
    // 9 + 1.2 = 10.2 passes LongestWaitForView, so the child fails, the change ends and the
    // waiting close goes on.
    Run(1.2);
    EXPECT_EQ(shop->Tabs.CurrentTab, Normal) << "the last one has stayed";
    EXPECT_FALSE(ResultOf(change));
    EXPECT_TRUE(ResultOf(closing));
}

TEST(LockedTabs, TellWhyAndStayShut) {
    TestGame game;
    const auto host = game.Ui().Open<UISortOptionModel>(std::vector<SortOption>());
    TabHost tabs(*host, {{"Story"}, {.Title = "Farming", .Lock = eContentsType::Farming}});
    EXPECT_TRUE(ResultOf(tabs.ChangeAsync(0)));
    EXPECT_FALSE(ResultOf(tabs.ChangeAsync(1)));
    EXPECT_EQ(tabs.CurrentTab, 0);
    EXPECT_TRUE(game.Ui().IsOpen("UIMessageBox"));
}
