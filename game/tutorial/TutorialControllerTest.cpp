/*
 * Plays small scripts against a whole test game, with taps fed through the real input and a server
 * whose answers each test can set or hold back. The fixture empties the controller's scripts, so
 * that only those a test puts in can start. Start runs a tutorial in the background, and its
 * answer lands in Ends once it is over; a type without an entry there is still playing or waiting.
 * The tests follow refusals, taps on the guide, failures, rewards and the end of a run from
 * outside.
 */
#include "game/tutorial/TutorialController.h"

#include "engine/base/Text.h"
#include "engine/platform/App.h"
#include "engine/ui/Button.h"
#include "game/net/PacketTypes.h"
#include "game/testing/TestGame.h"
#include "game/tutorial/TutorialRun.h"
#include "game/tutorial/UITutorialTrigger.h"
#include "game/tutorial/scripts/UnlockSteps.h"
#include "game/ui/framework/guide/UIGuideView.h"
#include "game/ui/framework/widgets/UIComplexButton.h"

namespace {

using enum eTutorialType;
using End = eTutorialEnd;

// The shortest whole script: one line to tap away, then the clear with its rewards.
Task<> Speaks(TutorialRun& run) {
    co_await run.OpenMent("Talk_5001_1");
    co_await run.Finish();
}

// Stays busy for longer than these tests run, so it is always ended from outside through its
// scope.
Task<> Waits(TutorialRun& run) { co_await Delay(1000, Clock::Real, run.Life); }

// Goes through circles, boxes and waits for a screen. The box with nullptr asks for no tap: the
// test goes from ButtonAcademy straight on to ButtonCurrencyList.
Task<> WalksToTheBag(TutorialRun& run) {
    co_await run.OpenMent("Talk_5001_1");
    co_await run.OpenCircle({"UILobby", "ButtonMail"}, 150, TutorialRun::NoClick);
    co_await run.OpenBox({"UILobby", "ButtonAcademy"});
    co_await run.OpenBox(nullptr);
    co_await run.OpenCircle({"UILobby", "ButtonCurrencyList"}, 150);
    co_await run.WaitForOpenUI("UICurrencyList");
    co_await run.WaitForCloseUI("UICurrencyList");
    co_await run.Finish();
}

// Doesn't call Finish, so it completes without a clear, and the same type can start a second time
// without force.
Task<> OpensTheBag(TutorialRun& run) {
    co_await run.OpenMent("Talk_5001_1");
    Service<UIController>().Open("UICurrencyList");
    co_await run.LookAt("UICurrencyList", 2);
    co_await run.OpenBox({"UICurrencyList", "ButtonClose"});
}

// Opens its screen itself, and has to look at it before it speaks, as the page may still be
// loading.
Task<> ExplainsTheMajors(TutorialRun& run) {
    Service<UIController>().Open("UIIntensiveMajor");
    co_await run.LookAt("UIIntensiveMajor", 1);
    co_await run.OpenMent("Talk_5001_1");
    co_await run.Finish();
}

struct Tutorials : testing::Test {
    explicit Tutorials(Vec2 screen = {720, 1280}) : Game({int(screen.X), int(screen.Y)}) {
        Game.Reply(ePacketType::Login, R"({"CharacterInfos":{"10001":{"DataIndex":10001}}})");
        // Unless a test sets another answer, a clear succeeds and grants something, so that a
        // script which calls Finish ends with the reward popup.
        Game.Server.Answer("Tutorial/Clear", "TutorialClear",
                           R"({"PID":1,"Tutorial2":[1],"RewardInfos":[{"DataIndex":1,"Count":10}]})");
        Tutor.Scripts.clear();
    }

