/*
 * Checks tasks, timers, scopes, signals and reactive values against a frame loop that is advanced
 * by hand. Tasks and callbacks append letters to a string and Run puts a bar before each frame, so
 * one comparison shows what happened, in which order and in which frame. Many cases turn on when a
 * cancelled wait resumes: ending a scope leaves that to the loop, while waiting in an ended scope
 * or destroying the scope does it inside the call. The last part lets an owner go while its own
 * code is running and checks that it lives just long enough.
 */
#include "engine/base/Task.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/Frame.h"
#include "engine/base/Reactive.h"
#include "engine/base/Streams.h"

namespace {

struct Tasks : testing::Test {
    FrameLoop Loop;
    Scope Life;
    std::string Log;

    // The bar comes before the frame, so letters ahead of the first bar were written without any
    // frame.
    void Run(int frames, double seconds = 0.02) {
        for (int i = 0; i < frames; i++) {
            Log += '|';
            Loop.Frame(seconds);
        }
    }
    // The finished tasks cost no frame, so a and b come in the starting call. The negative delay
    // counts as none but still waits for the next frame, which puts c and d in separate frames.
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
    // The guard writes x however the task leaves, and ! follows only a wait that came to its own
    // end. An x alone therefore means cancelled.
    Task<> WaitOfKind(int kind, Signal<>& signal, ReactiveCommand<>& command, Scope& scope) {
        Guard guard([this] { Log += 'x'; });
        switch (kind) {
        case 0: co_await NextFrame(scope); break;
        case 1: co_await NextPhysicsStep(scope); break;
        case 2: co_await EndOfFrame(scope); break;
        case 3: co_await Frames(1, scope); break;
        case 4: co_await Delay(0, Clock::Game, scope); break;
        case 5: co_await Until([] { return false; }, scope); break;
        case 6: co_await Until([] { return false; }, 0.01, scope); break;
        case 7: co_await signal.Wait(scope); break;
        default: co_await Next(command, scope);
        }
        Log += '!';
    }
    Task<> Fail(int frames, const char* why, Scope& scope) {
        co_await Frames(frames, scope);
        throw std::runtime_error(why);
    }
    // No test runs for 1000 seconds, so the name appears only when the wait is cancelled.
    Task<> Waiting(char name, Scope& scope) {
        Guard guard([this, name] { Log += name; });
        co_await Delay(1000, Clock::Real, scope);
        Log += '!';
    }
};

}  // namespace

TEST_F(Tasks, ATimerTakesTheSameFramesWheneverItBegins) {
    for (int began = 0; began < 100; began++) {
        bool over = false;
        After(0.5, Clock::Game, [&] { over = true; }, Life);
        int frames = 0;
        // Half a second at 60 frames a second is 30 frames. Each round begins at a later clock
        // time, so rounding in the sum of frame times must neither add nor drop one. The limit of
        // 60 keeps a lost timer from looping forever.
        for (; !over && frames < 60; frames++) Loop.Frame(1 / 60.0);
        ASSERT_EQ(frames, 30) << began;
    }
}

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
    // One frame of 1/60 is too short for a physics step and two together reach one, so p and w
    // first show in the second frame. The timer's 1 falls between Update and Animators.
    Run(2, 1 / 60.0);  // unspent time carries over
    EXPECT_EQ(Log, "|icu1atlzed|ipwcuatlzed");
    Log.clear();
    // With game time stopped the other phases still run, but no physics step falls due. The 5
    // second frame adds 0.1 to the real clock and nothing to the game clock; both began at 1.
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
    // Its immediate tick is number 0. The first frame of 0.1 s covers two intervals of 0.04 but
    // brings only tick 1, which sorts between a at 0.03 and b at 0.05.
    Every(0.04, Clock::Real, [this](int tick) { Log += char('0' + tick); }, Life, FirstTick::AtOnce);
    // Starts with tick 0 in the first frame, so tick 2 comes in the third and ends Life after the
    // other timer has written 3. The last two frames stay empty.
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

TEST_F(Tasks, TimersTickOnceAFrameAndMayEndEachOther) {
    Scope brief;
    Every(0, Clock::Game, [this](int) { Log += 'b'; }, brief);
    Every(0, Clock::Game, [&](int) { brief.End(); }, Life);  // at the same time as the one that has just ticked
    Every(0.001, Clock::Real, [this](int tick) { Log += char('0' + tick); }, Life);
    // Timers without an interval tick even when game time stands still, so b is heard once before
    // its scope ends. The 0.001 s timer could tick twenty times in a frame of 0.02 s, yet its
    // digit grows by one.
    Loop.TimeScale = 0;
    Run(3);
    EXPECT_EQ(Log, "|b0|1|2");
}

