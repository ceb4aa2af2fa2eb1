#include "engine/base/Task.h"

#include <gtest/gtest.h>

#include "engine/base/Frame.h"
#include "engine/base/Reactive.h"

namespace {

struct Tasks : testing::Test {
    FrameLoop Loop;
    Scope Life;
    std::string Log;

    void Run(int frames, double seconds = 0.02) {
        for (int i = 0; i < frames; i++) {
            Log += '|';
            Loop.Frame(seconds);
        }
    }
    Task<> Steps(Scope& scope) {
        Log += 'a';
        co_await Finished();
        co_await Finished();
        Log += 'b';
        co_await NextFrame(scope);
        Log += 'c';
        co_await Delay(-1, Clock::Game, scope);
        Log += 'd';
    }
    Task<> Finished() { co_return; }
    Task<> Fail(int frames, const char* why, Scope& scope) {
        co_await Frames(frames, scope);
        throw std::runtime_error(why);
    }
    Task<> Waiting(char name, Scope& scope) {
        Guard guard([this, name] { Log += name; });
        co_await Delay(1000, Clock::Real, scope);
        Log += '!';
    }
};

}  // namespace

TEST_F(Tasks, StartInsideTheCallAndPassFinishedWorkInOneFrame) {
    Life.Start(Steps(Life));
    EXPECT_EQ(Log, "ab");
    Run(3);
    EXPECT_EQ(Log, "ab|c|d|");
    EXPECT_TRUE(Life.Idle());
}

TEST_F(Tasks, PhasesComeInOrderAlsoWhileGameTimeStandsStill) {
    const std::pair<Phase, char> phases[] = {
        {Phase::Input, 'i'},  {Phase::PhysicsStep, 'p'}, {Phase::PhysicsWorld, 'w'}, {Phase::Components, 'c'},
        {Phase::Update, 'u'}, {Phase::Animators, 'a'},   {Phase::Tweens, 't'},       {Phase::LateUpdate, 'l'},
        {Phase::Last, 'z'},   {Phase::End, 'e'},         {Phase::Draw, 'd'}};
    for (const auto [phase, name] : phases) EachFrame(phase, [this, name] { Log += name; }, Life);
    After(0, Clock::Game, [this] { Log += '1'; }, Life);
    Run(2, 1 / 60.0);  // unspent time carries over
    EXPECT_EQ(Log, "|icu1atlzed|ipwcuatlzed");
    Log.clear();
    Loop.TimeScale = 0;
    Run(1, 5);
    EXPECT_EQ(Log, "|icuatlzed");
    EXPECT_NEAR(Loop.Now(Clock::Real), 1 + 2 / 60.0 + 0.1, 1e-9);  // a long frame is cut
    EXPECT_NEAR(Loop.Now(Clock::Game), 1 + 2 / 60.0, 1e-9);
}

TEST_F(Tasks, TimersFollowDueTimeThenCreation) {
    After(0.05, Clock::Real, [this] { Log += 'b'; }, Life);
    After(0.03, Clock::Real, [this] { Log += 'a'; }, Life);
    After(0.05, Clock::Real, [this] { Log += 'c'; }, Life);
    Every(0.04, Clock::Real, [this](int tick) { Log += char('0' + tick); }, Life, FirstTick::AtOnce);
    Every(
        0, Clock::Real,
        [this](int tick) {
            if (tick == 2) Life.End();
        },
        Life);
    Run(2, 0.1);
    EXPECT_EQ(Log, "0|a1bc|2");
    Run(3);
    EXPECT_EQ(Log, "0|a1bc|2|3||");
}

TEST_F(Tasks, EndingAScopeIsOrderlyAndHappensOnce) {
    ReactiveCommand<> command;
    command.Subscribe([this] { Log += 'x'; }, Life);
    Life.WhenEnds([&] { command.Execute(), Log += '1'; });
    Life.WhenEnds([this] { Log += '2', Life.End(); });
    Scope child(Life);
    Life.Start(Waiting('w', Life));
    Life.Start(Waiting('v', child));
    Life.End();
    EXPECT_EQ(Log, "21");
    EXPECT_TRUE(child.Ended());
    EXPECT_FALSE(Life.Idle());
    Run(1);
    EXPECT_EQ(Log, "21|vw");
    EXPECT_TRUE(Life.Idle());
    Life.Start(Waiting('l', Life));  // too late: cancelled at once
    EXPECT_EQ(Log, "21|vwl");
}

TEST_F(Tasks, EndTheirOwnScopeAndRunOnToTheNextWait) {
    struct Own {
        static Task<> End(std::string& log, Scope& life) {
            co_await NextFrame(life);
            life.End();
            log += 'a';
            co_await NextFrame(life);
            log += 'b';
        }
    };
    Life.Start(Own::End(Log, Life));
    Run(3);
    EXPECT_EQ(Log, "|a||");
}

