/*
 * Drives the popups inside a whole test game and checks both what the player sees and what the
 * waiting caller gets. The fixture puts its own navigation and remote config in place, answers the
 * login with one fixed account, and has helpers to open a box, look at the topmost popup and press
 * the back key. Game->Run lets time pass by hand, and many lengths given to it fall just before or
 * just after a change on screen, so they depend on the popups' timings.
 */
#include "engine/audio/Mixer.h"
#include "engine/platform/App.h"
#include "engine/scene/Stage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Fingers.h"
#include "engine/ui/UIText.h"
#include "engine/world/SceneView.h"
#include "game/core/AssetPool.h"
#include "game/core/SoundController.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/net/PacketTypes.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/RemoteConfigController.h"
#include "game/services/ServiceCommon.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/popups/ResultPopup.h"
#include "game/ui/framework/popups/UICommonRewardView.h"
#include "game/ui/framework/popups/UIIAPPurchaseConfirmModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/popups/UIReqItemMessageModel.h"
#include "game/ui/framework/popups/UISortOptionModel.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/Overlays.h"
#include "game/ui/framework/stack/TestTasks.h"
#include "game/ui/framework/stack/UITransitionModel.h"

namespace {

// Tests read these counts back: 48300 of item 2 must show as "48,300", and 7 of item 102 is what
// the tooltip and the cost box count as held.
constexpr auto Account = R"({"PID":5,"NickName":"Mina","ServerTime":1000000,"Stamina":40,
    "CharacterInfos":{"10001":{"DataIndex":10001,"Exp":120}},
    "ItemInfos":{"1":{"Count":1250},"2":{"Count":48300},"102":{"Count":7}},
    "StageInfos":{"4":{"ClearCount":1},"5":{"ClearCount":1}}})";

// Went stays empty until the first Goto, so a test can also prove that nobody was led away.
struct Lobby final : ILobbyNavigation {
    void Goto(eContentsType content) override { Went = content; }
    std::optional<eContentsType> Went;
};

struct Config final : IRemoteConfig {
    Task<bool> FetchAsync() override { co_return true; }
    std::optional<std::string> Get(const std::string& key) const override {
        return key == "Live" ? IsLive ? "true" : "false" : "1.0.0";
    }
    bool IsLive = true;
};

struct Popups : testing::Test {
    void SetUp() override {
        const auto replace = [this](Services& it) {
            it.StandIn<ILobbyNavigation>(Navigation);
            it.StandIn<IRemoteConfig>(Published);
        };
        // A test may call SetUp again: emplace then destroys the former game and builds a new one,
        // which needs the login reply anew.
        Game.emplace(TestGame::Options{.Replace = replace});
        Game->Reply(ePacketType::Login, Account);
    }
    UIController& Ui() { return Game->Ui(); }
    UIView& Top() { return Game->Seen(*Ui().AllEvents().back()); }
    void Back() {
        Ui().Escape();
        Game->Run();
    }
    Task<eAnswer> Ask(MessageBox box) { return Service<UIMessageBoxModel>().AskAsync(std::move(box), Game->Life); }
    const ItemData* Item(int32_t index) { return Service<ItemTable>().Find(index); }
    SceneObject& Overlay(const std::string& name) { return *Stage::Current().Lasting().Find("Overlays/" + name); }
    static std::string TextOf(const UIView& view, const char* part) {
        return view.Part(part)->Get<UIText>()->Shown();
    }

    // Both are declared before Game and so destroyed after it, because the game's services use
    // these very objects to its end.
    Lobby Navigation;
    Config Published;
    std::optional<TestGame> Game;
};

}  // namespace

// The lower question is answered while the notice lies above it, and only its own caller hears of
// it. CloseAll then gives the notice Closed, not Ok.
TEST_F(Popups, EachBoxAnswersForItself) {
    auto question = Ask({.Title = "Go?", .Button2 = "UI_Cancle"});
    const UIView& below = Top();
    auto notice = Ask({.Text = "Note"});
    EXPECT_FALSE(Top().Part("TitleRoot")->ActiveSelf() || Top().Part("Button2")->ActiveSelf());
    Game->Press(below, "Button1");
    EXPECT_EQ(ResultOf(question), eAnswer::Ok);
    EXPECT_FALSE(notice.Done());
    Ui().CloseAll();
    Game->Run();
    EXPECT_EQ(ResultOf(notice), eAnswer::Closed);
}

