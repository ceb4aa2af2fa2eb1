/*
 * Turns the text of a table into rows, and gathers faults with file and line instead of stopping
 * at the first. The constructor takes the line of column names and ties each to a field; then
 * NextLine moves to a line with cells and Read fills a row from it. Read keeps the cells of the
 * row it has read, since a ^ in the next one refers to them.
 */
#include "game/data/base/TableSource.h"

#include <algorithm>
#include <utility>

#include "engine/base/Listed.h"
#include "engine/base/Text.h"

namespace {

constexpr std::string_view Repeat = "^";

// Spreadsheets put a cell with quotation marks between two more, and double those inside. Some do so with a comma,
// too. A text that only begins and ends with them stays as it is.
std::string Unquoted(std::string_view cell) {
    if (cell.size() < 2 || !cell.starts_with('"') || !cell.ends_with('"')) return std::string(cell);
    const std::string_view inside = cell.substr(1, cell.size() - 2);
    std::string text;
    for (size_t i = 0; i < inside.size(); i++) {
        text += inside[i];
        if (inside[i] != '"') continue;
        // A lone quotation mark inside shows that no spreadsheet wrote this, so the cell stays
        // whole. With pairs throughout, "say ""hi""" becomes say "hi".
        if (!inside.substr(i + 1).starts_with('"')) return std::string(cell);
        i++;
    }
    return text.contains('"') || text.contains(',') ? text : std::string(cell);
}

}  // namespace

bool HasCells(std::string_view line) {
    line = Trim(line);
    // A note that a spreadsheet has put in quotation marks starts with "# and is still a note.
    return !line.empty() && !line.starts_with('#') && !line.starts_with("\"#");
}

std::vector<std::string> CellsOf(std::string_view line, const std::vector<std::string>& above) {
    std::vector<std::string> cells;
    for (const std::string_view cell : SplitText(line, "\t"))
        if (cell == Repeat && !above.empty())
            cells.push_back(cells.size() < above.size() ? above[cells.size()] : "");
        else
            cells.push_back(Unquoted(cell));
    return cells;
}

// The text is only viewed, not copied, so it has to outlive this object.
TableSource::TableSource(std::string_view file, std::string_view text, const ClassFields& fields)
    : _file(file),
      _text(text) {
    // The byte order mark would otherwise become part of the first column's name.
    if (_text.starts_with("\xEF\xBB\xBF")) _text.remove_prefix(3);
    if (!NextLine()) {
        Fault("there is no line that names the columns");
        return;
    }
    for (const std::string& name : CellsOf(_line)) {
        Column column{name, fields.FindColumn(name)};
        if (!column.Place.Field && !name.empty() && !name.starts_with('#')) {
            const auto columnOf = [](const FieldInfo& it) { return it.Column.empty() ? it.Name : it.Column; };
            Fault("there is no column '" + name + "'; there are: " + Listed(fields.Fields(), columnOf));
        }
        // Only earlier columns are in the list yet, so a name is reported from its second use on.
        // Notes have no field and may share a name.
        if (column.Place.Field && std::ranges::count(_columns, name, &Column::Name))
            Fault("there are two columns '" + name + "'");
        // Unknown columns and notes are kept too, or the cells after them would go to the wrong
        // fields.
        _columns.push_back(column);
    }
    if (!std::ranges::count(_columns, "Index", &Column::Name)) Fault("there is no column 'Index'");
}

std::string_view TableSource::TakeLine() {
    const size_t end = std::min(_text.find('\n'), _text.size());
    const auto line = _text.substr(0, end);
    // The last line may lack a line break; the limit keeps the step within the text.
    _text.remove_prefix(std::min(end + 1, _text.size()));
    _number++;
    return line;
}

bool TableSource::NextLine() {
    while (!_text.empty()) {
        _line = TakeLine();
        if (HasCells(_line)) return true;
    }
    return false;
}

void TableSource::Read(void* row) {
    _numbers.push_back(_number);
    FieldReader reader(_file + ":" + std::to_string(_number), FieldReader::Unknown::Fault);
    const auto written = SplitText(_line, "\t");
    // CellsOf still sees the old cells, as it runs before the exchange puts the new ones in their
    // place.
    const auto above = std::exchange(_cells, CellsOf(_line, _cells));
    // Without a Group column both sides are empty, and ^ may repeat any row.
    if (!above.empty() && GroupIn(above) != GroupIn(_cells) && std::ranges::count(written, Repeat))
        reader.Fault("^ repeats a row of another Group");
    if (_cells.size() > _columns.size()) reader.Fault("there are more cells than columns");
    for (size_t i = 0; i < std::min(_cells.size(), _columns.size()); i++) {
        const auto& [name, place] = _columns[i];
        if (!place.Field || _cells[i].empty()) continue;
        FieldReader::Step step(reader, name);
        // CellsOf leaves a ^ only where no row was above, and later rows may repeat that one.
        if (_cells[i] == Repeat) {
            reader.Fault("^ has no row above it");
            continue;
        }
        // The cell is as it was written, so Unquoted did not take its marks for a spreadsheet's.
        // The advice for "a" is """a""".
        if (written[i].starts_with('"') && written[i] == _cells[i])
            reader.Fault("a spreadsheet would lose its first quotation marks, so write it as that does: \"" +
                         ReplaceText(_cells[i], "\"", "\"\"") + "\"");
        void* field = place.Field->In(row);
        // A column stands for a whole field, or from 0 on for one item of it.
        if (place.Item < 0)
            place.Field->Type->ReadCell(field, _cells[i], reader);
        else
            place.Field->Type->ReadItemCell(field, size_t(place.Item), _cells[i], reader);
    }
    _faults.insert(_faults.end(), reader.Faults().begin(), reader.Faults().end());
}

std::string_view TableSource::GroupIn(const std::vector<std::string>& cells) const {
    const auto column = size_t(std::ranges::find(_columns, "Group", &Column::Name) - _columns.begin());
    return column < std::min(_columns.size(), cells.size()) ? std::string_view(cells[column]) : "";
}

void TableSource::Fault(std::string_view what) { FaultInLine(_number, what); }
// Rows count by calls of Read; one that was never read makes at() throw.
void TableSource::FaultInRow(size_t row, std::string_view what) { FaultInLine(_numbers.at(row), what); }
void TableSource::FaultInLine(int number, std::string_view what) {
    _faults.push_back(_file + ":" + std::to_string(number) + ": " + std::string(what));
}
