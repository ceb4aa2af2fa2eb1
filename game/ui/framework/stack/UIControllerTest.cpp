/*
 * Runs a UIController through openings, closings, back keys and taps, and checks what stays open,
 * what is drawn and in which order. The models at the top are small screens with one peculiarity
 * each, such as late data or a slow and refusable close. The fixture installs them and empties the
 * shared record of calls. A typical test calls Warm, opens screens, lets time run and compares the
 * state after each step, so its steps can't be reordered. Guards from Await or Busy hold a screen
 * in a state until they are dropped. The last test mixes all this at random.
 */
#include "game/ui/framework/stack/UIController.h"

#include "engine/ui/Button.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/framework/stack/TestStack.h"
#include "game/ui/framework/stack/UITransitionModel.h"

namespace {

// One letter for each call, in order: o and c from the model, i from the view, w from WhenClose,
// then the answer in digits. It is global, so SetUp has to empty it.
std::string heard;

struct TipView final : UIView {
    void Initialize(CallUIEvent&) override { heard += 'i'; }
};

struct Tip : ScreenModel<Tip> {
    static constexpr ScreenInfo Screen{.Id = "UITooltip", .Dim = true};
    // A start value that makes WhenOpenView throw before it records its o.
    static constexpr int Broken = -1;
    ENUM_IN_CLASS(eEventType, int32_t, None, Choose)
    struct Showing : CallUIEvent {
        // The default makes the type default constructible. ScreenModel::MakeShowing checks for
        // that and would return null without it.
        explicit Showing(int start = 0) : Answer(start) {}
        int Answer;
    };
    explicit Tip(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it) {
        if (it.Answer == Broken) throw std::runtime_error("no such row");
        heard += 'o';
    }
    void WhenCloseView(Showing&) { heard += 'c'; }
    // Choose replaces the start value by 7; another event closes with the start value as the
    // answer.
    void On(Showing& it, eEventType event) {
        if (event == eEventType::Choose) it.Answer = 7;
        it.Close();
    }
};

// Has pages inside, is deaf at first, and saves before it goes.
struct Deck : ScreenModel<Deck> {
    static constexpr ScreenInfo Screen{.Id = "UIDeckSelect", .DeafSeconds = 0.5};
    struct Showing : CallUIEvent {
        int Page = 0, Saves = 0;
        bool SaveFails = false;
    };
    explicit Deck(UIController& ui) : ScreenModel(ui) {}
    // On page 0 the test stops before the decrement, so Page doesn't go below 0 and the false lets
    // the back key's rule apply. On page 1 the decrement yields the old 1, which counts as true,
    // and leaves 0.
    bool OnEscape(Showing& it) { return it.Page > 0 && it.Page--; }
    // Saves rises before the wait, so a refused request counts too. SaveFails is read after the
    // 0.2 seconds, so the value at that moment decides.
    Task<bool> OnReqClose(Showing& it) {
        it.Saves++;
        co_await Delay(0.2, Clock::Real, it.Life);
        co_return !it.SaveFails;
    }
};

// Is hidden until its data has come.
struct Pass : ScreenModel<Pass> {
    static constexpr ScreenInfo Screen{.Id = "UIPointShop"};
    using Showing = CallUIEvent;
    explicit Pass(UIController& ui) : ScreenModel(ui) {}
    Task<> WhenOpenView(Showing& it) {
        // Falls before the first wait, so that the screen isn't taken for complete in the second
        // that follows.
        it.IsCompleteLoading = false;
        co_await Delay(1, Clock::Real, it.Life);
        it.IsCompleteLoading = true;
    }
};

// Passes by while the player goes on.
struct Notice : ScreenModel<Notice> {
    static constexpr ScreenInfo Screen{.Id = "UIBattleWaveEnd", .PassesBy = true};
    using Showing = CallUIEvent;
    explicit Notice(UIController& ui) : ScreenModel(ui) {}
};

using Lobby = BareModel<"UILobby", eBackKey::Pass, eOrderFrom::Fixed>;
using HUD = BareModel<"UILobbyHUD", eBackKey::Pass, eOrderFrom::Fixed>;
using Hub = BareModel<"UIStageMain", eBackKey::Close, eOrderFrom::Lobby>;
using Page = BareModel<"UIStoryStage", eBackKey::PassIdle, eOrderFrom::Host>;
using Mail = BareModel<"UIMail", eBackKey::Close, eOrderFrom::Top, eRepeat::Single>;
using Guide = BareModel<"UIGuide", eBackKey::Ignore, eOrderFrom::Guide>;
using Box = BareModel<"UIMessageBox", eBackKey::Answer, eOrderFrom::Boxes>;

struct Screens : TestStack {
    void SetUp() override {
        static constexpr ComponentKind kinds[] = {KindOf<TipView>("TipView")};
        AddComponentKinds(kinds);
        // Above has an order of 10 within its screen, which is added to the screen's own: the
        // first test finds it at 60, for a tip at 50.
        Install<Tip, Deck, Pass, Notice, Lobby, HUD, Hub, Page, Mail, Guide, Box>(
            {{"UITooltipView", R"({"Canvas": {}, "TipView": {}, "children": [
                {"name": "Blocker"}, {"name": "Above", "Canvas": {"Order": 10}}]})"}});
        heard.clear();
    }
    // Appends only when the opening has ended, which is why the answer stands last in the record.
    Task<> Ask(int start) { heard += std::to_string(co_await Ui->OpenAsync<Tip>(Life, start)); }
    static bool HasView(const std::shared_ptr<CallUIEvent>& it) { return bool(it->View); }
    // Reads the view without a check, so the showing must have one already.
    static bool IsDrawn(const CallUIEvent& it) { return it.View->MainCanvas->Enabled(); }
};

}  // namespace