TEST_F(Tasks, EveryKindOfWaitEndsWithItsScope) {
    Signal<> never;
    ReactiveCommand<> silent;
    const auto wait = [&](int kind, Scope& scope) { return WaitOfKind(kind, never, silent, scope); };
    for (int kind = 0; kind < 9; kind++) {
        Log.clear();
        Scope opening;
        opening.Start(wait(kind, opening));
        // End resumes nobody by itself, so the log stays empty until the loop runs. Several of
        // these waits would also be due in that frame, but cancellation wins and no ! appears.
        opening.End();
        EXPECT_EQ(Log, "") << kind;
        Run(1);
        // The scope has already ended, so the wait throws inside this call and adds the second x
        // without a frame.
        opening.Start(wait(kind, opening));
        EXPECT_EQ(Log, "|xx") << kind;
        EXPECT_TRUE(opening.Idle()) << kind;
    }
}

TEST_F(Tasks, WaitsResumeInTheirPhase) {
    // A coroutine written as a static function keeps its parameters in its own frame, which is why
    // these tests use local structs instead of capturing lambdas.
    struct Walk {
        static Task<> Run(std::string& log, Scope& life) {
            co_await NextPhysicsStep(life);
            log += 'P';
            co_await LastPoint(life);
            log += 'Z';
            co_await EndOfFrame(life);
            log += 'E';
            co_await Frames(2, life);
            log += 'U';
        }
    };
    for (const auto [phase, name] :
         {std::pair(Phase::PhysicsWorld, 'w'), {Phase::Tweens, 't'}, {Phase::Draw, 'd'}})
        EachFrame(phase, [this, name] { Log += name; }, Life);
    Loop.PhysicsStep = 0.0333;
    Life.Start(Walk::Run(Log, Life));
    Run(2, 1 / 30.0);
    Run(1, 5);  // a long frame brings no heap of steps
    EXPECT_EQ(Log, "|PwtZEd|wtd|wwwUtd");
}

TEST_F(Tasks, EndingAScopeIsOrderlyAndHappensOnce) {
    ReactiveCommand<> command;
    command.Subscribe([this] { Log += 'x'; }, Life);
    Life.WhenEnds([&] {
        // Subscriptions are gone before the WhenEnds callbacks run, so this reaches nobody and no
        // x is written.
        command.Execute();
        Log += '1';
    });
    Life.WhenEnds([this] {
        Log += '2';
        // A nested End does nothing more. Callbacks run last registered first, which gives 21 and
        // not 12.
        Life.End();
    });
    Scope child(Life);
    Life.Start(Waiting('w', Life));
    Life.Start(Waiting('v', child));
    Life.End();
    EXPECT_EQ(Log, "21");
    EXPECT_TRUE(child.Ended());
    EXPECT_FALSE(Life.Idle());
    // The child's wait is cancelled before the parent's, so v comes ahead of w although w started
    // first.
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
            // Ending the scope does not interrupt the code that is running. It goes on to write a,
            // and the next wait throws, so b is never reached.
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
            // The second task fails in frame 1 and the first in frame 3. AllOf waits for both and
            // reports by place in the list, not by time, so the answer is late.
            const auto outcome =
                co_await Settle(AllOf(test.Fail(3, "late", test.Life), test.Fail(1, "early", test.Life)));
            EXPECT_FALSE(outcome);
            test.Log += MessageOf(outcome.Error);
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
            // Steps has number 1 and finishes with d in the second frame. The winner is written
            // before the loser resumes from its cancelled wait, hence 1 and then w in the same
            // frame.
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
    // Set only marks the reader as due. It resumes in RunTasks, and the 6 is dropped because a
    // signal keeps its first value.
    signal.Set(5);
    signal.Set(6);
    EXPECT_EQ(Log, "");
    Loop.RunTasks();
    Life.Start(Reader::Read(Log, signal, Life));  // the value is there already
    EXPECT_EQ(Log, "55");
    {
        // Destroying a signal cancels whoever still waits for it, so this reader writes nothing
        // and does not keep Life busy.
        Signal<int> lost;
        Life.Start(Reader::Read(Log, lost, Life));
    }
    auto brief = std::make_unique<Signal<int>>();
    Life.Start(Reader::Read(Log, *brief, Life));
    brief->Set(7);
    brief = std::make_unique<Signal<int>>();  // what was set arrives, also when the signal goes first
    Run(1);
    EXPECT_TRUE(Life.Idle());
    EXPECT_EQ(Log, "55|7");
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
    // Three frames of 0.02 s pass the limit of 0.05 in the third. Game time stands still here, so
    // the limit must run on the real clock.
    Run(3);
    EXPECT_EQ(Log, "|||n");
    ready = true;
    Run(1);
    EXPECT_EQ(Log, "|||n|y");
}

