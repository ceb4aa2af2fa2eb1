#pragma once

#include <span>
#include <string>
#include <string_view>

#include "game/data/base/BaseTable.h"

// One text in every language. It may hold places to fill ("{0}") and the tags of the text renderer.
struct TextData {
    std::string Index;
    std::string kr, en, sc, tc, jp, es, fr, de;

    FIELDS(Index, kr, en, sc, tc, jp, es, fr, de)
};

class TextTable : public BaseTable<TextData> {
public:
    // In the language of this moment; a key without a text comes back as "[key]".
    static std::string Get(std::string_view key);
    // What the first screens say before any table has been downloaded, and whenever the loaded table lacks it.
    static std::span<const TextData> DefaultTextDatas();
};
