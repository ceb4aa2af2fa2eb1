/*
 * A set of up to 32 layers, one bit for each: layer 3 is 1 << 3 = 8.
 */
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string_view>

// A choice of layers.
struct LayerMask {
    uint32_t Bits = 0;

    constexpr LayerMask() = default;
    constexpr explicit LayerMask(uint32_t bits) : Bits(bits) {}
    LayerMask(std::initializer_list<std::string_view> names);
    static constexpr LayerMask All() { return LayerMask(~0u); }

    // The layer must lie in 0 to 31; other shifts are undefined.
    constexpr bool Has(int layer) const { return Bits >> layer & 1; }
    constexpr LayerMask operator|(LayerMask other) const { return LayerMask(Bits | other.Bits); }
};
