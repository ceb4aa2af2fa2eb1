#pragma once

#include <cassert>
#include <cstdint>
#include <numeric>
#include <ranges>
#include <span>
#include <utility>
#include <vector>

// Random numbers that are the same on every device for one seed. Draws happen in the order of the calls: two of
// them in one expression come in any order, so give them names first.
class Random {
public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed) { _state = seed; }

    // From min up to max; min and max may be swapped.
    float Range(float min, float max) { return float(Share() * (max - min) + min); }
    // True so often: never at 0, always at 1. It draws once, whatever the chance.
    bool Chance(float chance) { return Share() < chance; }
    // The upper end is excluded, except where both are equal.
    int32_t Range(int32_t min, int32_t max)
        __attribute__((diagnose_if(min == 0 && max == 1, "always 0: use Chance, or Range(0.f, 1.f)", "error"))) {
        assert(min <= max);
        const auto width = uint32_t(max) - uint32_t(min);
        return int32_t(uint32_t(min) + uint32_t(uint64_t(Next()) * width >> 32));
    }
    // An index, as often as its weight says. 0 when nothing weighs anything.
    int32_t Range(std::span<const int32_t> weights) {
        int32_t left = Range(0, std::accumulate(weights.begin(), weights.end(), 0));
        for (size_t i = 0; i < weights.size(); i++)
            if ((left -= weights[i]) < 0) return int32_t(i);
        return 0;
    }

    // One of them; a new value when there are none.
    template <std::ranges::random_access_range List>
    auto GetRandom(const List& list) -> std::ranges::range_value_t<List> {
        if (std::ranges::empty(list)) return {};
        return list[size_t(Range(0, int32_t(std::ranges::size(list))))];
    }
    // Up to so many different places of the list, in random order.
    template <std::ranges::random_access_range List>
    auto GetRandom(const List& list, int32_t count) {
        std::vector<std::ranges::range_value_t<List>> picked;
        if (std::ranges::empty(list)) return picked;
        for (const auto& item : Shuffle(list)) {
            if (int32_t(picked.size()) >= count) break;
            picked.push_back(item);
        }
        return picked;
    }
    template <std::ranges::random_access_range List>
    auto Shuffle(const List& list) {
        std::vector<std::ranges::range_value_t<List>> left(std::ranges::begin(list), std::ranges::end(list));
        // One draw for each: the drawn one changes places with the first that is left.
        for (size_t i = 0; i < left.size(); i++)
            std::swap(left[i], left[i + size_t(Range(0, int32_t(left.size() - i)))]);
        return left;
    }

private:
    uint32_t Next() { return uint32_t(Mix() >> 32); }
    double Share() { return double(Mix() >> 11) * 0x1p-53; }  // 0 up to 1, without it
    uint64_t Mix() {
        uint64_t mixed = _state += 0x9E3779B97F4A7C15;
        mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        return mixed ^ mixed >> 31;
    }
    uint64_t _state = 0;
};

// For looks only: particles, shakes, idle motions. What changes play draws from the game's own source, so that
// neither disturbs the other.
inline Random LooksRandom;
