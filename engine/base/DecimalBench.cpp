/*
 * Times the same running sum of products over a thousand rates, once in int64_t and once in
 * Decimal, so that the cost of the two number types can be compared.
 */
#include <benchmark/benchmark.h>

#include "engine/base/Decimal.h"

namespace {

constexpr int Count = 1000;

// Damage as battles calculate it: a whole number times a rate, added up. Each waits for the one before.
template <class Number>
Number Sum(const std::vector<Number>& rates) {
    Number sum = 1;
    for (const Number& rate : rates) sum = Number(1234) * rate + sum;
    return sum;
}

void WholeNumbersMultipliedAndAdded(benchmark::State& state) {
    std::vector<int64_t> rates(Count);
    for (int i = 0; i < Count; i++) rates[size_t(i)] = i;
    for (auto _ : state) {
        // These two make the compiler assume that the rates may have changed since the last round,
        // so it cannot work out the sum once and move it out of the loop.
        benchmark::DoNotOptimize(rates.data());
        benchmark::ClobberMemory();
        benchmark::DoNotOptimize(Sum(rates));
    }
}

void DecimalsMultipliedAndAdded(benchmark::State& state) {
    std::vector<Decimal> rates(Count);
    for (int i = 0; i < Count; i++) rates[size_t(i)] = Decimal(i) / 100;
    for (auto _ : state) {
        benchmark::DoNotOptimize(rates.data());
        benchmark::ClobberMemory();
        benchmark::DoNotOptimize(Sum(rates));
    }
}

}  // namespace

BENCHMARK(WholeNumbersMultipliedAndAdded);
BENCHMARK(DecimalsMultipliedAndAdded);
