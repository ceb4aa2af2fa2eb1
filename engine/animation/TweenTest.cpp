/*
 * Plays tweens, sequences and motions in a frame loop that the tests step by hand, and compares
 * what they leave behind. The fixture holds two floats to move and a text log; listeners and
 * waiting coroutines add letters to it, so it shows the order of events as well as their number. A
 * test builds a tween, plays it on a clock within a scope, runs some seconds and then looks at the
 * floats and the log. Lengths are chosen to fit the 0.05 second frame, which makes the value after
 * each frame predictable.
 */
#include "engine/animation/Tween.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/animation/Motions.h"
#include "engine/animation/Sequence.h"

namespace {

struct Tweens : testing::Test {
    FrameLoop Loop;
    Scope Life;
    float X = 0, Y = 0;
    std::string Log;

    // Both functions keep a reference, so the float has to outlive every tween made from it.
    static Tweened<float> Of(float& value) {
        return {[&value] { return value; }, [&value](float v) { value = v; }};
    }
    void Run(double seconds) {
        // Run(0.1) makes two frames. The small limit keeps a remainder of rounding from adding a
        // frame of almost no length.
        for (double left = seconds; left > 1e-6; left -= 0.05) Loop.Frame(std::min(left, 0.05));
    }
    // Logs f when the tween came to its end and s when it was stopped, rewound or replaced. If the
    // scope ends first, the coroutine doesn't get past the wait and logs nothing.
    Task<> Await(Tween tween) { Log += co_await tween ? 'f' : 's'; }
    std::function<void()> Note(char what) {
        return [this, what] { Log += what; };
    }
};

}  // namespace

TEST(Ease, EveryNumberHasItsCurve) {
    // The way at half time; all begin at 0 and end at 1.
    const double half[] = {0.75,    0.5,     0.29289, 0.70711, 0.5,     0.25,    0.75,    0.5,
                           0.125,   0.875,   0.5,     0.0625,  0.9375,  0.5,     0.03125, 0.96875,
                           0.5,     0.03125, 0.96875, 0.5,     0.13397, 0.86603, 0.5,     -0.01563,
                           1.01563, 0.5,     -0.0877, 1.0877,  0.5,     0.23438, 0.76563, 0.5,
                           0.5,     0.25,    0.75,    0.5,     1,       0.5};
    ASSERT_EQ(std::size(half), EnumOf<eEase>().Entries().size());
    for (const auto& ease : EnumOf<eEase>().Entries()) {
        const auto kind = eEase(ease.Value);
        EXPECT_NEAR(Eased(kind, 0.5), half[ease.Value], 1e-5) << ease.Name;
        // Just after the start a curve must still be near 0; AtOnce is the exception and has
        // arrived already.
        EXPECT_NEAR(Eased(kind, 1e-9), kind == eEase::AtOnce ? 1 : 0, 1e-3) << ease.Name;
        EXPECT_NEAR(Eased(kind, 1 - 1e-9), 1, 1e-3) << ease.Name;
        // Exactly 1, without tolerance: the tests below expect a finished tween to sit on its end
        // value.
        EXPECT_EQ(Eased(kind, 1), 1) << ease.Name;
    }
    // Pins one number, so that a shift of the entries is noticed even if the table is shifted with
    // them.
    EXPECT_EQ(int(*EnumFromName<eEase>("OutBounce")), 30);
}

TEST_F(Tweens, FollowTheirClockAndEndExactly) {
    // Stops the game clock but not the real one: X moves, while Y has to stay at 0.
    Loop.TimeScale = 0;
    Life.Start(Await(TweenTo(Of(X), 10, 0.2f).Ease(eEase::Linear).Play(Clock::Real, Life)));
    TweenTo(Of(Y), 10, 0.2f).Play(Clock::Game, Life);
    Run(0.1);
    EXPECT_FLOAT_EQ(X, 5);
    EXPECT_EQ(Log, "");
    Run(0.1);
    EXPECT_EQ(X, 10);
    EXPECT_EQ(Log, "f");
    EXPECT_EQ(Y, 0);
}

TEST_F(Tweens, WithoutLengthAreOverInsideTheCall) {
    // No frame runs in this test. The end value, the listener and then the waiter must all come
    // out of Play itself, and a negative delay must not hold them up.
    for (const float seconds : {0.f, -1.f}) {
        X = 0;
        Life.Start(Await(TweenTo(Of(X), 3, seconds).After(-2).WhenFinished(Note('!')).Play(Clock::Game, Life)));
        EXPECT_EQ(X, 3);
    }
    EXPECT_EQ(Log, "!f!f");
}

