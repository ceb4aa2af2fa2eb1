#pragma once

#include "tools/content/Source.h"
#include "tools/content/figures/Figure.h"

// All figures of content/cast, each with what it takes from those that it builds on.
struct Cast {
    struct Member : Figure {
        std::filesystem::path File;
        std::vector<std::filesystem::path> Files;  // all that it is made of
    };
    std::map<std::string, Member> Members;  // without those that have faults, and mere skeletons

    static Cast Read(const std::filesystem::path& content, Faults& faults);
};
