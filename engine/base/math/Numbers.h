#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <limits>

// Rules for plain numbers that would otherwise differ between devices or fail in silence. Whoever writes a rule in
// single precision just calculates with float: products and sums are never fused.

// Near enough to count as equal. Beside 0 that is only 0 itself.
inline bool FloatEquals(float left, float right) {
    const float size = std::max(std::abs(left), std::abs(right));
    return std::abs(right - left) < std::max(1e-6f * size, 8 * std::numeric_limits<float>::denorm_min());
}

// Cut toward zero. What lies outside becomes the nearest value that there is, no number becomes 0.
template <std::integral T = int32_t>
constexpr T ToWhole(std::floating_point auto value) {
    if (value != value) return 0;
    if (value <= decltype(value)(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
    if (value >= decltype(value)(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
    return T(value);
}

// Half to even, the rule for all but what is shown: see Decimal::RoundAway.
inline double RoundEven(double value) { return std::nearbyint(value); }

// The part that one is of the other, or something else when there is no whole.
constexpr float Ratio(std::floating_point auto part, std::floating_point auto whole, float otherwise = 0) {
    return whole == 0 ? otherwise : float(part / whole);
}
// 0 to 100, cut.
constexpr int64_t Percent(int64_t part, int64_t whole) {
    return whole == 0 ? 0 : int64_t((__int128)part * 100 / whole);
}

// Marks kept as bits of one number: missions done, rewards taken.
constexpr bool CheckBit(int32_t data, int32_t place) { return uint32_t(data) >> (place & 31) & 1; }
constexpr int32_t SetBit(int32_t data, int32_t place) { return int32_t(uint32_t(data) | 1u << (place & 31)); }
