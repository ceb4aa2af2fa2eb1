#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/base/fields/Fields.h"

// A choice of layers; templates list their names.
struct LayerMask {
    uint32_t Bits = 0;

    constexpr LayerMask() = default;
    constexpr explicit LayerMask(uint32_t bits) : Bits(bits) {}
    LayerMask(std::initializer_list<std::string_view> names);
    static constexpr LayerMask All() { return LayerMask(~0u); }

    constexpr bool Has(int layer) const { return Bits >> layer & 1; }
    constexpr LayerMask operator|(LayerMask other) const { return LayerMask(Bits | other.Bits); }
    constexpr bool operator==(const LayerMask&) const = default;
};

template <>
struct TypeOfField<LayerMask> {
    static const FieldType& Get();
};
