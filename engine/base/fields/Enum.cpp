/*
 * Turns the written list of an enumeration into names and values that can be looked up both ways.
 * EnumInfo drives a ValueReader over the source text, one entry at a time, then sorts two lists of
 * positions, by value and by name, for binary search. The entries themselves keep their written
 * order.
 */
#include "engine/base/fields/Enum.h"

#include <algorithm>
#include <numeric>

namespace {

// The written values: numbers, names that stand before, shifts and unions.
class ValueReader {
public:
    // Known is a reference to the list that EnumInfo is still filling, so a value can use the
    // names before it, as in "Both = A | B".
    ValueReader(std::string_view text, const std::vector<EnumInfo::Entry>& known) : _text(text), _known(known) {}

    bool AtEnd() {
        Skip();
        return _at == _text.size();
    }
    bool Take(std::string_view sign) {
        Skip();
        if (!_text.substr(_at).starts_with(sign)) return false;
        _at += sign.size();
        return true;
    }
    std::string_view Word() {
        Skip();
        const size_t start = _at;
        while (_at < _text.size() && (std::isalnum(uint8_t(_text[_at])) || _text[_at] == '_')) _at++;
        return _text.substr(start, _at - start);
    }
    int64_t Union() {
        int64_t value = Shift();
        while (Take("|")) value |= Shift();
        return value;
    }

private:
    void Skip() {
        while (_at < _text.size() && std::isspace(uint8_t(_text[_at]))) _at++;
    }
    // Shifts bind tighter than unions, as in C++: "1 << 2 | 1" is 5.
    int64_t Shift() {
        int64_t value = Single();
        while (Take("<<")) value <<= Single();
        return value;
    }
    int64_t Single() {
        if (Take("-")) return -Single();
        if (Take("(")) {
            const int64_t value = Union();
            Take(")");
            return value;
        }
        const std::string word(Word());
        // Base 0 also takes hexadecimal and octal digits. Reading without a sign lets a value with
        // the top bit set pass; it becomes negative.
        if (!word.empty() && std::isdigit(uint8_t(word[0]))) return int64_t(std::stoull(word, nullptr, 0));
        for (const auto& entry : _known)
            if (entry.Name == word) return entry.Value;
        return 0;
    }

    std::string_view _text;
    size_t _at = 0;
    const std::vector<EnumInfo::Entry>& _known;
};

}  // namespace

EnumInfo::EnumInfo(EnumSource source) : _name(source.Name) {
    ValueReader reader(source.Values, _entries);
    // Counting goes on from the last written value: after "Actor = 4" comes Card with 5. A comma
    // at the end adds no entry.
    for (int64_t next = 0; !reader.AtEnd(); next++) {
        std::string name(reader.Word());
        if (reader.Take("=")) next = reader.Union();
        _entries.push_back({std::move(name), next});
        if (!reader.Take(",")) break;
    }
    _byValue.resize(_entries.size());
    // Positions have 16 bits, which limits an enumeration to 65536 names.
    std::iota(_byValue.begin(), _byValue.end(), uint16_t(0));
    _byName = _byValue;
    // Of equal values the first written names them all.
    std::ranges::sort(_byValue, {}, [this](uint16_t i) { return std::pair(_entries[i].Value, i); });
    std::ranges::sort(_byName, {}, [this](uint16_t i) -> std::string_view { return _entries[i].Name; });
}

// Finds the first of equal values, which by the sorting is the one written first.
const EnumInfo::Entry* EnumInfo::Find(int64_t value) const {
    const auto it =
        std::ranges::lower_bound(_byValue, value, {}, [this](uint16_t i) { return _entries[i].Value; });
    return it != _byValue.end() && _entries[*it].Value == value ? &_entries[*it] : nullptr;
}

const EnumInfo::Entry* EnumInfo::Find(std::string_view name) const {
    const auto it = std::ranges::lower_bound(_byName, name, {},
                                             [this](uint16_t i) -> std::string_view { return _entries[i].Name; });
    return it != _byName.end() && _entries[*it].Name == name ? &_entries[*it] : nullptr;
}