TEST_F(Tasks, AllWaitsForEveryoneAndReportsTheFirstError) {
    struct Both {
        static Task<> Run(Tasks& test) {
            std::vector<Task<>> tasks;
            tasks.push_back(test.Fail(3, "late", test.Life));
            tasks.push_back(test.Fail(1, "early", test.Life));
            const auto outcome = co_await Settle(AllOf(std::move(tasks)));
            EXPECT_FALSE(outcome);
            try {
                std::rethrow_exception(outcome.Error);
            } catch (const std::exception& e) {
                test.Log += e.what();
            }
        }
    };
    Life.Start(Both::Run(*this));
    Run(4);
    EXPECT_EQ(Log, "|||late|");
}

TEST_F(Tasks, AnyEndsTheOthers) {
    struct Race {
        static Task<> Run(Tasks& test) {
            std::vector<std::function<Task<>(Scope&)>> starts;
            starts.emplace_back([&](Scope& life) { return test.Waiting('w', life); });
            starts.emplace_back([&](Scope& life) { return test.Steps(life); });
            test.Log += char('0' + co_await AnyOf(std::move(starts), test.Life));
        }
    };
    Life.Start(Race::Run(*this));
    Run(4);
    EXPECT_EQ(Log, "ab|c|d1w||");
}

TEST_F(Tasks, SignalKeepsTheFirstValueAndNeverResumesInsideSet) {
    struct Reader {
        static Task<> Read(std::string& log, Signal<int>& signal, Scope& life) {
            log += std::to_string(co_await signal.Wait(life));
        }
    };
    Signal<int> signal;
    Life.Start(Reader::Read(Log, signal, Life));
    signal.Set(5);
    signal.Set(6);
    EXPECT_EQ(Log, "");
    Loop.RunTasks();
    Life.Start(Reader::Read(Log, signal, Life));  // the value is there already
    EXPECT_EQ(Log, "55");
    {
        Signal<int> lost;
        Life.Start(Reader::Read(Log, lost, Life));
    }
    Run(1);
    EXPECT_TRUE(Life.Idle());
    EXPECT_EQ(Log, "55|");
}

TEST_F(Tasks, UntilHasALimit) {
    struct Limited {
        static Task<> Run(std::string& log, bool& ready, Scope& life) {
            log += co_await Until([&] { return ready; }, 0.05, life) ? 'y' : 'n';
            log += co_await Until([&] { return ready; }, 0.05, life) ? 'y' : 'n';
        }
    };
    bool ready = false;
    Loop.TimeScale = 0;
    Life.Start(Limited::Run(Log, ready, Life));
    Run(3);
    EXPECT_EQ(Log, "|||n");
    ready = true;
    Run(1);
    EXPECT_EQ(Log, "|||n|y");
}

TEST_F(Tasks, ScopeSlotKeepsTheOldLifeUntilItsTasksAreThrough) {
    ScopeSlot slot;
    Scope& first = slot.Renew();
    first.Start(Waiting('f', first));
    slot.Renew();
    EXPECT_EQ(Log, "");
    Run(1);
    EXPECT_EQ(Log, "|f");
}

TEST(Reactive, CommandsAreHeardByWhoIsThere) {
    FrameLoop loop;
    Scope life, group;
    ReactiveCommand<int> command;
    std::string log;
    command.Subscribe(
        [&](int v) {
            log += 'a';
            if (v == 1) {
                group.End();                                        // b leaves unheard
                command.Subscribe([&](int) { log += 'n'; }, life);  // n hears the next one
                command.Execute(2);                                 // is delivered whole first
                throw std::runtime_error("one listener fails, the others hear");
            }
        },
        life);
    command.Subscribe([&](int) { log += 'b'; }, group);
    command.Subscribe([&](int v) { log += char('0' + v); }, life);
    command.Execute(1);
    EXPECT_EQ(log, "aa2n1");
}

TEST(Reactive, NobodyEndsOnAnOldValue) {
    FrameLoop loop;
    Scope life;
    ReactiveProperty<int> property;
    std::string log;
    property.Subscribe(
        [&](int v) {
            log += 'a' + std::to_string(v);
            if (v == 1) property = 2;
        },
        life);
    property.Subscribe([&](int v) { log += 'b' + std::to_string(v); }, life);
    EXPECT_EQ(log, "");  // silent until the first value
    property = 1;
    property = 2;
    EXPECT_EQ(log, "a1a2b2");
    property.Notify();
    EXPECT_EQ(log, "a1a2b2a2b2");

    Scope brief;
    property.Subscribe(
        [&](int) {
            brief.End();
            log += '.';
        },
        brief);  // clears the group that carries it
    property = 3;
    EXPECT_EQ(log, "a1a2b2a2b2.a3b3");
}
