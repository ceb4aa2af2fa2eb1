/*
 * Places the templates of the small controls in a test game, works them as a player would and
 * compares what they show. Time is moved on by running frames for a given number of seconds, so
 * the checks lie between the moments at which an effect changes. Where the time scale is set to 0,
 * the control has to go on without game time.
 */
#include "game/ui/framework/widgets/Widgets.h"

#include "engine/platform/Device.h"
#include "engine/ui/ScrollList.h"
#include "game/data/ItemTable.h"
#include "game/net/PacketTypes.h"
#include "game/net/ServerRecords.h"
#include "game/player/PlayerItems.h"
#include "game/testing/TestGame.h"
#include "game/ui/framework/widgets/Countdown.h"
#include "game/ui/framework/widgets/Gauges.h"
#include "game/ui/framework/widgets/UIComplexButton.h"

namespace {

using Widgets = GameTest;

// Which of its children are shown: "-x--".
std::string Shown(const SceneObject& parent) {
    // One sign for each child in order, so a single string compares a whole row of looks or dots.
    std::string shown;
    for (const SceneObject& child : parent.Children()) shown += child.ActiveSelf() ? 'x' : '-';
    return shown;
}

TEST_F(Widgets, ACountIsToldOnlyForThePlayersMovesAndStaysWithinWhatIsOfUse) {
    auto& slider = *Game->Place("CountSlider").Get<UISlider>();
    CountChoice choice;
    Scope opening;
    choice.SetRange(0, 50, 10);
    choice.Set(7);
    std::vector<int32_t> told;
    // Tells 7 at once, which is why that is the first entry expected below.
    choice.Current.Subscribe([&](int32_t count) { told.push_back(count); }, opening);
    slider.Setup(choice, opening);
    EXPECT_EQ(slider.MainSlider->Value, 7) << "beyond the range of the template";

    // Both values end at 10, but only the first changes the count. The second shows that the knob
    // comes back even when nothing is told.
    for (const float value : {30.f, 40.f}) {
        slider.MainSlider->SetValue(value);
        slider.MainSlider->WhenMoved.Execute(value);
        EXPECT_EQ(slider.MainSlider->Value, 10);
    }
    // The step button and the one for the end must agree, in their state as in their paleness.
    const auto areOff = [](const Button& step, const Button& toTheEnd) {
        EXPECT_EQ(step.Off, toTheEnd.Off);
        EXPECT_EQ(step.Get<Group>()->Alpha, toTheEnd.Get<Group>()->Alpha);
        return step.Off;
    };
    EXPECT_TRUE(areOff(*slider.ButtonPlus, *slider.ButtonMaxPlus));
    EXPECT_FALSE(areOff(*slider.ButtonMinus, *slider.ButtonMaxMinus));
    slider.ButtonMaxMinus->Press();
    // At the lower end already: -1 is clamped to 0 and not told again.
    slider.ButtonMinus->Press();
    EXPECT_EQ(told, (std::vector{7, 10, 0}));
    EXPECT_TRUE(areOff(*slider.ButtonMinus, *slider.ButtonMaxMinus) && choice.IsNothing());

    // The count of 0 lies below the new range and is lifted to 1.
    choice.SetRange(1, 3);
    EXPECT_TRUE(slider.MainSlider->Max == 3 && slider.MainSlider->Value == 1);
}

TEST_F(Widgets, ACountStaysInANewRangeAndBeginsAnewOnceItWasSpent) {
    CountChoice choice(1);
    // The first round keeps 4 in the smaller range. The second spends it, so the next range begins
    // at the 1 given to the constructor.
    for (const bool isSpent : {false, true}) {
        choice.SetRange(0, 9);
        choice.Set(4);
        if (isSpent) EXPECT_EQ(choice.Take(), 4);
        EXPECT_EQ(choice.Current, 4);
        choice.SetRange(0, 5);
        EXPECT_EQ(choice.Current, isSpent ? 1 : 4);
    }
}

TEST_F(Widgets, AHeldButtonRepeatsAndMayHasten) {
    auto& slider = *Game->Place("CountSlider").Get<UISlider>();
    CountChoice choice;
    Scope opening;
    choice.SetRange(0, 9999);
    slider.Setup(choice, opening);
    // Stops game time; the button has to repeat all the same.
    FrameLoop::Current().TimeScale = 0;
    const auto hold = [&](double seconds) {
        choice.Set(0);
        slider.ButtonPlus->WhenDown({});
        Game->Run(seconds);
        slider.ButtonPlus->WhenUp({});
        Game->Run(0.1);
        return choice.Current.Value();
    };
    EXPECT_EQ(hold(0.2), 1);
    // One step for the press and 62 repeats.
    EXPECT_EQ(hold(1.32), 1 + 62);
    slider.Hastens = true;
    // The same 63 steps: 51 of them count 1, the other 12 count 10, which makes 171.
    EXPECT_EQ(hold(1.32), 1 + 50 + 120);
    EXPECT_EQ(hold(0.2), 1) << "the next hold begins slowly";
}

TEST_F(Widgets, ALockOpensOnRealTime) {
    SceneObject& object = Game->Place("UnlockFxPlayer");
    auto& lock = *object.Get<UIUnlockFxPlayer>();
    auto& button = object.Parent()->Add<UIComplexButton>();
    // No player is set yet, and a missing part throws instead of being passed over.
    EXPECT_THROW(button.SetLock(true), std::logic_error);
    button.UnlockFxPlayer = lock;
    button.SetLock(true);
    // The cover is the first child, the particles are the second.
    EXPECT_EQ(Shown(object), "x-");

    FrameLoop::Current().TimeScale = 0;
    const auto plays = lock.Play(Game->Life);
    EXPECT_EQ(Shown(object), "xx");
    // Beyond half of the one second: the cover has faded and is hidden, the particles still play.
    Game->Run(0.6);
    EXPECT_TRUE(Shown(object) == "-x" && !plays.Done());
    Game->Run(0.5);
    EXPECT_TRUE(Shown(object) == "--" && plays.Done());

    // Locks again while the effect runs. Without the reset in Setup() the fade would hide the
    // cover after half a second.
    const auto again = lock.Play(Game->Life);
    button.SetLock(true);
    Game->Run(1.1);
    EXPECT_TRUE(Shown(object) == "x-" && lock.CanvasGroupBg->Alpha == 1) << "the old fade leaves a new lock alone";
}

TEST_F(Widgets, AGaugeLosesItsBarsOneByOne) {
    auto& gauge = *Game->Place("MultiSlider").Get<UIMultiSlider>();
    gauge.Setup(1000, 300);
    // 1000 in steps of 300 are three whole bars and a rest: (1000 + 299) / 300 = 4.
    EXPECT_EQ(gauge.TextMulti->Shown(), "x4");
    // The amount goes from 1000 to 900, 750, 75 and 0. At 900 the third bar is exactly full; the
    // last hit takes more than is left and stops at 0, without a flash.
    const struct {
        int64_t Amount;
        float Fill;
        bool Flashes;
        std::string Count;
    } hits[] = {{100, 1, true, "x3"}, {150, 0.5f, false, "x3"}, {675, 0.25f, true, "x1"}, {5000, 0, false, "x0"}};
    for (const auto& hit : hits) {
        // Noted before the hit, since the front must then take on the colour that was behind.
        const std::string behind = Shown(*gauge.RectTBackColors);
        gauge.Decrease(hit.Amount);
        EXPECT_EQ(gauge.RectTFillRect->Anchor.Max.X, hit.Fill);
        // Read before any frame runs, while a new flash is still at its full 1.
        EXPECT_EQ(gauge.WhiteCover->Alpha == 1, hit.Flashes);
        EXPECT_EQ(gauge.RectTLastColor->ActiveSelf(), hit.Count == "x1");
        if (hit.Amount == 100) EXPECT_EQ(Shown(*gauge.RectTFrontColors), behind);
        // Longer than the pulse, which waits 0.1 and runs 0.2 seconds, so the text is back at its
        // plain size.
        Game->Run(0.4);
        EXPECT_EQ(gauge.TextMulti->Shown(), hit.Count);
        EXPECT_EQ(gauge.TextMulti->Object().LocalScale().X, 1);
    }
    EXPECT_EQ(Shown(*gauge.RectTFrontColors) + Shown(*gauge.RectTBackColors), "--------");

    // Without a step the whole 80 is one bar, and 60 of 80 leave 0.75.
    gauge.Setup(80, 0);
    gauge.Decrease(20);
    EXPECT_TRUE(gauge.LineCount() == 1 && gauge.NormalizedValue() == 0.75f);
}

TEST_F(Widgets, WhatIsWonBackLightsUpAndShrinks) {
    auto& fx = *Game->PlaceText(R"({"UISliderRecoveryFx": {}, "children": [{"name": "Recovery", "Image": {}}]})")
                    .Get<UISliderRecoveryFx>();
    const Anchors& light = fx.Recovery->Rectangle().Anchor;
    fx.Process(0.2f, 0.8f);
    // Still within the delay of 0.1, so both edges stand where they began.
    Game->Run(0.08);
    EXPECT_EQ(light, (Anchors{{0.2f, 0}, {0.8f, 1}}));
    fx.Refresh(0.7f);
    // Now 0.18 seconds in: the left edge is moving, and the right one has followed the bar down to
    // 0.7.
    Game->Run(0.1);
    EXPECT_TRUE(light.Min.X > 0.2f && light.Max.X == 0.7f && fx.Recovery->Active());
    // Past the 0.4 seconds of delay and shrinking together.
    Game->Run(0.3);
    EXPECT_FALSE(fx.Recovery->Active());
}

TEST_F(Widgets, DotsFollowAList) {
    auto& bar = *Game->Place("PageBar").Get<UIPageBar>();
    auto& list = bar.Object().Parent()->AddChild("List").Add<ScrollList>();
    list.SetRows(5);
    bar.Follow(list, Game->Life);
    list.JumpTo(1);
    // Fewer rows hide the two dots left over but keep them as children.
    list.SetRows(3);
    EXPECT_EQ(Shown(bar.Object()), "xxx--");
    // Each dot has its normal look first and its active one second: dot 0 is normal, dot 1
    // selected.
    EXPECT_EQ(Shown(*bar.Object().Child(0)) + Shown(*bar.Object().Child(1)), "x--x");
}

TEST_F(Widgets, ADotAnswersItsQuestionsWhileItIsShown) {
    const auto& reactor = *Game->PlaceText(R"({"UIReddotReactor": {"RedDots": ["None", "CurrencyList"]},
        "children": [{"name": "Target"}]})")
                               .Get<UIReddotReactor>();
    Game->Reply(ePacketType::Login, R"({"PID":1,"ServerTime":1000000})");
    EXPECT_FALSE(reactor.Target->ActiveSelf());
    Game->Player().Items->SetupItemInfo({{ItemTable::RANDOMCARDSELECT_DEFINE_INDEX, {.Count = 1}}});
    // The reactor asks at the end of a frame, so one has to pass before the target shows.
    Game->Run();
    EXPECT_TRUE(reactor.Target->ActiveSelf());
}