TEST_F(Screens, AViewFromThePoolIsThereAtOnceAndTheCloseIsOrderly) {
    Warm();
    Life.Start(Ask(3));
    // No time has run yet: with a warm pool both steps happen inside the opening itself, and the
    // model fills its state before the view initializes.
    EXPECT_EQ(heard, "oi");
    auto* view = Ui->GetView<TipView>("UITooltip");
    ASSERT_TRUE(view && view->Active());
    EXPECT_EQ(view->Part("Above")->Get<Canvas>()->Order, 60);
    Ui->WhenClose.Subscribe([](CallUIEvent*) { heard += 'w'; }, Life);
    // No name in eEventType, so nothing happens, not even a close.
    view->OnClickEvent("Nonsense");
    Guard busy = view->Showing()->Busy("Test");
    EXPECT_TRUE(view->Blocker->ActiveSelf());
    // Dropped, not kept for later: the record is the same after it, and the click has to be
    // repeated once the screen is free.
    view->OnClickEvent("Choose");
    EXPECT_EQ(heard, "oi");
    busy.Drop();
    view->OnClickEvent("Choose");
    Run();
    // Subscribers of WhenClose hear of it before the model's WhenCloseView, and the opener gets
    // its answer last: 7 from Choose, not the 3 it began with.
    EXPECT_EQ(heard, "oiwc7");
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), std::nullopt);
}

TEST_F(Screens, AScreenMayStayHiddenUntilItsDataIsThere) {
    Warm();
    const auto it = Ui->Open<Pass>();
    auto opens = Ui->WaitForOpenAsync(it, Life);
    // Pass needs one second. At 0.9 it is still hidden and the waiting task open; at 0.9 + 0.2 =
    // 1.1 both are through.
    Run(0.9);
    EXPECT_FALSE(IsDrawn(*it) || opens.Done());
    Run(0.2);
    EXPECT_TRUE(IsDrawn(*it));
    EXPECT_TRUE(ResultOf(opens));
}

