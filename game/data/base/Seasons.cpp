/*
 * Writes out the rows that a repeating season stands for, as plain text, before the table is
 * parsed. WithNextSeasons copies the source line by line and hands each row with a period to
 * AddSeasons, which moves the dates on and collects the new rows to go after the old ones. A
 * source without the period column comes back unchanged.
 */
#include "game/data/base/Seasons.h"

#include <algorithm>

#include "engine/base/Dates.h"
#include "engine/base/Text.h"
#include "game/data/base/TableSource.h"

namespace {

constexpr int LastYear = 2035;
constexpr std::string_view Period = "EveryMonths";

// Months count from 0 here so that the division carries the year: 20261113 and 2 months give 10 +
// 2 = 12, which is January of 2027.
std::string MonthsLater(std::string_view day, int months) {
    const DateTime from = GetDateFromyyyyMMdd(day);
    const int month = from.Month() - 1 + months;
    return DateTime::Of(from.Year() + month / 12, month % 12 + 1, from.Day()).Text("yyyyMMdd");
}

struct Columns {
    std::vector<std::string> Names;

    std::string* Find(std::vector<std::string>& cells, std::string_view name) const {
        const auto at = size_t(std::ranges::find(Names, name) - Names.begin());
        return at < std::min(Names.size(), cells.size()) ? &cells[at] : nullptr;
    }
};

// False when there is no such season.
bool AddSeasons(const Columns& columns, std::vector<std::string> cells, std::string& to) {
    // The caller has found this cell already, so the pointer isn't null.
    const auto months = ParseNumber<int>(*columns.Find(cells, Period));
    std::string *start = columns.Find(cells, "StartTime"), *end = columns.Find(cells, "EndTime");
    const DateTime first = end ? GetDateFromyyyyMMdd(*end) : DateTime::Smallest();
    // A day up to the 28th exists in every month, so each later end is a real date too.
    const bool isInEveryMonth = first.IsReal() && first.Day() <= 28;
    if (!months || *months < 1 || !start || !isInEveryMonth) return false;
    // The end before the step is tested, so the last season may end after LastYear.
    while (GetDateFromyyyyMMdd(*end).Year() <= LastYear) {
        *start = *end;
        *end = MonthsLater(*end, *months);
        for (const char* number : {"Index", "Season"})
            if (std::string* cell = columns.Find(cells, number))
                *cell = std::to_string(ParseNumber<int>(*cell).value_or(0) + 1);
        for (const std::string& cell : cells) to += cell + "\t";
        to.back() = '\n';
    }
    return true;
}

}  // namespace

std::string WithNextSeasons(std::string_view source, std::vector<std::string>& faults) {
    std::string rows, seasons;
    Columns columns;
    std::vector<std::string> cells;
    for (const std::string_view line : SplitText(source, "\n")) {
        const bool isRow = HasCells(line);
        // Passing the cells above resolves ^ now, so the copied seasons carry the values
        // themselves.
        if (isRow) cells = CellsOf(line, cells);
        if (isRow && columns.Names.empty()) {
            columns.Names = cells;
            std::string* period = columns.Find(cells, Period);
            if (!period) return std::string(source);
            // The # turns the column into a note, which the table's reader skips.
            rows +=
                std::string(line.substr(0, line.find(Period))) + "#" + std::string(line.substr(line.find(Period)));
        } else {
            rows += line;
            const std::string* period = isRow ? columns.Find(cells, Period) : nullptr;
            if (period && !period->empty() && !AddSeasons(columns, cells, seasons))
                faults.push_back("row " + cells[0] +
                                 ": seasons follow in 1 or more months, and a row whose EndTime " +
                                 "is one of a month's first 28 days");
        }
        rows += '\n';
    }
    return rows + seasons;
}