TEST_F(Tasks, UntilHandsOnWhatItsTestThrows) {
    struct Tested {
        static Task<> Run(std::string& log, Scope& life) {
            try {
                // False as long as the log is empty. The bar from Run makes it throw in the first
                // frame, and the error has to come out of the co_await rather than end up in the
                // loop.
                co_await Until([&] { return log.empty() ? false : throw std::runtime_error("thrown"); }, life);
            } catch (const std::exception& error) {
                log += error.what();
            }
        }
    };
    Life.Start(Tested::Run(Log, Life));
    Run(1);
    EXPECT_EQ(Log, "|thrown");
}

TEST_F(Tasks, SecondsThatAreNoNumberCountAsNoneAndHoldUpNobody) {
    // NaN compares false with every number and could upset an order by due time. It counts as 0
    // and fires in the first frame; the timers of 0.03 s follow together in the second, at 0.04.
    After(NAN, Clock::Real, [this] { Log += 'n'; }, Life);
    for (int i = 0; i < 3; i++) After(0.03, Clock::Real, [this] { Log += 't'; }, Life);
    Run(2);
    EXPECT_EQ(Log, "|n|ttt");
}

TEST_F(Tasks, AWaitForAnEventIsCancelledWhenItsSourceGoes) {
    Signal<> unused;
    {
        ReactiveCommand<> plain;
        ReactiveCommand<int> numbers;
        Life.Start(WaitOfKind(8, unused, plain, Life));
        Life.Start(Next(numbers, Life));
        // This one listens through a step of a stream and must be cancelled with its source as
        // well, or Life would not become idle.
        Life.Start(Stream(numbers).Skip(1).FirstAsync(Life));
    }
    Run(1);
    EXPECT_EQ(Log, "|x");
    EXPECT_TRUE(Life.Idle());
}

TEST_F(Tasks, OnlyItsOwnWaitersLeaveWhenAScopeIsDestroyed) {
    Signal<> due;
    ReactiveCommand<> unused;
    Life.Start(WaitOfKind(7, due, unused, Life));
    auto owner = std::make_unique<Scope>();
    ScopeSlot firing;
    Life.Start(Waiting('e', firing.Renew(*owner)));  // ended earlier in this frame
    Life.Start(Waiting('f', firing.Renew(*owner)));
    Life.Start(Waiting('o', *owner));
    // From here the first task is due, but destroying owner must not run it along with the owner's
    // waiters. It writes its ! and x in the next frame.
    due.Set();
    // Unlike End, destroying a scope resumes the waits in it and in its children before returning,
    // since they could not refer to it afterwards. That includes e, whose scope had ended but
    // whose task had not yet resumed.
    owner.reset();
    EXPECT_EQ(Log, "oef");
    Run(1);
    EXPECT_EQ(Log, "oef|!x");
}

TEST_F(Tasks, ScopeSlotKeepsTheOldLifeUntilItsTasksAreThrough) {
    ScopeSlot slot;
    Scope& first = slot.Renew();
    first.Start(Waiting('f', first));
    // Ends the first scope but must keep its memory, because f still waits in it until the next
    // frame.
    slot.Renew();
    EXPECT_EQ(Log, "");
    Run(1);
    EXPECT_EQ(Log, "|f");
}

TEST_F(Tasks, AnEndedScopeOfASlotCanStillBeHandedOn) {
    ScopeSlot slot;
    Scope& first = slot.Renew();
    // Runs inside the second Renew below and fills the slot once more. The outer Renew then ends
    // this inner scope too, which writes i, and last is the one that remains.
    first.WhenEnds([&] { slot.Renew().WhenEnds([this] { Log += 'i'; }); });
    Scope& last = slot.Renew();
    // The scope has ended, so the callback runs at once. The reference is still good because the
    // slot has kept the old scope.
    first.WhenEnds([this] { Log += 'f'; });
    EXPECT_EQ(Log, "if");
    EXPECT_TRUE(first.Ended() && !last.Ended());
}

TEST_F(Tasks, DoneFiresExactlyOnce) {
    Done used([this] { Log += 'u'; });
    used();
    used();
    // Never called, so the destructor of the temporary fires it.
    Done([this] { Log += 'd'; });
    EXPECT_EQ(Log, "ud");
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
    // Subscriber a hears 1, removes b, adds n and sends 2, which a, the digit and n hear in full.
    // Back in the delivery of 1, a throws, the digit still follows, and n is passed over because
    // it came during that delivery.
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
    // a hears 1 and sets 2, which both hear at once. The outer delivery then stops, so b never
    // gets the outdated 1 after the 2.
    property = 1;
    // Equal to the present value, so nobody is told; Notify below tells it regardless.
    property = 2;
    EXPECT_EQ(log, "a1a2b2");
    property.Notify();
    EXPECT_EQ(log, "a1a2b2a2b2");

    Scope brief;
    property.Subscribe(
        [&](int) {
            // Subscribe tells the present value at once, so this already runs there. The callback
            // has to survive its own removal to write the dot, and it does not hear 3.
            brief.End();
            log += '.';
        },
        brief);  // clears the group that carries it
    property = 3;
    EXPECT_EQ(log, "a1a2b2a2b2.a3b3");
}