TEST_F(Screens, UntilItIsSeenAScreenKeepsTapsAndTheBackKeyFromWhatItWillCover) {
    Warm();
    const SceneObject& page = Add(R"({"Canvas": {"Order": 60}, "Image": {}})");  // above the place of the next one
    // Compares by address what a touch would reach with the page added above.
    const auto takesTaps = [&] { return &Sheets.Touched(Pixels({}))->Object() == &page; };
    const auto hub = Ui->Open<Hub>();
    const auto letter = Ui->Open<Mail>();
    Guard picture = letter->View->Await();
    Arrive();
    // Swallowed: the letter is still coming, so the key closes neither it nor the hub that the
    // player still sees.
    Back();
    EXPECT_FALSE(letter->Closed() || takesTaps());
    picture.Drop();
    Arrive();
    Back();
    EXPECT_TRUE(letter->Closed() && !hub->Closed());

    // Without these views in the pool, and with loading that never ends, the next openings of both
    // screens stay without a view.
    for (const char* view : {"UIMailView", "UIBattleWaveEndView"}) Pool->Release(view);
    Run();
    Loads = eLoads::Never;

    Ui->Open<Notice>();
    // A screen that passes by leaves the taps where they were, even while it has no view.
    EXPECT_TRUE(takesTaps());
    const auto mail = Ui->Open<Mail>();
    EXPECT_FALSE(takesTaps());
    Back();
    EXPECT_FALSE(mail->Closed() || hub->Closed());
    // An opening that gets no view is given up after about ten seconds. That gives the taps back
    // to the page.
    Run(10.1);
    EXPECT_TRUE(mail->Closed() && takesTaps());

    Ui->Open<Pass>();  // its view is there, its data isn't
    EXPECT_FALSE(takesTaps());
    Run(1.1);
    EXPECT_TRUE(takesTaps());
    Back();
    Back();
    EXPECT_TRUE(hub->Closed());
}

// The main menu, which lies above its pages, takes one tap after the other.
TEST_F(Screens, WhatLiesBesideANewScreenTakesTapsAsSoonAsThatIsSeen) {
    Warm();
    Hand.SettlingSeconds = 0.25;
    int taps = 0;
    Add(R"({"Canvas": {"Order": 10}, "children": [{"name": "Menu", "Image": {}, "Button": {}}]})");
    Get<Button>("Menu").WhenClicked.Subscribe([&taps] { taps++; }, Life);
    // Longer than the 0.25 seconds set above, so the taps below are judged by the hub alone.
    Run(0.3);

    const auto hub = Ui->Open<Hub>();
    Guard picture = hub->View->Await();
    // Lost for good: the count ends at 1, not at 2, after the second tap.
    Tap({});
    EXPECT_EQ(taps, 0) << "it is still coming";
    picture.Drop();
    Arrive();
    Tap({});
    EXPECT_EQ(taps, 1);
}

TEST_F(Screens, NoPictureShowsAScreenWithWhatItTakesThePlaceOf) {
    Warm();
    std::vector<std::string> seen;
    const auto look = [&] {
        std::string screens;
        // Takes only canvases that have a UIView on the same object, so a canvas nested in a
        // screen isn't listed.
        for (const Canvas* it : Sheets.All())
            if (it->Active() && it->IsSeen() && it->Get<UIView>()) screens += it->Object().Name() + " ";
        // Equal pictures in a row count once, so the list holds changes and doesn't depend on the
        // number of frames.
        if (seen.empty() || seen.back() != screens) seen.push_back(screens);
    };
    Scope watch;
    View.WhenShown.Subscribe(look, watch);
    const auto hub = Ui->Open<Hub>();
    const auto mail = Ui->Open<Mail>();
    Arrive();
    // The mail has to stay until the deck can be seen. Closing it at once would add a picture with
    // the hub alone.
    mail->Life.Start(CloseForAsync(*mail, Ui->Open<Deck>()));
    Arrive();
    const auto last = Ui->Open<Hub>();
    last->Life.Hold(Ui->HideBeneath(*last));
    Arrive();
    // The last entry names one hub though two are open, because the first is hidden beneath the
    // second.
    EXPECT_EQ(seen, (std::vector<std::string>{"UIStageMainView UIMailView ", "UIStageMainView UIDeckSelectView ",
                                              "UIStageMainView "}));
}

