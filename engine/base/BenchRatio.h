#pragma once

#include <benchmark/benchmark.h>

#include <chrono>

// Times our way of doing something beside the least that it could cost, turn by turn, so that a busy machine slows
// both. Shows the floor and how many times as long ours takes:
//
//     void Sprites(benchmark::State& state) { CompareToFloor(state, [&] { painter... }, [&] { plain loop... }); }
//     BENCHMARK(Sprites)->UseManualTime();
template <class Ours, class Floor>
void CompareToFloor(benchmark::State& state, Ours ours, Floor floor) {
    using Time = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    Seconds all{}, least{};
    for (auto _ : state) {
        const auto start = Time::now();
        floor();
        const auto middle = Time::now();
        ours();
        const Seconds mine = Time::now() - middle;
        least += middle - start, all += mine;
        state.SetIterationTime(mine.count());
    }
    state.counters["floor us"] = least.count() * 1e6 / double(state.iterations());
    state.counters["ratio"] = all / least;
}
