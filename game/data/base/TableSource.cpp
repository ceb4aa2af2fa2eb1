#include "game/data/base/TableSource.h"

#include <algorithm>

#include "engine/base/Text.h"

std::vector<std::string_view> CellsOf(std::string_view line, const std::vector<std::string_view>& above) {
    auto cells = SplitText(line, "\t");
    for (size_t i = 0; i < cells.size() && !above.empty(); i++)
        if (cells[i] == "^") cells[i] = i < above.size() ? above[i] : "";
    return cells;
}

TableSource::TableSource(std::string_view file, std::string_view text, const ClassFields& fields)
    : _file(file),
      _text(text) {
    if (_text.starts_with("\xEF\xBB\xBF")) _text.remove_prefix(3);
    if (!NextLine()) {
        Fault("there is no line that names the columns");
        return;
    }
    for (const auto name : CellsOf(_line)) {
        Column column{name, fields.FindColumn(name)};
        if (name.starts_with('#')) column.Place = {};
        if (!column.Place.Field && !name.empty() && !name.starts_with('#')) {
            std::string known;
            for (const FieldInfo& field : fields.Fields())
                known += (known.empty() ? "" : ", ") + (field.Column.empty() ? field.Name : field.Column);
            Fault("there is no column '" + std::string(name) + "'; there are: " + known);
        }
        if (column.Place.Field && std::ranges::count(_columns, name, &Column::Name))
            Fault("there are two columns '" + std::string(name) + "'");
        _columns.push_back(column);
    }
    if (!std::ranges::count(_columns, "Index", &Column::Name)) Fault("there is no column 'Index'");
}

std::string_view TableSource::TakeLine() {
    const size_t end = std::min(_text.find('\n'), _text.size());
    const auto line = _text.substr(0, end);
    _text.remove_prefix(std::min(end + 1, _text.size()));
    _number++;
    return line;
}

bool TableSource::NextLine() {
    while (!_text.empty()) {
        _line = TakeLine();
        if (!Trim(_line).empty() && !_line.starts_with('#')) return true;
    }
    return false;
}

void TableSource::Read(void* row) {
    FieldReader reader(_file + ":" + std::to_string(_number), FieldReader::Unknown::Fault);
    _cells = CellsOf(_line, _cells);
    if (_cells.size() > _columns.size()) reader.Fault("there are more cells than columns");
    for (size_t i = 0; i < std::min(_cells.size(), _columns.size()); i++) {
        const auto& [name, place] = _columns[i];
        if (!place.Field || _cells[i].empty()) continue;
        FieldReader::Step step(reader, name);
        void* field = place.Field->In(row);
        if (place.Item < 0)
            place.Field->Type->ReadCell(field, _cells[i], place.Field->Separators, reader);
        else
            place.Field->Type->ReadItemCell(field, size_t(place.Item), _cells[i], place.Field->Separators, reader);
    }
    _faults.insert(_faults.end(), reader.Faults().begin(), reader.Faults().end());
}

void TableSource::Fault(std::string_view what) {
    _faults.push_back(_file + ":" + std::to_string(_number) + ": " + std::string(what));
}
