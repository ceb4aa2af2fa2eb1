#pragma once

#include <ranges>
#include <stdexcept>

#include "engine/animation/Tween.h"
#include "engine/ui/ScrollList.h"
#include "game/ui/framework/cells/Rows.h"

// What one row of a list looks like, without the type of the row. The cell's own button calls "OnClickSlotCell",
// further ones {"call": "OnClickCellButton", "with": "Goto"}.
class SlotCellBase : public Component {
public:
    virtual void OnClickSlotCell() = 0;
    virtual void OnClickCellButton(std::string_view name) = 0;
    std::span<const Operation> Operations() const override;
    bool NeedsItsParts() const final { return true; }

    // At once, or fading in after a moment of real time. It takes a `Group` beside the cell.
    void Appear(std::optional<float> delay);

protected:
    // Ends when the cell gets another row or none. Cells that show nothing moving have none.
    Scope& Shown() { return _shown.Active() ? _shown.Current() : _shown.Renew(Life()); }
    void EndShown() { _shown.End(); }
    bool TakesTaps() const;

private:
    ScopeSlot _shown;
    TweenSlot _appears;
};

// Shows rows of one type, one after the other:
//
//     struct UIChangeTitleSlotCell final : SlotCell<TitleRow> {
//         Ref<UIText> TextName;
//         FIELDS(TextName)
//         void Show(TitleRow& row) override { TextName->Set(row.Name); }
//     };
template <class Row>
class SlotCell : public SlotCellBase {
public:
    void Bind(Rows<Row>& rows, size_t index) {
        EndShown();
        _rows = &rows;
        _index = index;
        Show(rows[index]);
    }
    void Unbind() {
        EndShown();
        _rows = nullptr;
    }
    size_t Index() const { return _index; }

    void OnClickSlotCell() final {
        if (Row* row = Tapped()) _rows->Tap(*row);
    }
    void OnClickCellButton(std::string_view name) final {
        if (Row* row = Tapped(); row && _rows->WhenPressed) _rows->WhenPressed(*row, name);
    }

protected:
    // Sets all that a cell can show: it showed another row before.
    virtual void Show(Row& row) = 0;

private:
    Row* Tapped() const { return _rows && _index < _rows->size() && TakesTaps() ? &(*_rows)[_index] : nullptr; }

    Rows<Row>* _rows = nullptr;
    size_t _index = 0;
};

// --- Cells for a few things ---

// Growing: the children of a container, and copies of the first one as more are needed; none is ever removed.
// Fixed: all that stand anywhere below it; what they have no room for is not shown.
enum class eCells { Growing, Fixed };

// Gives value i to cell i and hides the other cells. For what is only looked at, such as cells inside a cell:
//
//     BindCells<UIItemSlotCell>(mail.ItemInfos, *Items, [](auto& cell, const auto& item) { cell.Setup(*item); });
template <class Cell>
void BindCells(std::ranges::sized_range auto&& values, SceneObject& container, auto&& show,
               eCells how = eCells::Growing) {
    auto value = std::ranges::begin(values);
    const auto end = std::ranges::end(values);
    const auto bind = [&](Cell& cell) {
        cell.Object().SetActive(value != end);
        if (value != end)
            show(cell, *value++);
        else if constexpr (requires { cell.Unbind(); })
            cell.Unbind();
    };
    if (how == eCells::Fixed) {
        for (Cell* cell : container.GetAllBelow<Cell>()) bind(*cell);
        return;
    }
    // All copies come before the first bind: a copy of a tab that is on would switch its original off.
    const SceneObject* first = nullptr;
    size_t count = 0;
    for (const SceneObject& child : container.Children())
        if (child.Get<Cell>() && count++ == 0) first = &child;
    if (!first) throw std::logic_error(container.Path() + " holds no cell for its rows");
    for (; count < size_t(std::ranges::size(values)); count++) first->Copy(&container);
    for (SceneObject& child : container.Children())
        if (Cell* cell = child.Get<Cell>()) bind(*cell);
}

// --- Cells that follow the rows of an opening, until the scope ends ---

// How the rows of a list come when all of it is new. What scrolls in later is there at once.
struct Appearing {
    float Step = 0.05f;  // seconds from one to the next
    int Together = 1;    // so many at a time
    std::optional<float> DelayOf(size_t row) const {
        const float delay = float(row / size_t(Together)) * Step;
        return delay > 0 ? std::optional(delay) : std::nullopt;
    }
};

// One cell a row.
template <class Row>
void ShowRows(Rows<Row>& rows, SceneObject& container, Scope& scope, Appearing appearing = {.Step = 0},
              eCells how = eCells::Growing) {
    rows.Subscribe(
        [&rows, &container, appearing, how](eRows what) {
            const auto show = [&](SlotCell<Row>& cell, size_t index) {
                cell.Bind(rows, index);
                cell.Appear(what == eRows::New ? appearing.DelayOf(index) : std::nullopt);
            };
            BindCells<SlotCell<Row>>(std::views::iota(size_t(0), rows.size()), container, show, how);
        },
        scope);
    scope.WhenEnds([container = Ref(container)] {
        if (!container) return;
        for (auto* cell : container->GetAllBelow<SlotCell<Row>>()) cell->Unbind();
    });
}

// From the beginning, or with a row in the middle.
void StartAt(RecycledList& list, std::optional<size_t> focus);

// Cells for what can be seen, bound anew while the list moves.
template <class Row>
void ShowRows(Rows<Row>& rows, RecycledList& list, Scope& scope, Appearing appearing = {}) {
    using Cell = SlotCell<Row>;
    if (!list.Cell || !list.Cell->Get<Cell>())
        throw std::logic_error(list.Object().Path() + " has no cell for its rows");
    list.Bind = [&rows](SceneObject& object, int row) {
        Cell& cell = *object.Get<Cell>();
        cell.Bind(rows, size_t(row));
        cell.Appear(std::nullopt);
    };
    rows.Subscribe(
        [&rows, &list, appearing](eRows what) {
            for (Cell* cell : list.Cells<Cell>()) cell->Unbind();
            list.SetRows(int(rows.size()));
            if (what != eRows::New) return;
            StartAt(list, rows.Focus());
            auto cells = list.Cells<Cell>();
            std::erase_if(cells, [](Cell* cell) { return !cell->Object().ActiveSelf(); });
            if (cells.empty()) return;
            const size_t first = std::ranges::min(cells, {}, &Cell::Index)->Index();
            for (Cell* cell : cells) cell->Appear(appearing.DelayOf(cell->Index() - first));
        },
        scope);
    scope.WhenEnds([list = Ref(list)] {
        if (!list) return;
        list->Bind = nullptr;
        for (Cell* cell : list->template Cells<Cell>()) cell->Unbind();
    });
}

// --- The same, with something that is shown while there are no rows ---

template <class Row>
void ShowWhenEmpty(Rows<Row>& rows, SceneObject& empty, Scope& scope) {
    rows.Subscribe([&rows, &empty](eRows) { empty.SetActive(rows.empty()); }, scope);
}
template <class Row>
void ShowRows(Rows<Row>& rows, SceneObject& container, SceneObject& empty, Scope& scope,
              Appearing appearing = {.Step = 0}) {
    ShowRows(rows, container, scope, appearing);
    ShowWhenEmpty(rows, empty, scope);
}
template <class Row>
void ShowRows(Rows<Row>& rows, RecycledList& list, SceneObject& empty, Scope& scope, Appearing appearing = {}) {
    ShowRows(rows, list, scope, appearing);
    ShowWhenEmpty(rows, empty, scope);
}