TEST_F(Widgets, ACountdownLeavesNoSecondOut) {
    const PlayerDataManager& clock = Game->Player();
    std::vector<int64_t> told, all;
    // Both ends count: 90 down to 0 are 91 numbers, each expected once and in order.
    for (int64_t second = 90; second >= 0; second--) all.push_back(second);
    const auto tell = [&told](int64_t seconds) { told.push_back(seconds); };
    Countdown(clock, clock.GetCurrentServerUTCTime() + 90 * OneSecond, tell, Game->Life);
    Game->Run(92, 0.03);  // of which no number makes a second
    EXPECT_EQ(told, all);
}

TEST_F(Widgets, ACountdownFollowsTheServersClockAndTellsItsEndOnce) {
    auto& countdown = *Game->Place("Countdown").Get<UICountdown>();
    const auto setClock = [&](int64_t milliseconds) {
        Game->Player().SetupRequestServerTime(Service<Device>().Seconds());
        Game->Player().SetupServerTime(double(milliseconds));
    };
    // Deadlines lie in the middle of an hour, which a slow machine does not change.
    const DateTime deadline{100 * OneDay};
    int ends = 0;
    // Three days and half an hour before the deadline.
    setClock(97 * OneDay - OneHour / 2);
    countdown.Setup(deadline, eDeadline::Utc, [&] { ends++; });
    EXPECT_EQ(countdown.TextRemainTime->Shown(), "3d left");
    // Ten and a half hours before it, reached in one jump.
    setClock(100 * OneDay - 21 * OneHour / 2);  // the app has slept
    Game->Run();
    EXPECT_TRUE(countdown.TextRemainTime->Shown().starts_with("10:"));
    setClock(101 * OneDay);
    // More frames after the end, which must not tell it a second time.
    Game->Run(3);
    EXPECT_TRUE(ends == 1 && !countdown.Object().ActiveSelf());

    setClock(100 * OneDay - 21 * OneHour / 2);
    // The same moment and deadline, but read on the game clock nine hours less are left: one and a
    // half instead of ten and a half.
    countdown.Setup(deadline, eDeadline::GameClock);
    EXPECT_TRUE(countdown.Object().ActiveSelf() && countdown.TextRemainTime->Shown().starts_with("01:"));
    // A deadline long past hides the countdown again.
    countdown.Setup(DateTime::Smallest());
    Game->Run(1.1);
    EXPECT_FALSE(countdown.Object().ActiveSelf());

    // Hours go on beyond 24 here, and 309 seconds are 5 minutes and 9 seconds.
    EXPECT_EQ(CountdownText(49 * 3600 + 309, eCountdownForm::Clock), "49:05:09");
    EXPECT_EQ(CountdownText(86399, eCountdownForm::Season), "Ends in 23h 59m");
    // Days are cut, not rounded: 47 hours are still one day.
    EXPECT_EQ(CountdownText(47 * 3600, eCountdownForm::Mail), "1d left");
    EXPECT_EQ(CountdownText(48 * 3600, eCountdownForm::Mail), "2d left");
    EXPECT_EQ(CountdownText(86400, eCountdownForm::Season), "Ends in 1d");
}

}  // namespace
