#pragma once

#include "engine/animation/Tween.h"
#include "engine/ui/ScrollList.h"
#include "game/ui/framework/Rows.h"

// What one row of a list looks like, without the type of the row. The cell's button calls "OnClickSlotCell".
class SlotCellBase : public Component {
public:
    virtual void OnClickSlotCell() = 0;
    std::span<const Operation> Operations() const override;

    // At once, or fading in after a moment of real time.
    void Appear(std::optional<float> delay);

protected:
    // Ends when the cell gets another row. Cells that show nothing moving have none.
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
        _rows = &rows, _index = index;
        Show(rows[index]);
    }
    void OnClickSlotCell() final {
        if (_rows && _index < _rows->size() && TakesTaps()) _rows->Tap((*_rows)[_index]);
    }

protected:
    // Sets all that a cell can show: it showed another row before.
    virtual void Show(Row& row) = 0;

private:
    Rows<Row>* _rows = nullptr;
    size_t _index = 0;
};

// How the rows of a list come when all of it is new. What scrolls in later is there at once.
struct Appearing {
    float Step = 0.05f;  // seconds from one to the next
    int Together = 1;    // so many at a time
    std::optional<float> DelayOf(size_t row) const {
        const float delay = float(row / size_t(Together)) * Step;
        return delay > 0 ? std::optional(delay) : std::nullopt;
    }
};

// One cell a row: those that stand in the container, and copies of the first one as more are needed. A cell
// without a row is hidden.
template <class Row>
void ShowRows(Rows<Row>& rows, SceneObject& container, Scope& scope, Appearing appearing = {.Step = 0}) {
    rows.Subscribe(
        [&rows, &container, appearing](eRows what) {
            std::vector<SlotCell<Row>*> cells;
            for (SceneObject& child : container.Children())
                if (auto* cell = child.Get<SlotCell<Row>>()) cells.push_back(cell);
            if (cells.empty()) throw std::logic_error(container.Path() + " holds no cell for its rows");
            while (cells.size() < rows.size())
                cells.push_back(cells.front()->Object().Copy(&container).template Get<SlotCell<Row>>());
            for (size_t i = 0; i < cells.size(); i++) {
                cells[i]->Object().SetActive(i < rows.size());
                if (i >= rows.size()) continue;
                cells[i]->Bind(rows, i);
                if (what == eRows::New) cells[i]->Appear(appearing.DelayOf(i));
            }
        },
        scope);
}

// Cells for what can be seen, bound anew while the list moves.
template <class Row>
void ShowRows(Rows<Row>& rows, RecycledList& list, Scope& scope, Appearing appearing = {}) {
    const auto isNew = std::make_shared<bool>(false);
    list.Bind = [&rows, isNew, appearing](SceneObject& object, int row) {
        auto* cell = object.Get<SlotCell<Row>>();
        if (!cell) throw std::logic_error(object.Path() + " is no cell for its rows");
        cell->Bind(rows, size_t(row));
        cell->Appear(*isNew ? appearing.DelayOf(size_t(row)) : std::nullopt);
    };
    rows.Subscribe(
        [&rows, &list, isNew](eRows what) {
            *isNew = what == eRows::New;
            list.SetRows(int(rows.size()));
            if (*isNew) list.SetPosition(0);
            *isNew = false;
        },
        scope);
}
