/*
 * Formats numbers and fills places in texts, and cuts, replaces and reads small pieces of text.
 * FormatList walks a text once and hands the inside of a bracket pair to Fill, which picks a value
 * by its index and lets FormatValue::Text choose the form by the value's kind. Numbers go on to
 * FormatNumber, which GetCommaText uses too. No state is kept between calls.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <cctype>

namespace {

// Works from the right, so that places still to come keep their positions: "1234567" becomes
// "1234,567", then "1,234,567". A sign would count as a digit, so it has to be off already.
void GroupThousands(std::string& digits) {
    for (size_t place = digits.size(); place > 3; place -= 3) digits.insert(place - 3, 1, ',');
}

// "{0}", "{12:N0}": what stands between the brackets.
std::optional<std::string> Fill(std::string_view place, std::initializer_list<FormatValue> values) {
    // Without a colon the whole place is the index and the pattern stays empty.
    const size_t colon = std::min(place.find(':'), place.size());
    const auto index = ParseNumber<uint32_t>(place.substr(0, colon));
    if (!index || *index >= values.size()) return std::nullopt;
    return values.begin()[*index].Text(place.substr(std::min(colon + 1, place.size())));
}

}  // namespace

std::string FormatNumber(const Decimal& number, std::string_view pattern) {
    if (pattern.empty()) return number.Text();
    std::string_view before, after;
    size_t leastWhole = 1, leastPlaces = 0, mostPlaces = 0;
    const auto places = pattern.starts_with('N') ? ParseNumber<uint8_t>(pattern.substr(1)) : std::nullopt;
    if (places) {
        leastPlaces = mostPlaces = *places;
    } else {
        // The pattern proper runs from the first to the last of these characters; the rest is kept
        // around the number. "+0%" gives "+" before, "0" as digits and "%" after.
        const size_t start = pattern.find_first_of("0#."), end = pattern.find_last_of("0#.");
        if (start == pattern.npos) return std::string(pattern);
        before = pattern.substr(0, start);
        after = pattern.substr(end + 1);
        const auto digits = pattern.substr(start, end + 1 - start);
        const size_t point = std::min(digits.find('.'), digits.size());
        const auto whole = digits.substr(0, point), rest = digits.substr(std::min(point + 1, digits.size()));
        // Zeros demand digits, # only allows them. "0.0#" wants one whole digit, at least one
        // place and at most two. Without a zero behind the point, npos + 1 wraps to 0.
        leastWhole = size_t(std::ranges::count(whole, '0'));
        mostPlaces = rest.size();
        leastPlaces = rest.rfind('0') + 1;
    }

    // Rounding stops at 28 places, but the zeros added below still fill up to leastPlaces.
    const Decimal shown = number.RoundAway(int(std::min<size_t>(mostPlaces, 28)));
    // The sign is taken off so that padding and commas see digits alone. It comes back from the
    // rounded number, so -0.04 by "0.0" has none.
    std::string text = (shown.IsNegative() ? -shown : shown).Text();
    const size_t point = std::min(text.find('.'), text.size());
    std::string whole = text.substr(0, point), rest = text.substr(std::min(point + 1, text.size()));
    while (rest.size() > leastPlaces && rest.back() == '0') rest.pop_back();
    if (rest.size() < leastPlaces) rest.resize(leastPlaces, '0');
    // "#.#" shows 0.5 as ".5", as its whole part demands no digit.
    if (whole == "0" && leastWhole == 0) whole.clear();
    if (whole.size() < leastWhole) whole.insert(0, leastWhole - whole.size(), '0');
    if (places) GroupThousands(whole);

    text = shown.IsNegative() ? "-" : "";
    text.append(before).append(whole);
    if (!rest.empty()) text.append(".").append(rest);
    return text.append(after);
}

// A text ignores its pattern. It is only viewed, so it has to outlive the FormatValue.
std::string FormatValue::Text(std::string_view pattern) const {
    switch (_kind) {
    case Kind::Number: return FormatNumber(_number, pattern);
    case Kind::Date: return _date.Text(pattern.empty() ? "yyyy.MM.dd HH:mm" : pattern);
    case Kind::Text: break;
    }
    return std::string(_text);
}

std::string FormatList(std::string_view text, std::initializer_list<FormatValue> values) {
    std::string out;
    while (!text.empty()) {
        const size_t next = std::min(text.find_first_of("{}"), text.size());
        out += text.substr(0, next);
        text.remove_prefix(next);
        if (text.empty()) break;
        if (text.starts_with("{{") || text.starts_with("}}")) {
            out += text.front();
            text.remove_prefix(2);
            continue;
        }
        const size_t end = text.front() == '{' ? text.find('}') : text.npos;
        const auto filled = end == text.npos ? std::nullopt : Fill(text.substr(1, end - 1), values);
        // A broken place gives only its bracket, and reading goes on right behind it: "{x}" comes
        // out unchanged, and a sound place further on is still filled.
        out += filled.value_or(std::string(1, text.front()));
        text.remove_prefix(filled ? end + 1 : 1);
    }
    return out;
}

std::string GetCommaText(const Decimal& number) { return FormatNumber(number, "N0"); }

std::string TransformNumber(int64_t number) {
    std::string digits = std::to_string(number);
    const bool negative = number < 0;
    // The minus goes from the digits, not from the number, as INT64_MIN has no positive
    // counterpart.
    if (negative) digits.erase(0, 1);
    // 12345 has five digits: lead is 2 and thousands is 1, which gives "12", ".3" and "K".
    const size_t lead = (digits.size() - 1) % 3 + 1, thousands = (digits.size() - 1) / 3;
    std::string text = negative ? "-" : "";
    text += digits.substr(0, lead);
    if (thousands == 0) return text;
    if (digits[lead] != '0') text.append(".").append(1, digits[lead]);
    return text + "KMGTPEZ"[thousands - 1];
}

std::string_view Trim(std::string_view text) {
    while (!text.empty() && std::isspace(uint8_t(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(uint8_t(text.back()))) text.remove_suffix(1);
    return text;
}

// The pieces are views into the text and live no longer than it does. There is at least one: an
// empty text gives one empty piece.
std::vector<std::string_view> SplitText(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    for (size_t end; (end = text.find_first_of(separators)) != text.npos; text.remove_prefix(end + 1))
        pieces.push_back(Trim(text.substr(0, end)));
    pieces.push_back(Trim(text));
    return pieces;
}

std::string ReplaceText(std::string text, std::string_view what, std::string_view with) {
    // The search goes on behind what was put in, so a replacement that contains the sought text is
    // not replaced again. An empty search text changes nothing.
    for (size_t at = 0; !what.empty() && (at = text.find(what, at)) != text.npos; at += with.size())
        text.replace(at, what.size(), with);
    return text;
}

std::string RemoveRichColorTag(std::string text) { return ReplaceText(std::move(text), "<color", "</color"); }

Version Version::Of(std::string_view text) {
    const auto pieces = SplitText(text, ".");
    if (pieces.size() != 3) return {};
    const auto major = ParseNumber<int32_t>(pieces[0]), minor = ParseNumber<int32_t>(pieces[1]),
               patch = ParseNumber<int32_t>(pieces[2]);
    return major && minor && patch ? Version{*major, *minor, *patch} : Version{};
}
