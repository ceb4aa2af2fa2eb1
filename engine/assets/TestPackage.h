/*
 * Builds a one-bundle catalogue, its hash file and the bundle from assets given in memory, and can
 * write them into a folder for tests to read.
 */
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/assets/Catalogue.h"
#include "engine/platform/Codec.h"
#include "engine/platform/Files.h"

struct TestAsset {
    std::string Address, Kind, Bytes;
    std::vector<std::string> Needs = {};
};

// The files that the content builder would make of these assets, by name: a catalogue with one bundle.
inline std::map<std::string, std::string> TestBundle(const std::string& label,
                                                     const std::vector<TestAsset>& assets) {
    AssetCatalogue catalogue;
    auto& bundle = catalogue.Bundles.emplace_back();
    std::string bytes;
    for (const TestAsset& it : assets) {
        // The offset is taken before the bytes are appended: "abc" and "de" get offsets 0 and 3,
        // and the bundle has 5 bytes.
        bundle.Assets.push_back({it.Address, it.Kind, int64_t(bytes.size()), int64_t(it.Bytes.size()), it.Needs});
        bytes += it.Bytes;
    }
    bundle.Label = label;
    bundle.Hash = Sha256::Of(bytes);
    bundle.Size = int64_t(bytes.size());
    bundle.File = label + "_" + bundle.Hash.substr(0, 8) + ".bundle";
    const std::string text = ToJson(catalogue).Write();
    // The hash is taken of the very text that is returned, as UpdateAsync compares it with what it
    // receives.
    return {{bundle.File, bytes}, {AssetCatalogue::FileName, text}, {AssetCatalogue::HashName, Sha256::Of(text)}};
}

inline void WriteTestPackage(const std::filesystem::path& folder, const std::vector<TestAsset>& assets,
                             const std::string& label = "Package") {
    for (const auto& [name, bytes] : TestBundle(label, assets)) ReplaceFile(folder / name, bytes);
}