    // Writes the entry only when StartAsync has answered, which is what EndOf waits for.
    Task<> NoteAsync(eTutorialType type, bool isForce) { Ends[type] = co_await Tutor.StartAsync(type, isForce); }
    void Start(eTutorialType type, bool isForce = false) {
        Ends.erase(type);
        Game.Life.Start(NoteAsync(type, isForce));
    }
    // Looks at once, without running the game: a refusal is there immediately, while a tutorial
    // that has begun has no entry yet. One that wrongly begins goes on playing.
    bool IsRefused(eTutorialType type, bool isForce = false) {
        Start(type, isForce);
        return Ends.contains(type) && Ends[type] == End::Refused;
    }
    End EndOf(eTutorialType type) {
        EXPECT_TRUE(Game.WaitUntil([&] { return Ends.contains(type); }));
        return Ends[type];
    }
    // Throws when the time is up, as there is no view to return. The extra half second lets the
    // screen settle before it is tapped.
    UIView& Opened(ScreenId screen) {
        if (!Game.WaitUntil([&] { return Game.Ui().IsOpen(screen); })) throw std::runtime_error("it never opened");
        UIView& view = Game.Seen(*Game.Ui().Find(screen));
        Game.Run(0.5);
        return view;
    }
    UIGuideView& Guide() { return static_cast<UIGuideView&>(Opened("UIGuide")); }
    static Vec2 MiddleOf(UIRect& rect) { return rect.ToPixels(rect.Area().Center()); }
    static Vec2 MiddleOf(const UIView& view, const char* part) {
        return MiddleOf(*view.Part(part)->Get<UIRect>());
    }
    // Takes fractions of the screen, so a test holds for each size: on 720 by 1280, (0.5, 0.5) is
    // the pixel (360, 640).
    static Vec2 OnScreen(float x, float y) {
        return {Service<App>().ScreenSize.Value().X * x, Service<App>().ScreenSize.Value().Y * y};
    }
    // Goes through the input and not to a button, so that what lies on top, such as the guide,
    // decides what becomes of the tap. The game runs between press and release, so that it sees
    // them one after the other.
    void Tap(Vec2 pixels = OnScreen(0.5, 0.5)) {
        for (const ePointer what : {ePointer::Down, ePointer::Up}) {
            Service<App>().Input.Feed(PointerEvent{what, 0, pixels});
            Game.Run();
        }
        Game.Run(0.1);
    }
    // Waits until ButtonMent is active, or the tap could come before the line is ready for it.
    void TapLine() {
        const UIGuideView& guide = Guide();
        EXPECT_TRUE(Game.WaitUntil([&guide] { return guide.ButtonMent->ActiveInTree(); }))
            << "no line was written";
        Tap();
    }
    void TakeRewards() { Game.Press(Opened("UICommonReward"), "Outside"); }

    // Declared before Game and so destroyed after it: the tasks that write here live in Game.
    std::map<eTutorialType, End> Ends;
    TestGame Game;
    // Needs Game to be built first, as the service comes from there.
    TutorialController& Tutor = Service<TutorialController>();
};

struct TutorialsOn : Tutorials, testing::WithParamInterface<Vec2> {
    TutorialsOn() : Tutorials(GetParam()) {}
};

}  // namespace

// The whole walk, from the first line to the reward, on each shape of screen.
TEST_P(TutorialsOn, AWalkLetsOnlyItsHoleBeTapped) {
    Tutor.Scripts = {{Gacha, WalksToTheBag}};
    const UIView& lobby = Game.Seen(*Game.Ui().Open("UILobby"));
    // By itself the lobby leads nowhere.
    for (const char* name : {"ButtonMail", "ButtonAcademy", "ButtonCurrencyList"})
        lobby.Part(name)->GetBelow<Button>()->WhenClicked.Subscribe([this] { Game.Ui().Open("UICurrencyList"); },
                                                                    Game.Life);
    Start(Gacha);
    UIGuideView& guide = Guide();
    Game.ExpectReadable(guide);
    Game.Picture(Format("Guide-{0}x{1}-1", GetParam().X, GetParam().Y));
    Tap();

    // Checks one step of the walk. A tap in the middle of the screen and an Escape must leave the
    // highlight in place and just two screens open, the lobby and the guide. The cutout must lie
    // over the part to within half a pixel, and only then is the part itself tapped, which leads
    // on to the next step.
    const auto follow = [&](UIGuideHighlight& highlight, const char* part) {
        SCOPED_TRACE(part);
        Tap();
        Game.Ui().Escape();
        ASSERT_TRUE(highlight.Active());
        EXPECT_EQ(Game.Ui().AllEvents().size(), 2u);
        EXPECT_NEAR(MiddleOf(*highlight.Cutout).X, MiddleOf(lobby, part).X, 0.5);
        EXPECT_NEAR(MiddleOf(*highlight.Cutout).Y, MiddleOf(lobby, part).Y, 0.5);
        Game.Picture(Format("Guide-{0}x{1}-{2}", GetParam().X, GetParam().Y, part));
        Game.Run(0.3);
        Tap(MiddleOf(lobby, part));
    };
    follow(*guide.RectTMaskCircle, "ButtonMail");
    follow(*guide.RectTMaskBox, "ButtonAcademy");
    follow(*guide.RectTMaskCircle, "ButtonCurrencyList");

    // Meanwhile the guide is in nobody's way.
    Tap(MiddleOf(Opened("UICurrencyList"), "ButtonClose"));
    TakeRewards();
    EXPECT_EQ(EndOf(Gacha), End::Completed);
    // The list has one body, so the clear was sent just once.
    EXPECT_EQ(Game.Server.Bodies("Tutorial/Clear"), std::vector<std::string>{R"({"PID":1,"DataIndex":101})"});
    EXPECT_TRUE(Tutor.IsCleared(Gacha));
    EXPECT_FALSE(Tutor.IsPlaying());
    // Only the lobby is left; the guide has closed with the run.
    EXPECT_EQ(Game.Ui().AllEvents().size(), 1u);
}
// The middle of a part moves with the shape of the screen, so a tall one and a wide one are tried
// beside 720 by 1280.
INSTANTIATE_TEST_SUITE_P(EachShape, TutorialsOn,
                         testing::Values(Vec2{720, 1280}, Vec2{720, 1600}, Vec2{960, 1280}));

