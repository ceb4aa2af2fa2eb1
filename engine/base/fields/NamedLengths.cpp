/*
 * Keeps one table of named lengths for the whole program, replaced as a whole by each call.
 */
#include "engine/base/fields/NamedLengths.h"

namespace {
std::map<std::string, float, std::less<>> namedLengths;
}

void NameLengths(std::map<std::string, float, std::less<>> names) { namedLengths = std::move(names); }

std::optional<float> FindLength(std::string_view name) {
    const bool negative = name.starts_with('-');
    // True counts as 1 here, so the sign is skipped before the search.
    const auto found = namedLengths.find(name.substr(negative));
    if (found == namedLengths.end()) return std::nullopt;
    return negative ? -found->second : found->second;
}
