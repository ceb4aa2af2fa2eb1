/*
 * Calculates with decimal numbers stored as 96 bits of digits, a scale and a sign. The operators
 * in the header do the easy cases themselves and call in here for the rest. Results that may
 * outgrow 128 bits are built in a 256-bit number, whose Fit then drops digits until 96 bits and 28
 * places suffice. The rest converts to and from text, doubles, bytes and JSON fields.
 */
#include "engine/base/math/Decimal.h"

#include <array>
#include <bit>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace {

using uint128 = unsigned __int128;

// The sizes below are the most that fit: 10^19 is the last power in 64 bits and 10^38 the last in
// 128.
template <class T, size_t N>
constexpr auto PowersOfTen() {
    std::array<T, N> powers{1};
    for (size_t i = 1; i < N; i++) powers[i] = powers[i - 1] * 10;
    return powers;
}
constexpr auto Ten64 = PowersOfTen<uint64_t, 20>();
constexpr auto Ten128 = PowersOfTen<uint128, 39>();
constexpr double TenReal[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,
                              1e10, 1e11, 1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19,
                              1e20, 1e21, 1e22, 1e23, 1e24, 1e25, 1e26, 1e27, 1e28};

int BitsOf(uint64_t value) { return 64 - std::countl_zero(value); }

}  // namespace

// What a calculation gives before it is cut to the digits that are kept.
struct WideNumber {
    // Lowest word first.
    uint64_t Words[4] = {};

    WideNumber() = default;
    WideNumber(uint128 value) : Words{uint64_t(value), uint64_t(value >> 64)} {}

    int Bits() const {
        for (int i = 3; i >= 0; i--)
            if (Words[i]) return i * 64 + BitsOf(Words[i]);
        return 0;
    }
    // A word times the factor plus a 64-bit carry still fits in 128 bits. What is carried out of
    // the top word is lost, so callers must stay below 2^256.
    void MultiplyAdd(uint64_t factor, uint64_t add) {
        uint128 carry = add;
        for (uint64_t& word : Words) {
            carry += uint128(word) * factor;
            word = uint64_t(carry);
            carry >>= 64;
        }
    }
    void ShiftDigits(int digits) {
        // For 28 digits it multiplies by 10^19 and then by 10^9.
        for (; digits > 0; digits -= 19) MultiplyAdd(Ten64[size_t(std::min(digits, 19))], 0);
    }
    // Long division from the top word down, leaving the quotient here and returning the remainder.
    // The rest is always less than the divisor, so each partial quotient fits in one word.
    uint64_t Divide(uint64_t divisor) {
        uint128 rest = 0;
        for (int i = 3; i >= 0; i--) {
            rest = rest << 64 | Words[i];
            Words[i] = uint64_t(rest / divisor);
            rest %= divisor;
        }
        return uint64_t(rest);
    }
    void Add(const WideNumber& o) {
        uint128 carry = 0;
        for (int i = 0; i < 4; i++) {
            carry += uint128(Words[i]) + o.Words[i];
            Words[i] = uint64_t(carry);
            carry >>= 64;
        }
    }
    // The other number must not be larger than this one. When a word goes below zero, the 128-bit
    // difference wraps around and its upper half is no longer zero: that is the borrow.
    void Subtract(const WideNumber& smaller) {
        uint64_t borrow = 0;
        for (int i = 0; i < 4; i++) {
            const uint128 rest = uint128(Words[i]) - smaller.Words[i] - borrow;
            Words[i] = uint64_t(rest);
            borrow = rest >> 64 ? 1 : 0;
        }
    }
    std::strong_ordering operator<=>(const WideNumber& o) const {
        for (int i = 3; i > 0; i--)
            if (Words[i] != o.Words[i]) return Words[i] <=> o.Words[i];
        return Words[0] <=> o.Words[0];
    }

    // Rounds half to even, and only once, at the last step: 25 without its last digit gives 2, 35
    // gives 4. Beyond 19 digits the lower ones go first, and "more" remembers whether they held
    // anything, because then an apparent half is really above it.
    void DropDigits(int digits) {
        bool more = false;
        while (digits > 0) {
            const int step = std::min(digits, 19);
            const uint64_t power = Ten64[size_t(step)], rest = Divide(power);
            digits -= step;
            if (digits > 0)
                more |= rest != 0;
            else if (rest > power / 2 || (rest == power / 2 && (more || Words[0] & 1)))
                MultiplyAdd(1, 1);
        }
    }

