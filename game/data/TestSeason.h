/*
 * Loads the tables of the season from their source sheets into a Services, links them and gathers
 * the faults found on the way. SeasonTest does this once for its suite, and its tests share the
 * loaded Game and the list of Faults, which is reported and emptied after each test.
 */
#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Services.h"
#include "engine/base/TestPaths.h"
#include "engine/platform/Files.h"
#include "game/data/TableExtension.h"
#include "game/data/base/BaseTable.h"
#include "game/data/base/Seasons.h"
#include "game/data/base/TableSheets.h"

inline std::string ReadText(const std::filesystem::path& file) { return ReadFile(file).value_or(""); }

inline std::filesystem::path SeasonFolder() { return SourceDir() / "content/tables"; }

// The source of a table, as people write it.
inline std::string SeasonSourceOf(const TableEntry& entry, std::vector<std::string>& faults) {
    return WithNextSeasons(ReadText(SeasonFolder() / (std::string(entry.Name) + ".tsv")), faults);
}

// The whole season, loaded and linked. Gives what is wrong with it.
inline std::vector<std::string> LoadSeason(Services& game) {
    std::vector<std::string> all;
    for (const TableEntry& entry : AllTables()) {
        entry.AddTo(game);
        const std::string source = SeasonSourceOf(entry, all);
        const auto faults = entry.In(game).LoadSource(std::string(entry.Name) + ".tsv", source);
        all.insert(all.end(), faults.begin(), faults.end());
    }
    // Only after the loop: linking ties rows of different tables together, so all of them must be
    // loaded by now.
    BuildTableDatas();
    return all;
}

// A test collects its Faults, so that one run names them all.
class SeasonTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Game = std::make_unique<Services>();
        // What the load finds wrong is reported by the TearDown of the first test that runs, and
        // by no later one, as that clears the list.
        Faults = LoadSeason(*Game);
    }
    static void TearDownTestSuite() { Game.reset(); }

    void TearDown() override {
        std::string all;
        for (const auto& fault : Faults) all += fault + "\n";
        EXPECT_TRUE(all.empty()) << all;
        Faults.clear();
    }

    static const TableSheets& Sheets() {
        // Read at the first call and then kept for the rest of the run.
        static const TableSheets read(SeasonFolder());
        return read;
    }

    static inline std::unique_ptr<Services> Game;
    static inline std::vector<std::string> Faults;
};