TEST(Reactive, ASubscriberThatSetsItsPropertyKeepsItsArgument) {
    FrameLoop loop;
    Scope life;
    ReactiveProperty<std::shared_ptr<int>> record(std::make_shared<int>(1));
    int sum = 0;
    const auto take = [&](const std::shared_ptr<int>& told) {
        // Replaces the value that is being told. The argument must still hold the old pointer
        // afterwards, so that 1 and then 2 are added; a nested call with null adds nothing.
        record = nullptr;
        if (told) sum += *told;
    };
    record.Subscribe(take, life);
    record = std::make_shared<int>(2);
    EXPECT_EQ(sum, 3);
}

namespace {

// Every way in which an owner can be let go while its own code is under way.
struct Effect {
    // Ways is only the number of ways, for the loops over them.
    enum Way { Subscriber, OwnGuard, OwnTask, ForeignWait, Ways };

    static void Play(Way way, std::function<void(std::shared_ptr<Effect>)> letGo) {
        FrameLoop loop;
        Scope other;
        auto effect = std::make_shared<Effect>();
        const std::weak_ptr<Effect> seen = effect;
        Effect& it = *effect;
        // Hands over the only strong reference, so letGo alone decides how long the Effect lives.
        it.LetGo = [&] { letGo(std::move(effect)); };
        After(0, Clock::Real, [&] { it.Begin(way, other); }, other);
        for (int i = 0; i < 4; i++) loop.Frame(0.1);
        EXPECT_TRUE(seen.expired()) << way;
    }
    void Begin(Way way, Scope& other) {
        // A copy, because the call may destroy the Effect and with it the member that is being
        // called.
        const auto letGo = LetGo;
        if (way == Subscriber) {
            Stacks.Subscribe([letGo](int) { letGo(); }, Life);
            Stacks = 1;
        } else if (way == OwnGuard) {
            Life.WhenEnds(letGo);
            Life.End();
        } else {
            // The task belongs to Life either way, but for ForeignWait it first waits in other.
            // Ending Life does not cut that wait short, so the Effect has to outlast it.
            Life.Start(ActAsync(way == OwnTask ? Life : other));
            if (way == ForeignWait) letGo();
        }
    }
    Task<> ActAsync(Scope& first) {
        co_await Frames(2, first);
        EXPECT_EQ(Mark, "here");
        // For ForeignWait the Effect was let go right after the start, so it must not be let go
        // twice.
        if (!Life.Ended()) LetGo();
        co_await NextFrame(Life);
        ADD_FAILURE() << "its life has ended";
    }
    ~Effect() { Mark = "gone"; }

    std::string Mark = "here";
    std::function<void()> LetGo;
    ReactiveProperty<int> Stacks;
    // Declared last and so destroyed first, while the other members can still be used by callbacks
    // and tasks that end with it.
    Scope Life;
};

}  // namespace

TEST(Owners, CanBeLetGoFromAnywhereWhenTheyAreKeptUntilIdle) {
    // Holds the pointer until Life has no tasks left. Play still expects the Effect to be gone
    // after its four frames.
    const auto keep = [](std::shared_ptr<Effect> it) { FrameLoop::Current().KeepUntilIdle(it, it->Life); };
    for (int way = 0; way < Effect::Ways; way++) Effect::Play(Effect::Way(way), keep);
}

#ifndef NDEBUG
// This letGo takes the pointer and drops it, which destroys the Effect in the middle of its own
// code. The check that names KeepUntilIdle is expected only in builds without NDEBUG.
TEST(Owners, AreToldWhenTheyAreDestroyedUnderTheirOwnCode) {
    for (int way = 0; way < Effect::Ways; way++)
        EXPECT_DEATH(Effect::Play(Effect::Way(way), [](auto) {}), "KeepUntilIdle") << way;
}
#endif

// Its task was started by somebody else, as a request is by a screen.
TEST(Owners, OutliveWhoeverWaitsInTheirScope) {
    // The task is started by caller but waits in the owner's Life and uses the owner. It has to
    // leave during reset, before that memory goes, so left is true without a frame.
    struct Owner {
        Task<> WaitAsync(bool& left) {
            const Guard leaves([&left] { left = true; });
            co_await NextFrame(Life);
        }
        Scope Life;
    };
    FrameLoop loop;
    Scope caller;
    bool left = false;
    auto owner = std::make_unique<Owner>();
    caller.Start(owner->WaitAsync(left));
    owner.reset();
    EXPECT_TRUE(left);
}