    Decimal Fit(int scale, bool negative) const {
        const uint32_t sign = negative ? Decimal::NegativeBit : 0;
        // Each bit too many takes 0.301 digits with it.
        int drop = std::max(scale - int(Decimal::MaxScale), std::max(Bits() - 97, 0) * 1233 >> 12);
        // Parse may bring a huge scale: "1e-200" would have to lose 172 digits, which leaves
        // nothing of it.
        if (drop > 70) return {};
        for (;; drop++) {
            // Each try starts from the full number, as rounding an already rounded one could go
            // wrong. The first guess may be too low, and rounding up may need one more bit, so the
            // size is checked afterwards.
            WideNumber kept = *this;
            kept.DropDigits(drop);
            if (kept.Bits() > 96) continue;
            if (scale >= drop)
                return {kept.Words[0], uint32_t(kept.Words[1]),
                        uint32_t(scale - drop) << Decimal::ScaleShift | sign};
            LogError("a decimal number became too large");
            return negative ? -Decimal::Largest() : Decimal::Largest();
        }
    }
};

// Multiplies by the low 64 and the high 32 bits separately, then adds the second product one word
// higher. The result has at most 192 bits.
Decimal Decimal::Multiply(const Decimal& a, const Decimal& b) {
    WideNumber product(a.Digits());
    WideNumber high = product;
    product.MultiplyAdd(b._low, 0);
    high.MultiplyAdd(b._high, 0);
    std::copy_backward(high.Words, high.Words + 3, high.Words + 4);
    high.Words[0] = 0;
    product.Add(high);
    return product.Fit(a.Scale() + b.Scale(), (a._flags ^ b._flags) & NegativeBit);
}

Decimal Decimal::Add(const Decimal& a, const Decimal& b) {
    // From here on a has at least as many places as b, so only b has to be scaled up. For 1.5 +
    // 2.25 they change places, 15 becomes 150, and 225 + 150 gives 375 with scale 2.
    if (a.Scale() < b.Scale()) return Add(b, a);
    const int shift = a.Scale() - b.Scale();
    const bool negative = a._flags & NegativeBit, same = !((a._flags ^ b._flags) & NegativeBit);
    if (shift <= 9) {  // 96 bits and 30 more
        const uint128 x = a.Digits(), y = b.Digits() * Ten64[size_t(shift)];
        // The digits are unsigned, so the smaller is taken from the larger and the sign follows
        // the larger: 2.5 + -4 is 40 - 25 = 15, negative, thus -1.5.
        const uint128 sum = same ? x + y : x >= y ? x - y : y - x;
        const bool sign = same || x >= y ? negative : !negative;
        if (sum >> 96 == 0)
            return {uint64_t(sum), uint32_t(sum >> 64),
                    uint32_t(a.Scale()) << ScaleShift | (sign ? NegativeBit : 0)};
        return WideNumber(sum).Fit(a.Scale(), sign);
    }
    WideNumber x(a.Digits()), y(b.Digits());
    y.ShiftDigits(shift);
    if (same) {
        x.Add(y);
        return x.Fit(a.Scale(), negative);
    }
    const bool larger = x >= y;
    if (!larger) std::swap(x, y);
    x.Subtract(y);
    return x.Fit(a.Scale(), larger ? negative : !negative);
}

Decimal Decimal::Divide(const Decimal& a, const Decimal& b) {
    const uint128 divisor = b.Digits();
    if (divisor == 0) {
        LogError("a decimal number was divided by zero");
        return {};
    }
    uint128 whole = a.Digits() / divisor, rest = a.Digits() % divisor;
    int scale = a.Scale() - b.Scale();
    const int leastScale = std::max(scale, 0);
    // Long division that brings down further digits. A negative scale must be worked off even if
    // nothing is left over: 1 / 0.5 starts as 1 / 5 with scale -1, and one more digit makes it 2.
    while (scale < 0 || (rest != 0 && scale < int(MaxScale))) {
        // Up to nine digits at once, as long as the result keeps them.
        int step = scale < 0 ? std::min(9, -scale) : std::min(9, int(MaxScale) - scale);
        while (step > 0 && (whole + 1) * Ten64[size_t(step)] >> 96) step--;
        // No further digit fits. If the scale is still negative, Fit turns the result into the
        // largest value.
        if (step == 0) break;
        rest *= Ten64[size_t(step)];
        whole = whole * Ten64[size_t(step)] + rest / divisor;
        rest %= divisor;
        scale += step;
    }
    const bool exact = rest == 0;
    if (rest > divisor - rest || (rest == divisor - rest && whole & 1)) whole++;
    // Takes back zeros that came from the step of nine: 1 / 8 gives 125000000 with scale 9 and
    // ends as 0.125. Places that the operands had stay, so 1.50 / 1 remains 1.50.
    if (exact)
        for (; scale > leastScale && whole % 10 == 0; scale--) whole /= 10;
    return WideNumber(whole).Fit(scale, (a._flags ^ b._flags) & NegativeBit);
}

