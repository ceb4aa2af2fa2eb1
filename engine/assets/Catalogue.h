#pragma once

#include "engine/base/fields/Fields.h"

// What there is, as the content builder writes it. A bundle holds everything that a label stands for, one file
// after the other; its name changes with its content.
struct AssetCatalogue {
    struct Asset {
        std::string Address, Kind;
        int64_t Offset = 0, Size = 0;
        std::vector<std::string> Needs;  // addresses that are loaded before it
        FIELDS(Address, Kind, Offset, Size, Needs)
    };
    struct Bundle {
        std::string Label, File, Hash;
        int64_t Size = 0;
        std::vector<Asset> Assets;
        FIELDS(Label, File, Hash, Size, Assets)
    };
    std::vector<Bundle> Bundles;
    FIELDS(Bundles)

    // Remote places keep the hash of the catalogue beside it, to ask for changes with a few bytes.
    static constexpr const char* FileName = "catalog_1.json";
    static constexpr const char* HashName = "catalog_1.hash";
};
