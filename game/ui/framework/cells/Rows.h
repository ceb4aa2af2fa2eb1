#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Reactive.h"

// What has happened to the rows of a list. New ones are shown from the beginning and appear one after the other;
// after a refresh everything stays where it is.
enum class eRows { New, Refreshed };

// The rows of a list, as an opening of a screen holds them. The model fills them and hears the taps, the view ties
// them to cells:
//
//     Rows<TitleRow> Titles;                                             in the Showing
//     it.Titles = TitlesOf(hero);                                        in WhenOpenView
//     it.Titles.WhenTapped = [&it](TitleRow& row) { it.Titles.Select(row); };
//     ShowRows(it.Titles, *Container, it.Life);                          in the view
template <class Row>
class Rows {
public:
    Rows& operator=(std::vector<Row> rows) {
        Set(std::move(rows), std::nullopt);
        return *this;
    }
    // New ones, shown with one of them in the middle.
    void Set(std::vector<Row> rows, std::optional<size_t> focus) {
        _rows = std::move(rows);
        _focus = focus;
        _changes.Execute(eRows::New);
    }
    std::optional<size_t> Focus() const { return _focus; }
    void Set(std::vector<Row> rows, eRows how) {
        if (how == eRows::New)
            Set(std::move(rows), std::nullopt);
        else
            Replace(std::move(rows));
    }
    // Others that are told as the same: the list stays where it is.
    void Replace(std::vector<Row> rows) {
        _rows = std::move(rows);
        Refresh();
    }
    void Refresh() { _changes.Execute(eRows::Refreshed); }

    // At once, and with each change.
    void Subscribe(std::function<void(eRows)> call, Scope& scope) {
        call(eRows::New);
        _changes.Subscribe(std::move(call), scope);
    }

    std::function<void(Row&)> WhenTapped;
    void Tap(Row& row) {
        if (WhenTapped) WhenTapped(row);
    }
    // For the further buttons of a cell, by the names that its template gives them.
    std::function<void(Row&, std::string_view button)> WhenPressed;

    // --- For rows that have `IsSelect` ---

    // Marks one row and no other. False when it had the mark already.
    bool Select(const Row& row) {
        const bool isNew = !row.IsSelect;
        Mark(&row);
        return isNew;
    }
    void SelectNone() { Mark(nullptr); }
    // One of several: gives the mark or takes it away. False when as many as the limit have it already.
    bool Pick(Row& row, int limit) {
        if (!row.IsSelect && std::ranges::count(_rows, true, &Row::IsSelect) >= limit) return false;
        row.IsSelect = !row.IsSelect;
        Refresh();
        return true;
    }
    Row* Selected() {
        const auto it = std::ranges::find_if(_rows, &Row::IsSelect);
        return it == _rows.end() ? nullptr : &*it;
    }

    auto begin() { return _rows.begin(); }
    auto end() { return _rows.end(); }
    Row& operator[](size_t index) { return _rows[index]; }
    size_t IndexOf(const Row& row) const { return size_t(&row - _rows.data()); }
    size_t size() const { return _rows.size(); }
    bool empty() const { return _rows.empty(); }

private:
    void Mark(const Row* row) {
        for (Row& it : _rows) it.IsSelect = &it == row;
        Refresh();
    }

    std::vector<Row> _rows;
    std::optional<size_t> _focus;
    ReactiveCommand<eRows> _changes;
};

// One of the tabs inside a screen, named by a key of the text table.
struct TabRow {
    std::string Name;
    bool IsSelect = false;
    bool IsRedDot = false;
    std::string Atlas, Icon;  // a picture before the name, where the cell has room for it
};