// Three calls open two boxes, since the third has the title and text of the first. One press on
// that box must finish both of its callers.
TEST_F(Popups, WhatTwoHaveToSayIsSaidOnce) {
    auto& boxes = Service<UIMessageBoxModel>();
    const auto first = boxes.OpenConfirm("Lost", "Once"), other = boxes.OpenConfirm("Lost", "More");
    const auto second = boxes.OpenConfirm("Lost", "Once");
    EXPECT_EQ(Ui().AllEvents().size(), 2);
    Ui().CloseAll();
    Game->Run(0.1);  // both are still to be read
    EXPECT_EQ(Ui().AllEvents().size(), 2);
    Game->Press(Top(), "Button1");
    Game->Press(Top(), "Button1");
    EXPECT_TRUE(first.Done() && second.Done() && other.Done());
}

// The half second in which a battle begins or ends closes every screen.
TEST_F(Popups, TheGameQuitsOnlyWhenThePlayerHasReadWhy) {
    // Two rounds, because a box that came back only once would pass a single one. A failing ASSERT
    // leaves just this lambda, and the test goes on after it.
    const auto expectQuitWhenRead = [this](std::string_view title) {
        for (int changes = 0; changes < 2; changes++) {
            ASSERT_TRUE(Ui().IsOpen("UIMessageBox"));
            EXPECT_EQ(Ui().Find<UIMessageBoxModel>()->Box.Title, TextTable::Get(title));
            Ui().CloseAll();
            Game->Run(0.1);
            EXPECT_FALSE(Service<App>().Quits());
        }
        Game->Press(Top(), "Button1");
        EXPECT_TRUE(Service<App>().Quits());
    };
    Game->Life.Start(Service<MainServerHandler>().ErrorHandling(int32_t(eErrorCode::FailDUID_Different)));
    expectQuitWhenRead("UI_MultiDevice_Title");

    // The second case needs a new game, for the first has already quit and the helper expects
    // Quits() to be false until the press.
    SetUp();
    Service<Device>().AppVersion = "1.0.0";
    Service<RemoteConfigController>();
    auto& services = Service<ServiceCommon>();
    Game->Life.Start(services.InitializeGamingServicesAsync());
    ASSERT_TRUE(Game->WaitUntil([&services] { return services.IsInitialized().Value(); }));
    // Turned off only after the services have started as live, so the box must come from the
    // update and not from the start.
    Published.IsLive = false;
    Published.WhenUpdated.Execute();
    expectQuitWhenRead("UI_Login_Fail_Downstime_Title");
}

TEST_F(Popups, TheBackKeyPressesTheSecondButtonElseTheFirst) {
    // Gives nothing when the key left the box unanswered, and then closes all, so that the next
    // case starts without the old box.
    const auto byKey = [this](MessageBox box) -> std::optional<eAnswer> {
        auto asking = Ask(std::move(box));
        Top();
        Back();
        if (asking.Done()) return ResultOf(asking);
        Ui().CloseAll();
        return std::nullopt;
    };
    EXPECT_EQ(byKey({.Button2 = "UI_Cancle"}), eAnswer::Cancel);
    EXPECT_EQ(byKey({}), eAnswer::Ok);
    EXPECT_EQ(byKey({.Button1 = ""}), eAnswer::Closed);
    int done = 0;
    // A button with an action of its own runs it and leaves the box open, hence no answer. The sum
    // of 2 and 1 shows that each action ran exactly once.
    EXPECT_EQ(byKey({.Button2 = "UI_Option_UID_Copy_Title", .Button2Does = [&done] { done += 2; }}), std::nullopt);
    EXPECT_EQ(byKey({.Button1Does = [&done] { done += 1; }}), std::nullopt);
    EXPECT_EQ(done, 3);

    // Under the cover the key rests, but a box comes above it and is heard.
    const auto cover = Service<UITransitionModel>().CoverAsync(Game->Life);
    EXPECT_EQ(byKey({}), eAnswer::Ok);
    Game->Run(0.6);
}

TEST_F(Popups, NoTapCountsAtOnceOnWhatTheBackKeyUncovers) {
    const auto question = Ask({.Title = "Spend it all?"});
    SceneObject& confirm = *Top().Part("Button1");
    const auto notice = Ask({.Text = "Note"});
    Top();
    // The middle of the lower box's button in pixels, where a hasty second tap would land once the
    // notice is gone. Settles must hold there right after the key and be over 0.3 seconds later.
    const Vec2 place = UIRect::Of(confirm)->ToPixels(UIRect::Of(confirm)->Area().Center());
    const Fingers& fingers = Game->Hand();
    EXPECT_FALSE(fingers.Settles(confirm, place));
    Back();
    EXPECT_TRUE(fingers.Settles(confirm, place));
    Game->Run(0.3);
    EXPECT_FALSE(fingers.Settles(confirm, place));
}