// Gacha and Formation belong to the account, BattleAutoMode and BattleFailGuide_Card to the
// device.
TEST_F(Tutorials, OneOfEachFamilyPlaysAndARefusalChangesNothing) {
    Tutor.Scripts = {{Gacha, Speaks},
                     {Formation, Waits},
                     {Class, Waits, [] { return false; }},
                     {eTutorialType(500), Waits},
                     {BattleAutoMode, Waits},
                     {BattleFailGuide_Card, Waits}};
    // Forced, so none is refused for being cleared: the first three have no script here, Class
    // isn't due, and 500 has a script but no row in the table.
    for (const eTutorialType type : {eTutorialType::None, TutorialBattle, GemLevelUp, Class, eTutorialType(500)})
        EXPECT_TRUE(IsRefused(type, true)) << int(type);

    Start(Gacha);
    Start(BattleAutoMode);
    EXPECT_TRUE(IsRefused(Formation));
    EXPECT_TRUE(IsRefused(BattleFailGuide_Card));
    EXPECT_EQ(Tutor.CurrentOnDevice, BattleAutoMode);

    // Ends BattleAutoMode, which comes before BattleFailGuide_LevelUp in the enum, and leaves the
    // account's Gacha with its line. The second call finds BattleFailGuide_Card, which doesn't
    // come before it, and changes nothing.
    Tutor.EndBattleTutorial();
    EXPECT_EQ(EndOf(BattleAutoMode), End::Cancelled);
    EXPECT_TRUE(Guide().RectTMent->ActiveSelf());
    Start(BattleFailGuide_Card);
    Tutor.EndBattleTutorial();
    EXPECT_EQ(Tutor.CurrentOnDevice, BattleFailGuide_Card);
    EXPECT_EQ(Tutor.Current, Gacha);

    Tutor.ResetCurrentTutorial();
    EXPECT_FALSE(Tutor.IsPlaying() || Tutor.IsPlayingClientTutorial() || Game.Ui().IsOpen("UIGuide"));
    EXPECT_EQ(EndOf(Gacha), End::Cancelled);
    EXPECT_EQ(EndOf(BattleFailGuide_Card), End::Cancelled);
}

TEST_F(Tutorials, TheDeviceKeepsItsOwnAndATriggerForcesThem) {
    Tutor.Scripts = {{BattleDefense, Speaks}};
    SceneObject& button = Game.Place("TutorialTrigger");
    auto& trigger = *button.Get<UITutorialTrigger>();
    trigger.TutorialType = BattleDefense;
    // The first round clears the tutorial, so the mark is gone in the second. The button still
    // plays it then, as the trigger forces it, while a plain start is refused.
    for (const bool isNew : {true, false}) {
        EXPECT_EQ(trigger.Getable->ActiveSelf(), isNew);
        button.Get<Button>()->Press();
        TapLine();
        EXPECT_TRUE(Game.WaitUntil([this] { return !Tutor.IsPlayingClientTutorial(); }));
        EXPECT_TRUE(IsRefused(BattleDefense));
    }
    // A clear that the device keeps goes to the local settings and not to the server.
    EXPECT_TRUE(Game.Server.Bodies("Tutorial/Clear").empty());
}

