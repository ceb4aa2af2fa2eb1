/*
 * Checks streams, reactive values and list views by writing what subscribers hear into one string.
 * Values are published by hand, and the frame loop is advanced only where a step or a wait needs
 * frames. Ending a scope silences its subscribers, so an expected string also shows who was still
 * listening.
 */
#include "engine/base/Streams.h"

#include <gtest/gtest.h>

#include "engine/base/ReactiveCollections.h"
#include "engine/base/math/Decimal.h"

namespace {

struct Streams : testing::Test {
    FrameLoop Loop;
    Scope Life;
    std::string Log;
    ReactiveProperty<int> Number{0};
    ReactiveCommand<int> Event;

    auto Note(std::string head = "") {
        return [this, head](const int& value) { Log += head + std::to_string(value) + " "; };
    }
};

bool Odd(int value) { return value % 2; }

}  // namespace

TEST_F(Streams, PassValuesThroughTheirSteps) {
    const Stream number(Number);
    const Stream<int> digits([both = CombineLatest(number, Stream(Event))](const auto& call, Scope& scope) {
        both.Subscribe([call](const auto& two) { call(two.first * 10 + two.second); }, scope);
    });
    // With 0 told on subscribing, Where lets 1 and 3 through and Skip(2) drops 0 and 1. The pair
    // is complete once 7 arrives beside 2, giving 27, then 3 gives 37.
    const std::pair<Stream<int>, const char*> cases[] = {
        {number.Where(Odd), "1 3 "},
        {number.Skip(2), "2 3 "},
        {digits, "27 37 "},
    };
    for (const auto& [stream, heard] : cases)
        for (int round = 0; round < 2; round++) {  // each subscriber begins anew
            Log.clear();
            Number = 0;
            Scope listening;
            stream.Subscribe(Note(), listening);
            Number = 1;
            Number = 2;
            Event.Execute(7);
            Number = 3;
            listening.End();
            Number = 5;
            EXPECT_EQ(Log, heard);
        }
}

TEST_F(Streams, TellLateUntilTheirScopeEnds) {
    Stream(Number).FramesLate(2).Subscribe(Note(), Life);
    const auto frame = [this] {
        Log += "|";
        Loop.Frame(0.01);
    };
    // 0 and 1 are both told before the first frame, so both arrive in the second; 2 follows one
    // frame later, and 3 is still waiting when Life ends.
    Number = 1;
    frame();
    Number = 2;
    frame();
    frame();
    Number = 3;
    frame();
    Life.End();
    frame();
    EXPECT_EQ(Log, "||0 1 |2 ||");
}

TEST_F(Streams, CanBeAwaited) {
    struct Wait {
        static Task<> Run(Streams& test) {
            test.Note()(co_await Stream(test.Event).Where(Odd).FirstAsync(test.Life));
        }
    };
    Life.Start(Wait::Run(*this));
    // 2 fails the test, 3 is the answer and 5 comes too late; afterwards no subscription may be
    // left.
    for (const int value : {2, 3, 5}) Event.Execute(value);
    Loop.Frame(0.01);
    EXPECT_EQ(Log, "3 ");
    EXPECT_FALSE(Event.HasListeners());
}

TEST_F(Streams, EqualDecimalsAreNoNews) {
    ReactiveProperty<Decimal> rate(*Decimal::Parse("1.5"));
    rate.Subscribe([this](const Decimal& value) { Log += value.Text(); }, Life);
    rate = *Decimal::Parse("1.50");
    EXPECT_EQ(Log, "1.5");
}

TEST_F(Streams, ListsTellWhoComesAndHowManyThereAre) {
    ReactiveList<int> heroes, summons;
    const ListView both(heroes, summons);
    heroes.Add(1);
    heroes.WhenAdded().Subscribe(Note("+"), Life);
    heroes.Count().Subscribe(Note("#"), Life);
    summons.Add(9);
    heroes.Add(2);
    heroes.Add(2);
    // Takes out one of the two 2s, hence #2 and not #1 at the end.
    EXPECT_TRUE(heroes.Remove(2));
    EXPECT_FALSE(heroes.Remove(4));
    EXPECT_TRUE(std::ranges::equal(both, std::vector{1, 2, 9}));
    EXPECT_EQ(both.Copy(), (std::vector{1, 2, 9}));
    EXPECT_EQ(Log, "#1 +2 #2 +2 #3 #2 ");
}