TEST_F(Tweens, EachPlayEndsOnceForItsWaiter) {
    struct Case {
        const char* Name;
        std::function<void(Tween&)> Do;
        const char* Log;
        float X;
    };
    // Each case acts at half time, where X is 5. Repeated calls must not log twice. Playing again
    // ends the first waiter with s, and the new play has a listener but no waiter, hence "s!"
    // without f.
    const Case cases[] = {
        {"stopped",
         [](Tween& t) {
             t.Stop();
             t.Stop();
         },
         "s", 5},
        {"completed",
         [](Tween& t) {
             t.Complete();
             t.Complete();
         },
         "!f", 10},
        {"rewound", [](Tween& t) { t.Rewind(); }, "rs", 0},
        {"played again", [this](Tween& t) { t.Play(Clock::Real, Life); }, "s!", 10},
        {"scope ended", [this](Tween&) { Life.End(); }, "", 5},
        {"left alone", [](Tween&) {}, "!f", 10},
    };
    for (const Case& it : cases) {
        X = 0;
        Log.clear();
        Scope life;
        auto tween = TweenTo(Of(X), 10, 0.2f).Ease(eEase::Linear).WhenFinished(Note('!')).WhenRewound(Note('r'));
        // That case ends Life, so its tween has to play there; the others get a scope of their own
        // for each round.
        Scope& scope = it.Name == std::string("scope ended") ? Life : life;
        scope.Start(Await(tween.Play(Clock::Real, scope)));
        Run(0.1);
        it.Do(tween);
        // Long enough for the 0.1 seconds that are left and for a whole new play of 0.2.
        Run(0.4);
        EXPECT_EQ(Log, it.Log) << it.Name;
        EXPECT_FLOAT_EQ(X, it.X) << it.Name;
        EXPECT_TRUE(scope.Idle()) << it.Name;
    }
}

TEST_F(Tweens, StopWithTheirTarget) {
    bool alive = true;
    // The third function tells whether the target still exists; once it says no, the tween must
    // stop without writing.
    const Tweened<float> mortal{[&] { return X; }, [&](float v) { X = v; }, [&] { return alive; }};
    auto tween = TweenTo(mortal, 10, 0.2f).WhenFinished(Note('!'));
    Life.Start(Await(tween.Play(Clock::Real, Life)));
    Run(0.1);
    const float last = X;
    alive = false;
    Run(0.3);
    EXPECT_EQ(X, last);
    Life.Start(Await(tween.Play(Clock::Real, Life)));  // too late
    // One s from the play that lost its target, one from the play that found it gone and stopped
    // without a frame. The finish listener is silent in both.
    EXPECT_EQ(Log, "ss");
}

TEST_F(Tweens, KeptOnesPlayAgainAndTakeNewEnds) {
    auto pulse = TweenTo(Of(X), 10, 0.1f).After(0.1f);
    pulse.Play(Clock::Real, Life);
    Run(0.2);
    EXPECT_EQ(X, 10);
    pulse.Play(Clock::Real, Life);  // from its own start, with its delay
    Run(0.1);
    // The replay has put X back to 0 at once, though its delay has only just passed.
    EXPECT_EQ(X, 0);
    Run(0.1);
    EXPECT_EQ(X, 10);

    X = 2;
    pulse.After(0).To(4).Ease(eEase::Linear).Play(Clock::Game, Life);  // from where the target is now
    Run(0.05);
    // With a new end the tween starts from the present 2, so half way to 4 is 3.
    EXPECT_FLOAT_EQ(X, 3);
    EXPECT_FLOAT_EQ(pulse.Share(), 0.5f);

    // A follower gets a new end in each frame and trails behind.
    float goal = 0;
    X = 0;
    auto follow = TweenTo(Of(X), 0, 0.5f).Ease(eEase::Linear);
    for (int i = 0; i < 20; i++) {
        // One frame is a tenth of the 0.5 seconds, so X covers a tenth of the gap each time. The
        // gap nears 9 and is about 7.9 after 20 frames, which puts X near 12.1.
        follow.To(goal += 1).Play(Clock::Game, Life);
        Run(0.05);
    }
    EXPECT_GT(X, 8);
    EXPECT_LT(X, 13);
}