TEST_F(Tutorials, NoMishapTrapsThePlayer) {
    // After a mishap the tutorial must be neither playing nor cleared and no screen may be left,
    // so that it can start again, as the next part of the test does.
    const auto expectOfferedAgain = [this](End how) {
        EXPECT_EQ(EndOf(Gacha), how);
        EXPECT_FALSE(Tutor.IsPlaying() || Tutor.IsCleared(Gacha));
        EXPECT_TRUE(Game.Ui().AllEvents().empty());
    };
    Tutor.Scripts = {{Gacha, WalksToTheBag}};
    Start(Gacha);
    Guide();
    // Takes the guide away from under the script, which counts as a cancel and not as a failure.
    Game.Ui().CloseAll();
    expectOfferedAgain(End::Cancelled);

    Start(Gacha);
    TapLine();
    // Long enough for the circle to give up on its target, which turns into Failed in
    // EndOfScriptAsync.
    Game.Run(26);  // there is no lobby
    expectOfferedAgain(End::Failed);

    Tutor.Scripts = {{Gacha, Speaks}};
    Game.Server.Answer("Tutorial/Clear", "TutorialClear", R"({"Error":461})");
    Start(Gacha);
    TapLine();
    const UIView& box = Opened("UIMessageBox");
    // The run waits until the player has closed the message, and the guide has to be gone by then,
    // as it would lie above the box.
    EXPECT_FALSE(Ends.contains(Gacha) || Game.Ui().IsOpen("UIGuide"));
    Game.Press(box, "Button1");
    expectOfferedAgain(End::Failed);
}

TEST_F(Tutorials, AMomentToLookIsNoGapAndTheRunEndsWithTheScreenThatItHasOpened) {
    Tutor.Scripts = {{Gacha, OpensTheBag}};
    // In the first round the player closes the screen through the box, in the second it is closed
    // behind the script's back.
    for (const bool isClosed : {false, true}) {
        Start(Gacha);
        TapLine();
        const UIView& bag = Opened("UICurrencyList");
        // During the look neither Escape nor a tap on the button may close the screen.
        Game.Ui().Escape();
        Tap(MiddleOf(bag, "ButtonClose"));
        ASSERT_TRUE(Game.Ui().IsOpen("UICurrencyList"));
        if (isClosed) {
            Game.Ui().Close("UICurrencyList");
            Game.Run(0.1);
            EXPECT_TRUE(Ends.contains(Gacha));
        } else {
            // As long as the script's LookAt, after which the box lets its button be tapped.
            Game.Run(2);
            Tap(MiddleOf(bag, "ButtonClose"));
            EXPECT_EQ(EndOf(Gacha), End::Completed);
            Game.Ui().CloseAll();
        }
    }
    // Belongs to the second round, as Start has erased the Completed of the first.
    EXPECT_EQ(EndOf(Gacha), End::Cancelled);
    EXPECT_TRUE(Game.Ui().AllEvents().empty());
}

// The first visit asks the server, and until it answers there is nothing to see.
TEST_F(Tutorials, NobodySpeaksOfAPageBeforeItIsThere) {
    Game.Server.Answer("IntensiveMajor/Start", "IntensiveMajorStart", "{}");
    Game.Server.Answer("Tutorial/Clear", "TutorialClear", R"({"Tutorial2":[1]})");
    // Keeps back the answers, so the page stays in loading for as long as the test likes.
    Game.Server.Holds = true;
    Tutor.Scripts = {{Gacha, ExplainsTheMajors}};
    Start(Gacha);
    const auto majors = [this] { return Game.Ui().Find("UIIntensiveMajor"); };
    // The view is there before its content, so its being open is not enough for the script to
    // speak.
    ASSERT_TRUE(Game.WaitUntil([&] { return majors() && majors()->View; }));
    Game.Run(18);
    const auto* guide = Game.Ui().Find<UIGuideModel>();
    // Either there is no guide at all or it shows nothing, even after 18 seconds.
    EXPECT_TRUE(!guide || guide->Current.Value()->IsEmpty());
    Game.Server.Holds = false;
    ASSERT_TRUE(Game.WaitUntil([&] { return bool(majors()->IsCompleteLoading); }));
    Game.Run(1.5);
    TapLine();
    EXPECT_EQ(EndOf(Gacha), End::Completed);
}