std::strong_ordering Decimal::Compare(const Decimal& a, const Decimal& b) {
    // IsNegative is false for a zero with the sign bit set, so both zeros are equal.
    if (a.IsNegative() != b.IsNegative()) return b.IsNegative() <=> a.IsNegative();
    if (a.IsNegative()) return Compare(-b, -a);
    const int shift = a.Scale() - b.Scale();
    if (shift == 0) return a.Digits() <=> b.Digits();
    // The number with fewer places is scaled up: for 1.5 and 1.50, 15 becomes 150.
    WideNumber x(a.Digits()), y(b.Digits());
    (shift > 0 ? y : x).ShiftDigits(std::abs(shift));
    return x <=> y;
}

// Cuts toward zero, as the sign is not part of the digits: -1.29 cut to one place is -1.2. In all
// three roundings places must not be negative, because it becomes the new scale.
Decimal Decimal::Cut(int places) const {
    const int drop = Scale() - places;
    if (drop <= 0) return *this;
    const uint128 kept = Digits() / Ten128[size_t(drop)];
    return {uint64_t(kept), uint32_t(kept >> 64), uint32_t(places) << ScaleShift | (_flags & NegativeBit)};
}

Decimal Decimal::Round(int places) const {
    const int drop = Scale() - places;
    if (drop <= 0) return *this;
    WideNumber kept(Digits());
    kept.DropDigits(drop);
    return kept.Fit(places, _flags & NegativeBit);
}

Decimal Decimal::RoundAway(int places) const {
    const int drop = Scale() - places;
    if (drop <= 0) return *this;
    // Adding half a unit before dividing moves halves up: 2.5 gives (25 + 5) / 10 = 3, and -2.5
    // gives -3.
    return WideNumber((Digits() + Ten128[size_t(drop)] / 2) / Ten128[size_t(drop)])
        .Fit(places, _flags & NegativeBit);
}

int64_t Decimal::ToInt64() const {
    const uint128 whole = Digits() / Ten128[size_t(Scale())];
    constexpr auto most = std::numeric_limits<int64_t>::max();
    // 2^63 is already more than most, yet the smallest int64 is just the right answer for it.
    if (_flags & NegativeBit) return whole > uint128(most) ? -most - 1 : -int64_t(whole);
    return whole > uint128(most) ? most : int64_t(whole);
}

std::optional<int32_t> Decimal::ToKey() const {
    const int64_t whole = ToInt64();
    // Only the whole part counts, so 7.9 gives 7. A value capped by ToInt64 doesn't survive the
    // cast either and gives nothing.
    return whole == int32_t(whole) ? std::optional(int32_t(whole)) : std::nullopt;
}

double Decimal::ToDouble() const {
    const double value = (double(_high) * 0x1p64 + double(_low)) / TenReal[Scale()];
    return _flags & NegativeBit ? -value : value;
}

Decimal Decimal::FromReal(double value, int digits) {
    const double size = std::abs(value);
    // Written as a negation so that NaN gives zero too.
    if (!(size >= 1e-28)) return {};
    const uint32_t sign = value < 0 ? NegativeBit : 0;
    if (size >= 0x1p96) {
        LogError("a number is too large for a decimal one");
        return sign ? -Largest() : Largest();
    }
    int exponent = 0;
    std::frexp(size, &exponent);
    // The scale at which the number has just the digits that count.
    int scale = std::min(digits - (exponent * 1233 >> 12), int(MaxScale));
    // The first scale may be one too high, which the loop below corrects. For 0.1f with 7 digits
    // it is 8 and gives 10000000.1, a digit too many; scale 7 gives 1000000, and without its zeros
    // that is 0.1.
    const auto scaled = [&] { return scale >= 0 ? size * TenReal[scale] : size / TenReal[-scale]; };
    while (scaled() >= TenReal[digits]) scale--;
    uint128 kept = uint128(std::nearbyint(scaled()));
    if (scale < 0) return WideNumber(kept * Ten128[size_t(-scale)]).Fit(0, sign);
    for (; scale > 0 && kept % 10 == 0; scale--) kept /= 10;
    return {uint64_t(kept), uint32_t(kept >> 64), uint32_t(scale) << ScaleShift | sign};
}