TEST_F(Popups, TheCostBoxCountsWhatIsHeld) {
    auto asking = Ui().OpenAsync<UIReqItemMessageModel>(Game->Life, CostBox{.Data = Item(102), .ReqCount = 1200});
    // Only the held 7 is coloured, as it falls short of 1200; the needed count gets its thousands
    // separator.
    EXPECT_EQ(TextOf(Top(), "TextReqItemCost"), "<color=#f7186c>7</color>/1,200");
    EXPECT_FALSE(Top().Part("TitleRoot")->ActiveSelf());
    Back();
    EXPECT_EQ(ResultOf(asking), eAnswer::Closed);
}

TEST_F(Popups, TheOrderIsTheRowThatIsSelectedInTheEnd) {
    // An empty tap means the back key. It keeps the row that was selected from the start, 1000,
    // and gives -1 when there was none; a tapped row wins over both.
    const auto choose = [this](bool isFirstSelected, std::optional<size_t> tap) {
        auto asking = Ui().OpenAsync<UISortOptionModel>(
            Game->Life, std::vector<SortOption>{{.Type = 1000, .IsSelect = isFirstSelected}, {.Type = 1001}});
        const UIView& view = Top();
        tap ? view.Cell("RectTContainer", *tap)->Get<Button>()->Press() : Ui().Escape();
        Game->Run();
        return ResultOf(asking);
    };
    EXPECT_EQ(choose(true, 1), 1001);
    EXPECT_EQ(choose(true, 0), 1000);
    EXPECT_EQ(choose(true, {}), 1000);
    EXPECT_EQ(choose(false, {}), -1);
}

TEST_F(Popups, ATooltipLeadsToThePlacesThatAreOpen) {
    // A copy, so that the new sources don't change the table's row for other code. The tooltip
    // gets its address, so it has to live as long as the tooltip is used.
    ItemData dust = *Item(102);
    const auto leadsTo = [](eContentsType content) {
        // Finds a source by trying numbers from 0 until one leads to the content, so the test
        // needs no fixed source. The bound of 100 ends the search when none does.
        int source = 0;
        while (GetGotoContentsType(eItemSource(source)) != content && source < 100) source++;
        return eItemSource(source);
    };
    dust.Sources = {leadsTo(eContentsType::Farming), leadsTo(eContentsType::StageStory)};  // the first is locked
    const auto tip = Ui().Open<UITooltipModel>(Thing(&dust), false, true);
    const UIView& view = Top();
    Ui().Open<UITooltipModel>(Thing(Item(2)));
    EXPECT_EQ(TextOf(Top(), "TextCount"), "48,300");
    Back();
    EXPECT_EQ(TextOf(view, "TextCount"), "7");  // each has its own content

    // Of the two sources only the open one is left, so cell 0 is StageStory.
    ASSERT_EQ(tip->Sources.size(), 1u);
    view.Cell("ContaninerSource", 0)->Get<Button>()->Press();
    EXPECT_TRUE(tip->Closed());
    EXPECT_EQ(Navigation.Went, eContentsType::StageStory);
    EXPECT_TRUE(Ui().Open<UITooltipModel>(Thing())->Closed());
}

TEST_F(Popups, AShortcutLeavesOnlyForWhatIsOpen) {
    const auto popup = Ui().Open<UITooltipModel>(Thing(Item(2)));
    Top();
    // A locked place costs the player nothing: a box explains, the popup stays and no navigation
    // happens.
    LeaveFor(eContentsType::Farming, *popup);
    EXPECT_TRUE(Ui().IsOpen("UIMessageBox"));
    EXPECT_FALSE(popup->Closed() || Navigation.Went);

    LeaveFor(eContentsType::StageStory, *popup);
    EXPECT_TRUE(popup->Closed());
    EXPECT_EQ(Navigation.Went, eContentsType::StageStory);
}

TEST_F(Popups, RewardsAppearInTurnAndCloseOnlyThen) {
    // An empty list is done at once without a popup, so callers such as ClaimAsync need no check
    // of their own.
    EXPECT_TRUE(ShowRewardsAsync(Ui(), {}, Game->Life).Done());
    const auto& items = Service<ItemTable>();
    // All five entries point to one shared item, so the third is replaced as a whole; changing it
    // in place would change the others too.
    RewardInfos rewards(5, items.CreateItemInfo(2, 10));
    const auto converted = std::make_shared<ItemInfoConvert>();
    // Assigns the base part alone, so the object stays a conversion: it first shows 1 of item 1,
    // then 20 of item 102.
    static_cast<ItemInfo&>(*converted) = *items.CreateItemInfo(1, 1);
    converted->ConvertInfo = *items.CreateItemInfo(102, 20);
    rewards[2] = converted;

    // With game time stopped, the rewards must still appear, so their animation can't depend on
    // the time scale.
    FrameLoop::Current().TimeScale = 0;
    const auto showing = ShowRewardsAsync(Ui(), rewards, Game->Life);
    const CallUIEvent& it = *Ui().AllEvents().back();
    Game->WaitUntil([&it] { return bool(it.View); });
    const auto cell = [&it](size_t row) { return it.View->Cell("Container", row)->Get<UICommonRewardSlotCell>(); };
    // At this moment the third slot is fully visible and the fourth not at all. The back key must
    // therefore be refused, as rewards are still to come.
    Game->Run(0.24);
    EXPECT_TRUE(cell(2)->Root->Alpha == 1 && cell(3)->Root->Alpha == 0);
    EXPECT_EQ(cell(2)->ItemSlotCell->TextBottom->Shown(), "1");
    Back();
    EXPECT_FALSE(it.Closed());

    // The slot still shows the item before its conversion, yet the tooltip must already tell of
    // item 102, which the player keeps.
    cell(2)->Get<Button>()->Press();
    ASSERT_TRUE(Ui().Find<UITooltipModel>());
    EXPECT_EQ(Ui().Find<UITooltipModel>()->What.As<ItemData>(), Item(102));
    Ui().Close("UITooltip");
    Game->Run(0.7);
    EXPECT_EQ(cell(2)->ItemSlotCell->TextBottom->Shown(), "20");
    Back();
    EXPECT_TRUE(showing.Done());
}