TEST_F(Tweens, LoopsRestartOrGoBackAndForth) {
    TweenTo(Of(X), 10, 0.1f).Ease(eEase::Linear).Loop(3).WhenFinished(Note('!')).Play(Clock::Real, Life);
    // A count of 0 goes on without end, so this one is still playing after seven frames and needs
    // Complete.
    auto swing = TweenTo(Of(Y), 10, 0.1f).Ease(eEase::Linear).Loop(0, eLoop::BackAndForth);
    swing.Play(Clock::Real, Life);
    std::string x, y;
    for (int i = 0; i < 7; i++) {
        Run(0.05);
        x += std::to_string(std::lround(X)) + ' ';
        y += std::to_string(std::lround(Y)) + ' ';
    }
    // At the end of a round X already shows the start of the next, so 10 appears only after the
    // third. The listener is called once for the three rounds.
    EXPECT_EQ(x, "5 0 5 0 5 10 10 ");
    EXPECT_EQ(y, "5 10 5 0 5 10 5 ");
    EXPECT_EQ(Log, "!");
    swing.Complete();
    EXPECT_FALSE(swing.Playing());
}

TEST_F(Tweens, ASlotHoldsOneTween) {
    TweenSlot slot;
    slot = TweenTo(Of(X), 10, 0.2f).Play(Clock::Real, Life);
    Life.Start(Await(*slot.operator->()));
    Run(0.1);
    // Starts from 5 and must stop the first tween; otherwise that one would still write 10 at its
    // end.
    slot = TweenTo(Of(X), 0, 0.1f).Play(Clock::Real, Life);
    Run(0.2);
    EXPECT_EQ(X, 0);
    EXPECT_EQ(Log, "s");
}

TEST_F(Tweens, ListenersMayStopAndReplay) {
    int plays = 0;
    auto tween = TweenTo(Of(X), 1, 0.05f);
    tween.WhenFinished([&] {
        // Plays the tween again from inside its own finish listener, until the third time.
        if (++plays < 3) tween.Play(Clock::Real, Life);
    });
    tween.Play(Clock::Real, Life);
    Run(0.5);
    EXPECT_EQ(plays, 3);

    Sequence own;
    // Both calls are due at the same moment, and the first stops the sequence, so the second must
    // not happen any more.
    own.Call([&] { own.Stop(); }).Call(Note('x')).Play(Clock::Real, Life);
    EXPECT_EQ(Log, "");

    Scope brief;
    TweenTo(Of(X), 5, 0.1f)
        .WhenFinished([&] {
            // Ends the scope of the very tween that is calling; the listener must still run on to
            // its last line.
            brief.End();
            Log += 'e';
        })
        .Play(Clock::Real, brief);
    Run(0.2);
    EXPECT_EQ(Log, "e");
}

TEST_F(Tweens, SequencesPlaceTheirParts) {
    const auto part = [this](char name, float seconds) {
        // Logs its capital letter when it begins and the small one, 32 further in ASCII, when it
        // ends.
        return TweenValue(0.f, 1, seconds, [](float) {}).WhenPlays(Note(name)).WhenFinished(Note(char(name + 32)));
    };
    struct Case {
        const char* Name;
        std::function<void(Sequence&)> Build;
        const char* Log;
    };
    // A dot stands for one frame. In the first case A and B begin together, b comes after two
    // frames, a after four, and C takes its place right behind A.
    const Case cases[] = {
        {"append and join",
         [&](Sequence& s) { s.Append(part('A', 0.2f)).Join(part('B', 0.1f)).Append(part('C', 0.1f)); },
         "AB..b..aC..c!"},
        {"prepend",
         [&](Sequence& s) { s.Append(part('A', 0.1f)).Prepend(part('D', 0.1f)).Join(part('E', 0.05f)); },
         "DE.e.dA..a!"},
        {"insert", [&](Sequence& s) { s.Append(part('A', 0.1f)).Insert(0.05f, part('I', 0.2f)); }, "A.I.a...i!"},
        {"call and interval",
         [&](Sequence& s) { s.Append(part('A', 0.1f)).Call(Note('1')).Interval(0.1f).Call(Note('2')); },
         "A..a1..2!"},
        {"a delay of its own", [&](Sequence& s) { s.Append(part('A', 0.05f).After(0.1f)).Append(part('B', 0)); },
         "..A.aBb!"},
        {"empty", [](Sequence&) {}, "!"},
        {"loops", [&](Sequence& s) { s.Append(part('A', 0.05f)).Call(Note('1')).Loop(2); }, "A.a1A.a1!"},
        {"back and forth",
         [&](Sequence& s) { s.Interval(0.1f).Call(Note('1')).Interval(0.1f).Loop(2, eLoop::BackAndForth); },
         "..1....1..!"},
    };
    for (const Case& it : cases) {
        Log.clear();
        Sequence sequence;
        it.Build(sequence);
        sequence.WhenFinished(Note('!')).Play(Clock::Real, Life);
        // The longest case takes 8 frames; the limit keeps a sequence that doesn't end from
        // hanging the test.
        for (int i = 0; i < 20 && sequence.Playing(); i++) {
            Log += '.';
            Run(0.05);
        }
        EXPECT_EQ(Log, it.Log) << it.Name;
    }
}

