#pragma once

#include <map>
#include <set>
#include <span>
#include <string_view>
#include <utility>

#include "tools/content/Source.h"

// Columns that name rows: of which table, and by which of its columns.
std::span<const std::pair<std::string_view, std::string_view>> RowLinks();

struct LinkTargets {
    std::set<std::string> Texts, Assets;
    std::set<std::string> Sprites;  // "Atlas/Name"
};

// Follows every name in the cells of the tables to its row, text, sprite or asset, and what the templates, by
// their files, name by a row's number.
void CheckLinks(const std::filesystem::path& tables, const std::map<std::string, std::string>& templates,
                const LinkTargets& targets, Faults& faults);
