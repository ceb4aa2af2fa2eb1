#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/assets/Catalogue.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"

struct TestAsset {
    std::string Address, Kind, Bytes;
};

// A folder as the content builder leaves it, with these assets under one label.
inline void WriteTestPackage(const std::filesystem::path& folder, const std::vector<TestAsset>& assets,
                             const std::string& label = "Package") {
    AssetCatalogue catalogue;
    auto& bundle = catalogue.Bundles.emplace_back();
    std::string bytes;
    for (const TestAsset& it : assets) {
        bundle.Assets.push_back({it.Address, it.Kind, int64_t(bytes.size()), int64_t(it.Bytes.size())});
        bytes += it.Bytes;
    }
    bundle.Label = label;
    bundle.File = label + ".bundle";
    bundle.Hash = Sha256::Of(bytes);
    bundle.Size = int64_t(bytes.size());
    ReplaceFile(folder / bundle.File, bytes);
    const std::string text = ToJson(catalogue).Write();
    ReplaceFile(folder / AssetCatalogue::FileName, text);
    ReplaceFile(folder / AssetCatalogue::HashName, Sha256::Of(text));
}