TEST_F(Screens, WhatLeadsElsewhereStaysWhenThatIsLeftThoughAnotherOfItsKindIsOpen) {
    Warm();
    Ui->Open<Hub>();
    const auto deck = Ui->Open<Deck>();
    Arrive();
    // A second showing of Hub while the first is open. The deck must wait for this very one, or
    // the first hub would already count as seen and the deck would close.
    const auto next = Ui->Open<Hub>();
    // Held to the end, so next is closed before it was ever seen.
    const Guard picture = next->View->Await();
    deck->Life.Start(CloseForAsync(*deck, next));
    Arrive();
    next->Close();
    Arrive();
    EXPECT_FALSE(deck->Closed());
}

TEST_F(Screens, APageGoesOnWhileWhatWillLieOverItIsStillComing) {
    Warm();
    const auto hub = Ui->Open<Hub>();
    const auto letter = Ui->Open<Mail>();
    // Held to the end of the test, so the letter never gets past coming.
    const Guard picture = letter->View->Await();
    Arrive();
    EXPECT_TRUE(!hub->IsComing() && letter->IsComing());
    EXPECT_FALSE(View.HoldsPicture());
}

TEST_F(Screens, WhoWaitsForItsDataCanBeLeft) {
    Warm();
    const auto hub = Ui->Open<Hub>();
    Arrive();
    const auto pass = Ui->Open<Pass>();
    // Half of the second that Pass needs. Its view is there and only the data is missing, so the
    // back key may leave it; a screen whose view or picture is missing swallows the key.
    Run(0.5);
    Back();
    EXPECT_TRUE(pass->Closed() && !hub->Closed());
}

// As an offer that the lobby has asked for while a link leads on from there.
TEST_F(Screens, WhatComesLaterThanAHubIsSeenAboveIt) {
    Warm();
    Ui->Open<Lobby>();
    const auto offer = Ui->Open<Pass>();
    const auto hub = Ui->Open<Hub>();
    hub->Life.Hold(Ui->HideBeneath(*hub));
    // The hub is seen by now, while the offer needs its full second. At 0.5 + 0.6 = 1.1 it appears
    // too, and isn't hidden although it was opened first.
    Run(0.5);
    EXPECT_TRUE(!hub->IsComing() && offer->IsComing());
    Run(0.6);
    EXPECT_TRUE(IsDrawn(*offer) && !offer->IsComing());
    EXPECT_GT(offer->SortOrder, hub->SortOrder);
}

TEST_F(Screens, TheGameSaysWhenItKeepsThePlayerWaiting) {
    Warm();
    const auto hub = Ui->Open<Hub>();
    Run(2);
    EXPECT_FALSE(Ui->IsAwaited);
    const auto pass = Ui->Open<Pass>();
    // Keeps the screen coming after its data has arrived at one second.
    Guard picture = pass->View->Await();
    Run(0.9);
    EXPECT_FALSE(Ui->IsAwaited);
    // Waiting is reported after about a second: 0.9 was too early, 0.9 + 0.15 = 1.05 is enough.
    Run(0.15);
    EXPECT_TRUE(Ui->IsAwaited);
    picture.Drop();
    Arrive();
    EXPECT_FALSE(Ui->IsAwaited);

    // On a screen that is seen: what the player has chosen there.
    const Guard choice = hub->View->Await();
    pass->Close();
    Run(1.1);
    EXPECT_FALSE(Ui->IsAwaited) << "he can do something else";
    // Unlike the pending picture, this blocks the whole screen, so the wait is now reported.
    const Guard busy = hub->Busy("Select");
    Run(1.1);
    EXPECT_TRUE(Ui->IsAwaited);
    // The hub is still busy, but a box that can be answered ends the report.
    Ui->Open<Box>();
    Arrive();
    EXPECT_FALSE(Ui->IsAwaited) << "he is asked";
}

