#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Text.h"
#include "engine/platform/Files.h"
#include "game/data/base/TableSource.h"

// Whether this is the column that is sought. There a # stands for the number of a numbered one.
inline bool IsColumn(std::string_view column, std::string_view sought) {
    std::string numbered;
    for (const char sign : column)
        if (!std::isdigit(uint8_t(sign)))
            numbered += sign;
        else if (!numbered.ends_with('#'))
            numbered += '#';
    return column == sought || numbered == sought;
}

// The cells of a table as text, for whoever checks them.
struct TableSheet {
    struct Row {
        std::string Place;  // "content/tables/Actor.tsv:3"
        std::vector<std::string> Cells;
    };
    std::vector<std::string> Columns;
    std::vector<Row> Rows;

    explicit TableSheet(const std::filesystem::path& file) {
        const std::string text = ReadFile(file).value_or("");
        std::vector<std::string> cells;
        int number = 0;
        for (const std::string_view line : SplitText(text, "\n")) {
            number++;
            if (!HasCells(line)) continue;
            cells = CellsOf(line, cells);
            if (Columns.empty())
                Columns = cells;
            else
                Rows.push_back({file.string() + ":" + std::to_string(number), cells});
        }
    }

    // Empty when the row or the table has no such cell.
    std::string_view Cell(const Row& row, std::string_view column) const {
        const auto at = size_t(std::ranges::find(Columns, column) - Columns.begin());
        return at < std::min(Columns.size(), row.Cells.size()) ? std::string_view(row.Cells[at]) : "";
    }

    // Every entry of a column's cells, with its place.
    void EachEntry(std::string_view column, const auto& look) const {
        for (size_t i = 0; i < Columns.size(); i++)
            if (IsColumn(Columns[i], column))
                for (const auto& [place, cells] : Rows)
                    if (i < cells.size())
                        for (const auto entry : SplitText(cells[i], ","))
                            if (!entry.empty() && entry != "0") look(place, std::string(entry));
    }
};

// The tables of a folder, by name.
struct TableSheets : std::map<std::string, TableSheet, std::less<>> {
    explicit TableSheets(const std::filesystem::path& folder) {
        for (const auto& file : std::filesystem::directory_iterator(folder))
            if (file.path().extension() == ".tsv") emplace(file.path().stem(), file.path());
    }
    // Of a column as "Actor.Portrait".
    void EachEntry(std::string_view column, const auto& look) const {
        const size_t point = column.find('.');
        at(std::string(column.substr(0, point))).EachEntry(column.substr(point + 1), look);
    }
};
