#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Services.h"
#include "engine/base/TestPaths.h"
#include "game/data/TableExtension.h"
#include "game/data/base/BaseTable.h"
#include "game/data/base/Seasons.h"
#include "game/data/base/TableSheets.h"

inline std::string ReadText(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// The season as people write it, loaded and linked. A test collects its Faults, so that one run names them all.
class SeasonTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Game = std::make_unique<Services>();
        for (const TableEntry& entry : AllTables()) {
            entry.AddTo(*Game);
            const std::filesystem::path file = Folder / (std::string(entry.Name) + ".tsv");
            const std::string source = WithNextSeasons(ReadText(file), Faults);
            const auto faults = entry.In(*Game).LoadSource(file.filename().string(), source);
            Faults.insert(Faults.end(), faults.begin(), faults.end());
        }
        BuildTableDatas();
    }
    static void TearDownTestSuite() { Game.reset(); }

    void TearDown() override {
        std::string all;
        for (const auto& fault : Faults) all += fault + "\n";
        EXPECT_TRUE(all.empty()) << all;
        Faults.clear();
    }

    static const TableSheets& Sheets() {
        static const TableSheets read(Folder);
        return read;
    }

    static inline const std::filesystem::path Folder = SourceDir() / "content/tables";
    static inline std::unique_ptr<Services> Game;
    static inline std::vector<std::string> Faults;
};