TEST_F(Screens, AnOpeningWithoutAViewFails) {
    int fails = 0;
    Ui->WhenFail.Subscribe([&fails] { fails++; }, Life);
    Loads = eLoads::Never;
    auto hangs = Ui->OpenAsync<Mail>(Life);
    // Find gives a plain reference to the showing, while the wait takes shared ownership, hence
    // shared_from_this.
    auto waits = Ui->WaitForOpenAsync(Ui->Find("UIMail")->shared_from_this(), Life);
    // Just short of the limit of about ten seconds; the next 0.2 go past it. Opener and waiter are
    // both answered then, though WhenFail fires once.
    Run(9.9);
    EXPECT_FALSE(hangs.Done() || waits.Done());
    Run(0.2);
    EXPECT_EQ(ResultOf(hangs), eClosed::Failed);
    EXPECT_FALSE(ResultOf(waits));
    EXPECT_EQ(fails, 1);

    Loads = eLoads::Well;
    Warm();
    auto loses = Ui->OpenAsync<Mail>(Life);
    // Takes the view away from a screen that is already open, which ends it as a failure as well.
    Pool->Release("UIMailView");
    Run();
    EXPECT_EQ(ResultOf(loses), eClosed::Failed);

    // The exception doesn't reach the caller: Open returns a showing that is closed already, and
    // the next line finds no dimming left behind.
    EXPECT_TRUE(Ui->Open<Tip>(Tip::Broken)->Closed());
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), std::nullopt);
}

TEST_F(Screens, OrdersAndTheDimLayerFollowTheStack) {
    Warm();
    Ui->Open<Lobby>();
    const auto mail = Ui->Open<Mail>();
    const auto guide = Ui->Open<Guide>();
    const auto tip = Ui->Open<Tip>();
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), std::nullopt) << "before they are seen";
    Arrive();
    // Screens ordered from the top lie 50 apart, here the mail at 50 and the tip at 100. The dim
    // layer lies 5 beneath the highest screen that dims.
    EXPECT_EQ(mail->SortOrder, 50);
    EXPECT_EQ(tip->SortOrder, 100);
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), guide->SortOrder - 5);
    Ui->Close("UIGuide");
    Run();
    // With the guide gone the tip is the highest that dims: 100 - 5 = 95.
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), 95);
    Ui->Open<Box>();
    // The box is open, but neither it nor a guide counts here.
    EXPECT_EQ(Ui->GetMaxSortOrder(), 100);
    // Mail is eRepeat::Single and still open, so the second opening ends at once.
    EXPECT_EQ(ResultOf(Ui->OpenAsync<Mail>(Life)), eClosed::NotOpened);
    Ui->CloseAll();
    EXPECT_EQ(Ui->GetMaxSortOrder(), 0);

    // Nothing flickers from one to the next.
    Ui->Open<Tip>();
    Arrive();
    Ui->CloseAll();
    // Holds the new tip back, so the dimming has to bridge the gap by itself. It does so for a
    // short time, and is gone after another second.
    Ui->Open<Tip>()->IsCompleteLoading = false;
    Arrive();
    EXPECT_TRUE(Ui->BlackBoardSortOrder.Value());
    Run(1);
    EXPECT_FALSE(Ui->BlackBoardSortOrder.Value()) << "unless the next one is long in coming";
}

TEST_F(Screens, AHubHidesWhatWasThereBeforeIt) {
    Warm();
    const auto lobby = Ui->Open<Lobby>();
    const auto hud = Ui->OpenAt<HUD>(100);
    const auto mail = Ui->Open<Mail>();
    const auto hub = Ui->Open<Hub>();  // at the lobby's order, below the mail
    const auto page = Ui->OpenChild<Page>(*hub);
    EXPECT_EQ(page->SortOrder, hub->SortOrder + 10);
    hub->Life.Hold(Ui->HideBeneath(*hub));
    hub->Life.Hold(Ui->BlurBeneath(*hub));
    // A second hold on the same hiding, outside the hub's Life. It keeps the lobby hidden after
    // the hub has closed, while the blur, held only in that Life, ends with it.
    Guard again = Ui->HideBeneath(*hub);
    EXPECT_TRUE(IsDrawn(*lobby)) << "until the hub is seen";
    Arrive();
    EXPECT_FALSE(IsDrawn(*lobby) || IsDrawn(*mail));
    EXPECT_TRUE(IsDrawn(*hud) && IsDrawn(*hub) && IsDrawn(*page));
    EXPECT_TRUE(hud->IsApplyBlur && !page->IsApplyBlur);
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), page->SortOrder - 5);  // hidden screens dim nothing

    hub->Close();
    // A child doesn't outlive its host.
    EXPECT_TRUE(page->Closed());
    EXPECT_FALSE(IsDrawn(*lobby) || hud->IsApplyBlur);
    again.Drop();
    EXPECT_TRUE(IsDrawn(*lobby) && IsDrawn(*mail));
    Run();
    EXPECT_EQ(Ui->BlackBoardSortOrder.Value(), mail->SortOrder - 5);
}

