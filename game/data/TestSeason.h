#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

#include "engine/base/Services.h"
#include "engine/base/TestPaths.h"
#include "engine/base/Text.h"
#include "game/data/BaseTable.h"
#include "game/data/TableExtension.h"

inline std::string ReadText(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
}

// The cells of a table as they are written.
struct Sheet {
    std::vector<std::string> Columns;
    std::vector<std::pair<std::string, std::vector<std::string>>> Rows;  // "Actor.tsv:3" and its cells

    explicit Sheet(const std::filesystem::path& file) {
        std::ifstream stream(file);
        std::string line;
        for (int number = 1; std::getline(stream, line); number++) {
            if (line.empty() || line.starts_with('#')) continue;
            std::vector<std::string> cells;
            for (const auto cell : SplitText(line, "\t")) cells.emplace_back(cell);
            if (Columns.empty())
                Columns = cells;
            else
                Rows.emplace_back(file.filename().string() + ":" + std::to_string(number), cells);
        }
    }
};

// The season as people write it, loaded and linked. A test collects its Faults, so that one run names them all.
class SeasonTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        Game = std::make_unique<Services>();
        for (const TableEntry& entry : AllTables()) {
            entry.AddTo(*Game);
            const std::filesystem::path file = Folder / (std::string(entry.Name) + ".tsv");
            const auto faults = entry.In(*Game).LoadSource(file.filename().string(), ReadText(file));
            Faults.insert(Faults.end(), faults.begin(), faults.end());
            Sheets.emplace(entry.Name, Sheet(file));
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

    // Every entry of the cells of a column, with its place.
    template <class Look>
    static void EachEntry(std::string_view column, const Look& look) {
        const auto point = column.find('.');
        const Sheet& sheet = Sheets.at(std::string(column.substr(0, point)));
        const std::regex name(ReplaceText(std::string(column.substr(point + 1)), "#", "[0-9]+"));
        for (size_t i = 0; i < sheet.Columns.size(); i++)
            if (std::regex_match(sheet.Columns[i], name))
                for (const auto& [place, cells] : sheet.Rows)
                    if (i < cells.size())
                        for (const auto entry : SplitText(cells[i], ","))
                            if (!entry.empty() && entry != "0")
                                look(place + ": " + sheet.Columns[i], std::string(entry));
    }

    static inline const std::filesystem::path Folder = SourceDir() / "content/tables";
    static inline std::unique_ptr<Services> Game;
    static inline std::map<std::string, Sheet, std::less<>> Sheets;
    static inline std::vector<std::string> Faults;
};
