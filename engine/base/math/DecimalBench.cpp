#include "engine/base/BenchRatio.h"
#include "engine/base/math/Decimal.h"

namespace {

constexpr int Count = 10000;

// Damage as battles calculate it: a whole number times a rate, added up. Each waits for the one before.
template <class Number>
Number Sum(const std::vector<Number>& rates) {
    Number sum = 1;
    for (const Number& rate : rates) sum = Number(1234) * rate + sum;
    return sum;
}

// Beside the same with whole numbers.
void DecimalsMultipliedAndAdded(benchmark::State& state) {
    std::vector<int64_t> wholes;
    std::vector<Decimal> rates;
    for (int i = 0; i < Count; i++) {
        wholes.push_back(i);
        rates.push_back(Decimal(i) / 100);
    }
    CompareToFloor(
        state, [&] { benchmark::DoNotOptimize(Sum(rates)); }, [&] { benchmark::DoNotOptimize(Sum(wholes)); }, 6);
}

}  // namespace

BENCHMARK(DecimalsMultipliedAndAdded)->UseManualTime()->Unit(benchmark::kMicrosecond);