TEST_F(Screens, TheBackKeyReachesExactlyOneScreen) {
    Warm();
    Ui->Open<Lobby>();
    const auto mail = Ui->Open<Mail>();
    const auto guide = Ui->Open<Guide>();
    const auto box = Ui->Open<Box>();
    Arrive();
    Back();
    EXPECT_TRUE(box->Closed() && !mail->Closed());
    Back();
    EXPECT_FALSE(mail->Closed());  // the guide swallows it
    guide->Close();
    // Blocks the key only for screens that are open already. The tip opened below can still be
    // left with it.
    Guard lobbyReason = Ui->BlockEscape(UIController::eBlock::OpenBefore);
    Back();
    EXPECT_FALSE(mail->Closed());
    const auto talk = Ui->Open<Tip>();
    Arrive();
    Back();
    EXPECT_TRUE(talk->Closed() && !mail->Closed());  // opened inside the busy flow
    lobbyReason.Drop();
    {
        const Guard busy = mail->Busy("Mail");
        Back();
        EXPECT_FALSE(mail->Closed());
    }
    Back();
    EXPECT_TRUE(mail->Closed());
    // The lobby's rule is to pass, so it stays open even as the last screen.
    Back();
    EXPECT_TRUE(Ui->IsOpen("UILobby"));
}

TEST_F(Screens, TheBackKeyStepsBackInsideAndComesOneAtATime) {
    Warm();
    const auto deck = Ui->Open<Deck>();
    deck->Page = 1;
    deck->SaveFails = true;
    Back();
    EXPECT_EQ(deck->Page, 1);  // still deaf
    Run(0.5);
    // Used up by OnEscape: the page goes from 1 to 0 and no request to close is made, so Saves
    // stays 0.
    Back();
    EXPECT_EQ(std::pair(deck->Page, deck->Saves), std::pair(0, 0));
    // The first press starts a save of 0.2 seconds and the second falls into it, so Saves is 1 and
    // not 2.
    Back();
    Back();
    Run(0.3);
    EXPECT_EQ(deck->Saves, 1);
    EXPECT_FALSE(deck->Closed());
    // The refusal has left the deck open and able to be asked again.
    deck->SaveFails = false;
    Back();
    Run(0.3);
    EXPECT_TRUE(deck->Closed());
}

TEST_F(Screens, WhileTheLastPictureStaysTheBackKeyLeavesNothingTwice) {
    Warm();
    const auto hub = Ui->Open<Hub>();
    const auto mail = Ui->Open<Mail>();
    Arrive();
    Guard picture = SceneView::HoldPicture();
    Back();
    // The mail is closed but the held picture may still show it, so this press must not go on to
    // the hub.
    Back();
    EXPECT_TRUE(mail->Closed() && !hub->Closed());
    picture.Drop();
    Run();
    Back();
    EXPECT_TRUE(hub->Closed());
}

// As "next student", which is pressed again and again.
TEST_F(Screens, WhileTheLastPictureStaysWhatWasPressedCountsAgainUnlessTheScreenWasBusyMeanwhile) {
    Warm();
    const auto hub = Ui->Open<Hub>();
    Arrive();
    Canvas& canvas = *hub->View->MainCanvas;
    const SceneObject& next = canvas.Object();
    const Guard picture = SceneView::HoldPicture();
    canvas.Turn(&next);
    // Taken and dropped with no time in between, which isn't enough to keep the press used up.
    hub->Busy("Turn").Drop();
    EXPECT_FALSE(canvas.HasTurnedFor(next));
    // This one lasts through Run, so the press stays used up even after the drop.
    Guard busy = hub->Busy("Buy");
    Run();
    busy.Drop();
    EXPECT_TRUE(canvas.HasTurnedFor(next));
}