// "12.50" becomes the digits 1250 with scale 2. At least one digit is needed, but either side of
// the point may be empty; a second point makes the text invalid.
std::optional<Decimal> Decimal::Parse(std::string_view text) {
    text = Trim(text);
    const bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);

    WideNumber digits;
    int scale = 0;
    bool any = false, point = false;
    for (; !text.empty(); text.remove_prefix(1)) {
        const char c = text.front();
        if (c == '.' && !point) {
            point = true;
        } else if (c >= '0' && c <= '9') {
            any = true;
            // Digits beyond all that could count only move the point.
            const bool counts = digits.Bits() < 180;
            if (counts) digits.MultiplyAdd(10, uint64_t(c - '0'));
            // A digit that counts behind the point adds a place. One that is ignored before the
            // point still makes the number ten times larger.
            scale += int(counts && point) - int(!counts && !point);
        } else {
            break;
        }
    }
    if (!any) return std::nullopt;
    if (!text.empty()) {
        if (text.front() != 'e' && text.front() != 'E') return std::nullopt;
        const auto exponent = ParseNumber<int32_t>(text.substr(1));
        if (!exponent) return std::nullopt;
        // The limits keep the scale from overflowing; beyond them the result is zero or too large
        // anyway.
        scale -= std::clamp(*exponent, -1000, 1000);
    }
    // Zero leaves early, or "0e5" would keep a negative scale and be taken for too large.
    if (digits.Bits() == 0) return Decimal();
    for (; scale < 0 && digits.Bits() < 200; scale++) digits.MultiplyAdd(10, 0);
    return digits.Fit(scale, negative);
}

std::string Decimal::Text() const {
    std::string text;
    uint128 left = Digits();
    // Works from the last digit to the first and turns the text around at the end. It runs on past
    // the scale, so that 5 with scale 2 gets its zeros and becomes "0.05".
    for (int place = 0; left > 0 || place <= Scale(); place++, left /= 10) {
        if (place > 0 && place == Scale()) text += '.';
        text += char('0' + int(left % 10));
    }
    if (IsNegative()) text += '-';
    return {text.rbegin(), text.rend()};
}

void Decimal::Write(ByteWriter& to) const {
    to.Write(_low);
    to.Write(_high);
    to.Write(_flags);
}

Decimal Decimal::Read(ByteReader& from) {
    const auto low = from.Read<uint64_t>();
    const auto high = from.Read<uint32_t>();
    const auto flags = from.Read<uint32_t>();
    // Other bits must be clear, and a scale above 28 would reach past the end of the power tables.
    if (flags & ~(NegativeBit | 255u << ScaleShift) || (flags >> ScaleShift & 255) > MaxScale)
        throw BadData("a decimal number is broken");
    return {low, high, flags};
}

namespace {

class DecimalField final : public PlainField<Decimal> {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        // Null leaves the field as it was.
        if (from.IsNull()) return;
        const bool plain = from.Type() == Json::Kind::Number || from.Type() == Json::Kind::Text;
        if (const auto value = plain ? Decimal::Parse(from.Text()) : std::nullopt)
            *static_cast<Decimal*>(field) = *value;
        else
            reader.Fault("'" + from.Write() + "' is no number");
    }
    // At least one digit stands behind the point.
    void Write(const void* field, Json& to) const override {
        const auto& value = *static_cast<const Decimal*>(field);
        to = Json(Json::Kind::Number, value.Text() + (value.Scale() == 0 ? ".0" : ""));
    }
    void Read(void* field, ByteReader& from) const override {
        *static_cast<Decimal*>(field) = Decimal::Read(from);
    }
    void Write(const void* field, ByteWriter& to) const override { static_cast<const Decimal*>(field)->Write(to); }
    void ReadCell(void* field, std::string_view cell, FieldReader& reader) const override {
        *static_cast<Decimal*>(field) = {};
        if (!Trim(cell).empty()) Read(field, Json(Json::Kind::Text, std::string(cell)), reader);
    }
};

}  // namespace

const FieldType& TypeOfField<Decimal>::Get() {
    static const DecimalField type;
    return type;
}