TEST_F(Tweens, SequencesRewindWhatTheyMoved) {
    Sequence moves;
    moves.Append(TweenTo(Of(X), 5, 0.1f)).Append(TweenTo(Of(X), 8, 0.1f)).Join(TweenTo(Of(Y), 1, 0.1f).From(0.5f));
    moves.WhenRewound(Note('r')).Play(Clock::Real, Life);
    Run(0.1);
    EXPECT_EQ(X, 5);
    Run(0.1);
    EXPECT_EQ(X, 8);
    EXPECT_EQ(Y, 1);
    moves.Rewind();
    // Both tweens moved X. Had the first been undone before the second, X would be left at 5,
    // where the second began.
    EXPECT_EQ(X, 0);
    // Back to the value given by From, not to the 0 that Y had before.
    EXPECT_EQ(Y, 0.5f);
    EXPECT_EQ(Log, "r");
    moves.Play(Clock::Real, Life);
    Run(0.2);
    EXPECT_EQ(X, 8);
}

TEST_F(Tweens, MotionsKeepTheirShape) {
    Vec3 place{1, 2, 3};
    const Tweened<Vec3> target{[&] { return place; }, [&](const Vec3& v) { place = v; }};

    float farthest = 0;
    Shake(target, 5, 0.5f, {.Swings = 30}).Play(Clock::Real, Life);
    for (int i = 0; i < 10; i++) {
        Run(0.05);
        // Measures the shake in X and Y; the final comparison takes in Z as well.
        farthest = std::max(farthest, (place - Vec3{1, 2, 3}).XY().Length());
    }
    EXPECT_GT(farthest, 0.5f);
    EXPECT_LE(farthest, 5.001f);
    EXPECT_EQ(place, (Vec3{1, 2, 3}));

    Jump(target, {3, 2, 3}, 3, 2, 0.4f).Ease(eEase::Linear).Play(Clock::Real, Life);
    Run(0.1);
    // Two jumps in 0.4 seconds take 0.2 each, so the first is at its top after 0.1: 2 + 3 = 5.
    EXPECT_FLOAT_EQ(place.Y, 5);
    Run(0.1);
    EXPECT_NEAR(place.Y, 2, 1e-4);
    Run(0.2);
    EXPECT_EQ(place, (Vec3{3, 2, 3}));

    const Path path({{0, 0}, {1, 1}, {2, 0}});
    EXPECT_NEAR(path.Length(), 2.9, 0.05);  // a little more than the straight lines
    Follow(target, path, 0.2f).Ease(eEase::Linear).Play(Clock::Real, Life);
    Run(0.1);
    EXPECT_NEAR(place.X, 1, 1e-4);
    EXPECT_NEAR(place.Y, 1, 1e-4);

    Quat turn = Quat::Euler({0, 0, 10});
    const Tweened<Quat> turned{[&] { return turn; }, [&](const Quat& v) { turn = v; }};
    // From 10 to 310 degrees. The shortest way is 60 back, with its middle at -20; the full way is
    // 300 forward, with its middle at 160. Adding 310 gives 10 + 155 = 165, the same for both
    // kinds as everything turns about Z.
    const std::pair<eTurn, float> middle[] = {
        {eTurn::Shortest, -20}, {eTurn::Full, 160}, {eTurn::AddWorld, 165}, {eTurn::AddOwn, 165}};
    for (const auto& [how, degrees] : middle) {
        turn = Quat::Euler({0, 0, 10});
        auto tween = Turn(turned, {0, 0, 310}, 0.1f, how).Ease(eEase::Linear).Play(Clock::Real, Life);
        Run(0.05);
        EXPECT_NEAR(turn.ToEuler().Z, degrees, 0.01) << EnumName(how);
        // Half of the tween is left and would disturb the next round, which turns the same value.
        tween.Stop();
    }
}