TEST_F(Screens, ARequestToCloseIsAlwaysAnswered) {
    Warm();
    const auto hub = Ui->Open<Hub>();
    const auto deck = Ui->OpenChild<Deck>(*hub);
    deck->SaveFails = true;
    // The question goes to the child as well: the deck's refusal, after 0.2 seconds, keeps both
    // open.
    auto refused = Ui->RequestCloseAsync(*hub);
    Run(0.3);
    EXPECT_FALSE(ResultOf(refused) || hub->Closed() || deck->Closed());

    auto overtaken = Ui->RequestCloseAsync(*hub);
    Ui->CloseAll();  // while it saves
    Run();
    // True although SaveFails is still set, since the screen is closed, which is what was asked
    // for.
    EXPECT_TRUE(ResultOf(overtaken));
}

TEST_F(Screens, ClosingAllKeepsWhatIsOpenedMeanwhile) {
    Warm();
    Ui->Open<Mail>();
    Scope once;
    Ui->WhenClose.Subscribe(
        [&](CallUIEvent*) {
            // Ends the subscription before opening, so that no later close opens another mail.
            once.End();
            Ui->Open<Mail>();
        },
        once);
    Ui->CloseAll();
    // An assertion that stops the test, because the next line dereferences what Find returns.
    ASSERT_TRUE(Ui->IsOpen("UIMail"));
    EXPECT_TRUE(IsDrawn(*Ui->Find("UIMail")));
}

TEST_F(Screens, FadesRunInTurnAndTheCoverAlwaysLifts) {
    Warm();
    UITransitionModel transition(*Ui);
    const auto mail = Ui->Open<Mail>();
    // Game time stands still. The fades run on Clock::Real and must go on regardless.
    Screen.Frames.TimeScale = 0;
    auto first = transition.CoverAsync(Life, 0.3f);
    EXPECT_TRUE(transition.IsCovered());
    // The transition blocks the back key for everybody until the cover is gone.
    Back();
    EXPECT_FALSE(mail->Closed() || first.Done());
    Run(0.6);
    ResultOf(first).Drop();

    // Who comes as it begins to lift gets a closed cover, not one that is going.
    Run(0.02);
    Scope second;
    auto again = transition.CoverAsync(second);
    // The lift takes the 0.3 seconds given above. At 0.02 + 0.34 = 0.36 it is over and the cover
    // has just begun to close again, so Alpha is low and the newcomer still waits.
    Run(0.34);
    EXPECT_LT(transition.Alpha, 0.2f);
    EXPECT_FALSE(again.Done());
    second.End();  // given up on the way
    // The cover finishes closing with no holder left, then lifts and gives the back key free.
    Run(1.1);
    EXPECT_FALSE(transition.IsCovered());
    EXPECT_EQ(transition.Alpha, 0.f);
    Back();
    EXPECT_TRUE(mail->Closed());
}

