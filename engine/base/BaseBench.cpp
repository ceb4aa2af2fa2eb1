/*
 * Measures two parts of the engine against the least code that does the same: waking tasks each
 * frame, and telling subscribers of a changed property. CompareToFloor() runs both sides turn by
 * turn and judges the ratio, with a goal of 5 for tasks and 3 for the property. It sets the time
 * of each turn itself, hence UseManualTime().
 */
#include "engine/base/BenchRatio.h"
#include "engine/base/Reactive.h"

namespace {

constexpr int Count = 10000;

struct Bare {
    struct promise_type {
        Bare get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
        std::suspend_always initial_suspend() { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() {}
    };
    // This type doesn't destroy the frame, so whoever holds the handle must.
    std::coroutine_handle<promise_type> Handle;
};

Bare BareLoop() {
    while (true) co_await std::suspend_always();
}

Task<> WaitingLoop(Scope& life) {
    while (true) co_await NextFrame(life);
}

void TasksWaitingForTheNextFrame(benchmark::State& state) {
    std::vector<Bare> bare;
    for (int i = 0; i < Count; i++) bare.push_back(BareLoop());
    FrameLoop loop;
    Scope life;
    for (int i = 0; i < Count; i++) life.Start(WaitingLoop(life));
    const auto resume = [&] {
        // Each resume runs one round of the endless loop, so a handle never finishes and can be
        // resumed every turn.
        for (const Bare& it : bare) it.Handle.resume();
    };
    CompareToFloor(state, [&] { loop.Frame(0.01); }, resume, 5);
    for (const Bare& it : bare) it.Handle.destroy();
}

// Ten thousand times a turn.
void PropertyToldToFour(benchmark::State& state) {
    FrameLoop loop;
    Scope life;
    int64_t sum = 0;
    std::vector<std::function<void(const int&)>> calls(4, [&](const int& value) { sum += value; });
    ReactiveProperty<int> property;
    for (const auto& call : calls) property.Subscribe(call, life);
    const auto tell = [&] {
        for (int value = 0; value < Count; value++) {
            // No value repeats the one assigned before, even between turns, where 0 follows 9999.
            property = value;
            benchmark::ClobberMemory();
        }
    };
    const auto callAll = [&] {
        for (int value = 0; value < Count; value++) {
            for (const auto& call : calls) call(value);
            benchmark::ClobberMemory();
        }
    };
    CompareToFloor(state, tell, callAll, 3);
}

}  // namespace

BENCHMARK(TasksWaitingForTheNextFrame)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK(PropertyToldToFour)->UseManualTime()->Unit(benchmark::kMicrosecond);
