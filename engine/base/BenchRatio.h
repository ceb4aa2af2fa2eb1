#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <string>
#include <vector>

// Every benchmark ends its label with this; `./check --bench` counts the two words.
inline std::string Verdict(double measured, double goal, const char* unit = "") {
    char line[60];
    std::snprintf(line, sizeof line, "goal %g%s %s", goal, unit, measured <= goal ? "reached" : "MISSED");
    return line;
}

inline double SecondsNow(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

// Of the processor's own time, unless another clock is named.
double SecondsOf(auto&& work, clockid_t clock = CLOCK_THREAD_CPUTIME_ID) {
    const double from = SecondsNow(clock);
    work();
    return SecondsNow(clock) - from;
}

// Times our way of doing something beside the least that it could cost, turn by turn and in the processor's own
// time, so that a busy machine slows both. Shows ours as the time, the floor, and how many times as long ours
// takes in the middle one of all turns; and whether that reaches the goal:
//
//     void Sprites(benchmark::State& state) { CompareToFloor(state, [&] { painter... }, [&] { plain loop... }, 3);
//     } BENCHMARK(Sprites)->UseManualTime();
template <class Ours, class Floor>
void CompareToFloor(benchmark::State& state, Ours ours, Floor floor, double goal,
                    clockid_t clock = CLOCK_THREAD_CPUTIME_ID) {
    std::vector<double> ratios;
    double allLeast = 0;
    for (auto _ : state) {
        const double least = SecondsOf(floor, clock), mine = SecondsOf(ours, clock);
        allLeast += least;
        ratios.push_back(mine / least);
        state.SetIterationTime(mine);
    }
    std::ranges::sort(ratios);
    const double ratio = ratios[ratios.size() / 2];
    char line[100];
    std::snprintf(line, sizeof line, "floor %.0f us, ratio %.2f, ", allLeast * 1e6 / double(ratios.size()), ratio);
    state.SetLabel(line + Verdict(ratio, goal));
}
