#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/fields/Fields.h"

// The layers that a game has beside Default and UI, and who meets whom.
struct LayerTable {
    std::vector<std::string> Layers;
    // All layers meet, except that one named here meets only those that are listed with it. Rays reach them all.
    std::map<std::string, std::vector<std::string>> OnlyMeets;
    FIELDS(Layers, OnlyMeets)

    // From now on templates and masks know these names. Nothing when there are faults; each names its place.
    static std::optional<LayerTable> Read(const std::string& place, std::string_view text,
                                          std::vector<std::string>& faults);
};
