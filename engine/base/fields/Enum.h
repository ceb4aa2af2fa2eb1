#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// An enumeration that knows its names, as tables, templates, settings and replies use them:
//
//     ENUM(eItemType, int32_t, None = 0, Actor = 4, Card, Equip = 9)
//     EnumName(eItemType::Card)              "Card"; a value without a name gives its number
//     EnumFromName<eItemType>("Card")        exact case; empty when there is no such name
//
// Inside a class it is ENUM_IN_CLASS. A long one that everybody knows and few name a value of is split, so that a
// new value compiles only those few:
//
//     enum class eSkillEffectType : int32_t;                                  in the header for all, with
//     EnumSource SourceOf(eSkillEffectType);
//     ENUM_LIST(eSkillEffectType, int32_t, None = 0, NormalDamage)            in a header of its own
//     EnumSource SourceOf(eSkillEffectType type) { return ListOf(type); }     in a source that includes both
#define ENUM(Name, Type, ...)               \
    enum class Name : Type { __VA_ARGS__ }; \
    constexpr EnumSource SourceOf(Name) { return {#Name, #__VA_ARGS__}; }

#define ENUM_IN_CLASS(Name, Type, ...)      \
    enum class Name : Type { __VA_ARGS__ }; \
    friend constexpr EnumSource SourceOf(Name) { return {#Name, #__VA_ARGS__}; }

#define ENUM_LIST(Name, Type, ...)          \
    enum class Name : Type { __VA_ARGS__ }; \
    constexpr EnumSource ListOf(Name) { return {#Name, #__VA_ARGS__}; }

struct EnumSource {
    const char* Name;
    const char* Values;
};

template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T v) { SourceOf(v); };

// How many values it has: for an array with a place for each, where they count from 0 on.
template <NamedEnum T>
constexpr size_t EnumCount = 1 + size_t(std::ranges::count(std::string_view(SourceOf(T{}).Values), ','));

// The names and values of one enumeration, in the order in which they are written.
class EnumInfo {
public:
    struct Entry {
        std::string Name;
        int64_t Value;
    };

    explicit EnumInfo(EnumSource source);
    const char* Name() const { return _name; }
    const std::vector<Entry>& Entries() const { return _entries; }
    const Entry* Find(int64_t value) const;
    const Entry* Find(std::string_view name) const;

private:
    const char* _name;
    std::vector<Entry> _entries;
    std::vector<uint16_t> _byValue, _byName;
};

template <NamedEnum T>
const EnumInfo& EnumOf() {
    static const EnumInfo info(SourceOf(T{}));
    return info;
}

template <NamedEnum T>
std::string EnumName(T value) {
    const auto* entry = EnumOf<T>().Find(int64_t(value));
    return entry ? entry->Name : std::to_string(int64_t(value));
}

template <NamedEnum T>
std::optional<T> EnumFromName(std::string_view name) {
    const auto* entry = EnumOf<T>().Find(name);
    return entry ? std::optional(T(entry->Value)) : std::nullopt;
}
