#pragma once

#include <charconv>
#include <cmath>
#include <concepts>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Dates.h"
#include "engine/base/math/Decimal.h"

// Texts with places to fill: Format("{0} of {1:N0}", 3, 1200) is "3 of 1,200". Numbers know the patterns N0, N1
// ... (commas between the thousands) and those of 0 # and a point, with what stands around them kept: "0.##",
// "00", "+#0". Dates know those of DateTime::Text. Nothing depends on the device's language, and nothing fails:
// what is missing or broken stays as it was written.
class FormatValue {
public:
    FormatValue(std::string_view text) : _kind(Kind::Text), _text(text) {}
    FormatValue(const std::string& text) : FormatValue(std::string_view(text)) {}
    FormatValue(const char* text) : FormatValue(std::string_view(text)) {}
    FormatValue(const Decimal& number) : _kind(Kind::Number), _number(number) {}
    FormatValue(std::integral auto number) : FormatValue(Decimal(number)) {}
    FormatValue(std::floating_point auto number) : FormatValue(Decimal(number)) {}
    FormatValue(DateTime date) : _kind(Kind::Date), _date(date) {}

    std::string Text(std::string_view pattern) const;

private:
    enum class Kind { Text, Number, Date } _kind;
    std::string_view _text;
    Decimal _number;
    DateTime _date;
};

std::string FormatList(std::string_view text, std::initializer_list<FormatValue> values);
template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
    return FormatList(text, {FormatValue(values)...});
}
// One number by one pattern.
std::string FormatNumber(const Decimal& number, std::string_view pattern);

// 1,234,567, without what stands behind the point.
std::string GetCommaText(const Decimal& number);
// 999, 1K, 1.2K, 12.3K, 999.9K, 1M: digits are cut, never rounded up.
std::string TransformNumber(int64_t number);

std::string_view Trim(std::string_view text);
// Cut at any of the characters, empty pieces kept, blanks around each taken away.
std::vector<std::string_view> SplitText(std::string_view text, std::string_view separators);
std::string ReplaceText(std::string text, std::string_view what, std::string_view with);
// Ends every colour where it began: texts on cards are shown in the card's own colour.
std::string RemoveRichColorTag(std::string text);

// The whole text has to be the number; blanks around it don't matter. "inf" and "nan" are words.
template <class T>
    requires std::is_arithmetic_v<T>
std::optional<T> ParseNumber(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value{};
    const auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
    const bool isNumber = fault == std::errc() && end == text.data() + text.size() && std::isfinite(value);
    return isNumber ? std::optional(value) : std::nullopt;
}

// "1.2.3"; anything else is 0.0.0.
struct Version {
    int32_t Major = 0, Minor = 0, Patch = 0;
    auto operator<=>(const Version&) const = default;

    static Version Of(std::string_view text);
};