TEST_F(Tutorials, ARewardIsShownThoughTheRunEndsWhileItIsAskedForAndNobodySpeaksOverIt) {
    Tutor.Scripts = {{Gacha, Speaks}, {Formation, Speaks}};
    Game.Server.Holds = true;
    Start(Gacha);
    TapLine();
    // Ends the run while its clear is still on the way. The answer is taken in all the same, and
    // PlayAsync shows what it has granted.
    Tutor.ResetCurrentTutorial();
    Game.Server.Holds = false;
    EXPECT_EQ(EndOf(Gacha), End::Cancelled);
    EXPECT_TRUE(Game.Ui().IsOpen("UICommonReward"));
    // Isn't refused but waits in StartAsync until the popup has been closed.
    Start(Formation);
    Game.Run(1);
    EXPECT_FALSE(Tutor.IsPlaying());
    TakeRewards();
    EXPECT_TRUE(Game.WaitUntil([this] { return Tutor.Current == Formation; }, 20));
}

// Both parts are one run: the answer is noted under Gacha, though Formation is the one playing
// when it is stopped.
TEST_F(Tutorials, AnOpenerGoesOnAsItsWalkWithoutShowingRewards) {
    Tutor.Scripts = {{Gacha, [](TutorialRun& run) { return run.ClearAndGoOnAs(Formation); }},
                     {Formation, Waits, [] { return Service<ITutorial>().IsCleared(Gacha); }}};
    EXPECT_TRUE(IsRefused(Formation));
    Start(Gacha);
    EXPECT_TRUE(Game.WaitUntil([this] { return Tutor.Current == Formation; }));
    // Time enough for a reward popup to appear, if the opener had left any rewards.
    Game.Run(20);
    Tutor.ResetCurrentTutorial();
    EXPECT_EQ(EndOf(Gacha), End::Cancelled);
    EXPECT_TRUE(Game.Ui().AllEvents().empty());
}

TEST_F(Tutorials, EachKindOfCircleTakesItsOwnTaps) {
    const Vec2 hole = OnScreen(0.3, 0.3), beside = OnScreen(0.8, 0.8);
    // The third value of a circle is how long a tap beside the hole is ignored. With 0.4, a tap
    // beside it at 0.3 does nothing and one at 0.5 ends the step, while one in the hole counts at
    // 0.3 already. Without the value, a tap beside it does nothing even after 1. With the hole off
    // the screen, at -1, a tap elsewhere ends the step, or the player would be stuck.
    const struct {
        GuideCircle Circle;
        double After;
        Vec2 Tapped;
        bool Finishes;
    } cases[] = {
        {{hole, 100}, 1, beside, false},
        {{hole, 100, 0}, 0.3, beside, true},
        {{hole, 100, 0}, 0.1, hole, false},  // the second tap of a double one
        {{hole, 100, 0.4f}, 0.3, beside, false},
        {{hole, 100, 0.4f}, 0.3, hole, true},
        {{hole, 100, 0.4f}, 0.5, beside, true},
        {{.Target = hole, .Radius = 100, .IsIgnoreRaycast = true}, 0.3, hole, false},
        {{.Target = hole, .Radius = 100, .IsNotUseRaycast = true}, 0.3, hole, false},
        {{OnScreen(-1, 0.3), 100}, 0.3, beside, true},
    };
    auto& guide = Service<UIGuideModel>();
    // A line without text is over at once, so a script can't hang on it.
    EXPECT_TRUE(guide.Show(GuideMent{})->Ended.IsSet());
    Guide();
    for (const auto& it : cases) {
        // The step is held here, so that its end can still be read after the guide has dropped it.
        const auto step = guide.Show(it.Circle);
        Game.Run(it.After);
        Tap(it.Tapped);
        EXPECT_EQ(step->Ended.IsSet(), it.Finishes) << "case " << &it - cases;
    }
}

// PlayUnlockFx opens the lock only for show. The script completes but sends no clear, so the
// lock's background must be active again.
TEST_F(Tutorials, ALockClosesAgainWhenItsRunEndsUncleared) {
    Tutor.Scripts = {
        {Gacha, [](TutorialRun& run) { return PlayUnlockFx(run, {"UILobby", "ButtonPointShop"}, 100); }}};
    const UIView& lobby = Game.Seen(*Game.Ui().Open("UILobby"));
    Start(Gacha);
    EXPECT_EQ(EndOf(Gacha), End::Completed);
    EXPECT_TRUE(lobby.Part("ButtonPointShop")->GetBelow<UIUnlockFxPlayer>()->CanvasGroupBg->Object().ActiveSelf());
}
