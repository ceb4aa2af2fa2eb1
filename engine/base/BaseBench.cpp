#include <benchmark/benchmark.h>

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
    std::coroutine_handle<promise_type> Handle;
};

Bare BareLoop() {
    while (true) co_await std::suspend_always();
}

Task<> WaitingLoop(Scope& life) {
    while (true) co_await NextFrame(life);
}

void BareHandlesResumed(benchmark::State& state) {
    std::vector<Bare> all;
    for (int i = 0; i < Count; i++) all.push_back(BareLoop());
    for (auto _ : state)
        for (const Bare& it : all) it.Handle.resume();
    for (const Bare& it : all) it.Handle.destroy();
}

void TasksWaitingForTheNextFrame(benchmark::State& state) {
    FrameLoop loop;
    Scope life;
    for (int i = 0; i < Count; i++) life.Start(WaitingLoop(life));
    for (auto _ : state) loop.Frame(0.01);
    life.End();
    loop.RunTasks();
}

void FourFunctionsCalled(benchmark::State& state) {
    int sum = 0;
    std::vector<std::function<void(const int&)>> calls(4, [&](const int& v) { sum += v; });
    int value = 0;
    for (auto _ : state) {
        value++;
        for (const auto& call : calls) call(value);
        benchmark::DoNotOptimize(sum);
    }
}

void PropertyToldToFour(benchmark::State& state) {
    FrameLoop loop;
    Scope life;
    int sum = 0;
    ReactiveProperty<int> property;
    for (int i = 0; i < 4; i++) property.Subscribe([&](const int& v) { sum += v; }, life);
    int value = 0;
    for (auto _ : state) {
        property = ++value;
        benchmark::DoNotOptimize(sum);
    }
}

}  // namespace

BENCHMARK(BareHandlesResumed)->Unit(benchmark::kMicrosecond);
BENCHMARK(TasksWaitingForTheNextFrame)->Unit(benchmark::kMicrosecond);
BENCHMARK(FourFunctionsCalled);
BENCHMARK(PropertyToldToFour);