// Whatever happens in whatever order: every opening ends, every opener and every asker is answered once, nothing
// dims without a screen, the back key lives and no view is lost, nor the cover that holds its place.
TEST_F(Screens, KeepTheirPromisesThroughAHundredThousandSteps) {
    struct Count {
        int Asked = 0, Answered = 0, Closes = 0, Calls = 0;
        std::map<eClosed, int> Ends;
        // Holds the showing by shared pointer, so it can still be asked how it ended after the
        // stack has let it go.
        Task<> Opening(std::shared_ptr<CallUIEvent> it, Scope& life) {
            Asked++;
            Ends[co_await it->WhenEnded(life)]++;
            Answered++;
        }
        Task<> Request(Task<bool> request) {
            Asked++;
            co_await std::move(request);
            Answered++;
        }
    } count;
    Ui->WhenCall.Subscribe([&count](CallUIEvent*) { count.Calls++; }, Life);
    Ui->WhenClose.Subscribe([&count](CallUIEvent*) { count.Closes++; }, Life);
    const auto open = [&](std::shared_ptr<CallUIEvent> it) { Life.Start(count.Opening(std::move(it), Life)); };
    // Needs at least one open screen, as the index is drawn from the size of the list.
    const auto any = [this] { return Ui->AllEvents()[size_t(Chance.Range(0, int(Ui->AllEvents().size())))]; };
    const auto rarely = [this](int inOne) { return Chance.Range(0, inOne) == 0; };
    UITransitionModel transition(*Ui);
    ScopeSlot covering;

    Loads = eLoads::Moodily;
    for (int step = 0; step < 100'000; step++) {
        const bool isEmpty = Ui->AllEvents().empty();
        // With an empty stack only 0 to 4 are drawn, which open something and don't call any().
        // Otherwise 14 of 24 numbers act on the stack and 10 run a frame, so that loads and waits
        // can progress.
        switch (Chance.Range(0, isEmpty ? 5 : 24)) {
        // Steps count from 0, so this never hits Tip::Broken.
        case 0: open(Ui->Open<Tip>(step)); break;
        case 1: open(Ui->Open<Mail>()); break;
        case 2: open(Ui->Open<Box>()); break;
        case 3: open(Ui->Open(rarely(4) ? ScreenId("UIGuide") : ScreenId("UIStageMain"))); break;
        case 4: open(Ui->Open<Deck>()); break;
        case 5: open(Ui->OpenChild<Page>(*any())); break;
        case 6:
        case 7: any()->Close(); break;
        case 8: Life.Start(count.Request(Ui->RequestCloseAsync(*any()))); break;
        case 9:
        case 10: Ui->Escape(); break;
        case 11: {
            const auto it = any();
            // The callback shares the guard, which keeps the screen busy beyond this step, for 0.2
            // seconds.
            const auto busy = std::make_shared<Guard>(it->Busy(rarely(2) ? "Send" : CallUIEvent::ChangeTab));
            After(0.2, Clock::Real, [busy] { busy->Drop(); }, it->Life);
            break;
        }
        case 12:
            if (rarely(40)) {
                Ui->CloseAll();
                Stage.NewScene("next");
            }
            if (rarely(40)) Stage.NewScene("next");
            // Asks again whether something is open, because the CloseAll above may have emptied
            // the list since the number was drawn.
            if (rarely(5) && !Ui->AllEvents().empty()) Pool->Release(any()->Model().ViewAddress());
            break;
        case 13:
            if (rarely(200)) transition.CoverAsync(covering.Renew()).Detach();
            break;
        default: Screen.Frames.Frame(0.02);
        }

        // Step 0 and every thousandth after it go on to the checks, 100 times in all.
        if (step % 1000 > 0) continue;

        // Left alone, each gets its view or ends; then the back key closes all but the guide.
        while (Ui->IsOpen("UIGuide")) Ui->Close("UIGuide");
        // 600 frames of 0.02 are 12 seconds, more than the ten or so after which an opening
        // without a view fails.
        for (int frame = 0; frame < 600 && !std::ranges::all_of(Ui->AllEvents(), HasView); frame++) Run(0.02);
        ASSERT_TRUE(std::ranges::all_of(Ui->AllEvents(), HasView)) << step;
        Arrive();
        const auto dims = [](const auto& it) { return it->Info().Dim; };
        ASSERT_EQ(Ui->BlackBoardSortOrder.Value().has_value(), std::ranges::any_of(Ui->AllEvents(), dims)) << step;
        // Far more presses than screens, since some are swallowed: a deck is deaf for 0.5 seconds
        // and then saves for 0.2.
        for (int press = 0; press < 200 && !Ui->AllEvents().empty(); press++) {
            Ui->Escape();
            Run(0.1);
        }
        ASSERT_TRUE(Ui->AllEvents().empty()) << step;
        ASSERT_EQ(Stage.Lasting().ChildCount(), 1) << step;  // the pool
    }
    // The last check was at step 99,000, so the 999 steps since may have left screens and requests
    // open.
    Ui->CloseAll();
    Run(2);
    EXPECT_EQ(count.Answered, count.Asked);
    EXPECT_EQ(count.Closes, count.Calls);
    // Proves that the random steps really reached these endings; otherwise equal counts would say
    // little.
    for (const eClosed how : {eClosed::Closed, eClosed::Failed, eClosed::NotOpened})
        EXPECT_GT(count.Ends[how], 50);
    EXPECT_EQ(Stage.Lasting().ChildCount(), 1);
}