TEST_F(Popups, AResultSoftensTheMusicUntilItClosesByItself) {
    Service<SoundController>().PlayBgm("BGM_Lobby");
    ASSERT_TRUE(Game->WaitUntil([] { return Service<Mixer>().MusicVolume() == 1; }));
    const auto it = Ui().Open<UISortOptionModel>(std::vector<SortOption>());
    Top();
    // The result lasts 2 seconds: after 1.9 it is open with the music at half, after 2.1 it has
    // closed and the volume is back.
    PlayAsResult(*it, SFX::Gacha2, 2);
    Game->Run(1.9);
    EXPECT_FALSE(it->Closed());
    EXPECT_FLOAT_EQ(Service<Mixer>().MusicVolume(), 0.5f);
    Game->Run(0.2);
    EXPECT_TRUE(it->Closed());
    EXPECT_FLOAT_EQ(Service<Mixer>().MusicVolume(), 1);
}

TEST_F(Popups, ARequestBlocksAtOnceAndSpinsWhenItTakesLong) {
    const auto it = Ui().Open<UISortOptionModel>(std::vector<SortOption>());
    Top();
    SceneObject& indicator = Overlay("UIIndecatorView");
    // A reference to the live flag, so the test can begin and end a request without sending one.
    auto& isBusy = Service<MainServerHandler>().IsReq();
    isBusy = true;
    Back();
    // Taps are blocked from the start, but the spinner appears only between 0.4 and 0.6 seconds,
    // so short requests don't flicker. Once the request ends, taps pass at once, while the spinner
    // stays briefly.
    Game->Run(0.4);
    EXPECT_TRUE(indicator.Get<Canvas>()->Enabled() && !indicator.Find("RectTRoot")->ActiveSelf());
    Game->Run(0.2);
    EXPECT_TRUE(indicator.Find("RectTRoot")->ActiveSelf() && !it->Closed());
    isBusy = false;
    Back();
    EXPECT_TRUE(it->Closed() && !indicator.Get<Canvas>()->TakesTaps);
    EXPECT_TRUE(indicator.Find("RectTRoot")->ActiveSelf()) << "no longer than a flash so far";
    Game->Run(0.4);
    EXPECT_FALSE(indicator.Get<Canvas>()->Enabled());

    // What the last picture has hidden goes unseen.
    const Guard picture = SceneView::HoldPicture();
    // While the picture is held, the spinner's shortest showing time doesn't apply: one frame
    // after the request ends, the canvas is off.
    isBusy = true;
    Game->Run(0.6);
    isBusy = false;
    Game->Run();
    EXPECT_FALSE(indicator.Get<Canvas>()->Enabled());
}

TEST_F(Popups, TheNextAlarmTakesThePlaceOfTheLast) {
    Game->Wait(OpenOverlaysAsync({"UIAlarmView"}, Service<AssetPool>(), Game->Life));
    Game->Run();
    const auto& banner = *Overlay("UIAlarmView").Get<UIAlarmView>();
    Game->Player().WhenAlarm.Execute({"first"});
    Game->Run(2.2);  // on its way out
    Game->Player().WhenAlarm.Execute({"second"});
    // The second alarm gets its full time and not the rest of the first one's: after 1.9 seconds
    // it stands in place, and after 2.4 it is gone.
    Game->Run(1.9);
    EXPECT_EQ(banner.TextMain->Shown(), "second");
    EXPECT_TRUE(banner.Bottom->At.Y == 0 && banner.Get<Canvas>()->Enabled());
    Game->Run(0.5);
    EXPECT_FALSE(banner.Get<Canvas>()->Enabled());
}
