#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/fields/Fields.h"

// Whether a line holds cells; the others are empty or notes.
bool HasCells(std::string_view line);
// The cells of a line. One with ^ repeats what stands above it; one with quotation marks may be written as
// spreadsheets do it.
std::vector<std::string> CellsOf(std::string_view line, const std::vector<std::string>& above = {});

// A table written as text, the form in which people edit it: a line a row, tabs between the cells, the first line
// names the columns. Empty cells keep the row's default; lines and columns that begin with # are notes.
class TableSource {
public:
    TableSource(std::string_view file, std::string_view text, const ClassFields& fields);

    bool NextLine();
    void Read(void* row);
    // About the present line.
    void Fault(std::string_view what);
    // About that of a row that was read before; the first is 0.
    void FaultInRow(size_t row, std::string_view what);
    const std::vector<std::string>& Faults() const { return _faults; }

private:
    void FaultInLine(int number, std::string_view what);
    std::string_view TakeLine();
    std::string_view GroupIn(const std::vector<std::string>& cells) const;

    std::string _file;
    std::string_view _text, _line;
    int _number = 0;
    std::vector<int> _numbers;  // of the lines of all rows so far
    struct Column {
        std::string Name;
        ClassFields::ColumnPlace Place;
    };
    std::vector<Column> _columns;
    std::vector<std::string> _cells;
    std::vector<std::string> _faults;
};
