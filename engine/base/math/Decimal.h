#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/fields/Fields.h"

// A number that calculates as people do on paper: 96 bits of digits with up to 28 of them behind the point.
// Exact while it fits; what does not fit is rounded half to even. Too large a result is the largest value and a
// line in the log. Every device gets the same digits, which is why abilities and damage use it.
class Decimal {
public:
    constexpr Decimal() = default;
    constexpr Decimal(std::integral auto value)
        : _low(value < 0 ? 0 - uint64_t(value) : uint64_t(value)),
          _flags(value < 0 ? NegativeBit : 0) {}
    // Seven significant digits, so that 0.1f is 0.1.
    Decimal(float value) : Decimal(FromReal(value, 7)) {}
    Decimal(double value) : Decimal(FromReal(value, 15)) {}
    // "-12.50", "1e-3"; digits that don't fit are rounded away.
    static std::optional<Decimal> Parse(std::string_view text);
    static constexpr Decimal Largest() { return {~0ull, ~0u, 0}; }

    friend Decimal operator+(const Decimal& a, const Decimal& b) {
        // Whole numbers of one sign, the usual case.
        const uint64_t sum = a._low + b._low;
        if ((a._high | b._high) == 0 && a._flags == b._flags && sum >= a._low) return {sum, 0, a._flags};
        return Add(a, b);
    }
    friend Decimal operator-(const Decimal& a, const Decimal& b) { return a + -b; }
    friend Decimal operator*(const Decimal& a, const Decimal& b) {
        const auto product = (unsigned __int128)a._low * b._low;
        const uint32_t scale = (a._flags & ~NegativeBit) + (b._flags & ~NegativeBit);
        if ((a._high | b._high) == 0 && product >> 96 == 0 && scale <= MaxScale << ScaleShift)
            return {uint64_t(product), uint32_t(product >> 64), scale | ((a._flags ^ b._flags) & NegativeBit)};
        return Multiply(a, b);
    }
    // Dividing by zero gives zero and a line in the log.
    friend Decimal operator/(const Decimal& a, const Decimal& b) { return Divide(a, b); }
    constexpr Decimal operator-() const { return {_low, _high, _flags ^ NegativeBit}; }
    Decimal& operator+=(const Decimal& b) { return *this = *this + b; }
    Decimal& operator-=(const Decimal& b) { return *this = *this - b; }
    Decimal& operator*=(const Decimal& b) { return *this = *this * b; }
    Decimal& operator/=(const Decimal& b) { return *this = *this / b; }

    // By value: 1.5 equals 1.50.
    using EqualByValue = void;
    friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) { return Compare(a, b); }
    friend bool operator==(const Decimal& a, const Decimal& b) { return Compare(a, b) == 0; }

    // Rounding to so many digits behind the point. Fewer stay fewer.
    Decimal Cut(int places = 0) const;
    Decimal Round(int places = 0) const;      // half to even: the rule wherever a text only says "rounded"
    Decimal RoundAway(int places = 0) const;  // half away from zero: for numbers that are shown

    // Cut toward zero; what lies outside becomes the nearest value that there is.
    template <std::integral T = int32_t>
    T To() const {
        constexpr auto low = int64_t(std::numeric_limits<T>::min());
        constexpr auto high = uint64_t(std::numeric_limits<T>::max());
        const int64_t whole = ToInt64();
        if (whole < low) return T(low);
        return whole > 0 && uint64_t(whole) > high ? T(high) : T(whole);
    }
    // Nothing when the whole part is no int32, as keys of tables must be.
    std::optional<int32_t> ToKey() const;
    double ToDouble() const;
    float ToFloat() const { return float(ToDouble()); }

    // With all its stored places: 1.50 stays "1.50".
    std::string Text() const;

    bool IsNegative() const { return _flags & NegativeBit && (_low | _high) != 0; }
    int Scale() const { return int(_flags >> ScaleShift & 255); }

    // As stored: low, middle and high third of the digits, then scale and sign.
    void Write(ByteWriter& to) const;
    static Decimal Read(ByteReader& from);

private:
    static constexpr uint32_t NegativeBit = 1u << 31, MaxScale = 28;
    static constexpr int ScaleShift = 16;
    friend struct WideNumber;

    constexpr Decimal(uint64_t low, uint32_t high, uint32_t flags) : _low(low), _high(high), _flags(flags) {}
    static Decimal FromReal(double value, int digits);
    static Decimal Add(const Decimal& a, const Decimal& b);
    static Decimal Multiply(const Decimal& a, const Decimal& b);
    static Decimal Divide(const Decimal& a, const Decimal& b);
    static std::strong_ordering Compare(const Decimal& a, const Decimal& b);
    int64_t ToInt64() const;
    unsigned __int128 Digits() const { return (unsigned __int128)_high << 64 | _low; }

    uint64_t _low = 0;
    uint32_t _high = 0;
    uint32_t _flags = 0;
};

template <>
struct TypeOfField<Decimal> {
    static const FieldType& Get();
};
