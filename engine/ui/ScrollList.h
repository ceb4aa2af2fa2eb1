#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Scroller.h"
#include "engine/ui/Touch.h"

// A row of any length, shown by few cells: those that can be seen and a margin. While it moves, cells that went
// out of sight are bound to the rows that come. All that is asked for (new rows, a jump) is bound before the call
// returns.
class RecycledList : public Layout, public IScrolled {
public:
    Ref<SceneObject> Cell;  // the pattern; hidden
    bool Horizontal = false, Elastic = true;
    FIELDS(Cell, Horizontal, Elastic)

    // Shows a row in a cell, which showed another one before.
    std::function<void(SceneObject& cell, int row)> Bind;

    // As many rows as this, all to be bound anew. The position stays.
    void SetRows(int count);
    int Rows() const { return _rows; }

    bool Moves() const { return !_scroller.Resting(); }
    float Position() const { return float(_scroller.Position); }  // in rows
    void SetPosition(float position);

    ReactiveProperty<int> Selected{0};  // the row that was scrolled to last
    ReactiveCommand<float> WhenMoved;
    ReactiveCommand<> WhenRowsChange;

    SceneObject* CellOf(int row);  // none while it is out of sight
    template <class T>
    std::vector<T*> Cells() const {  // also those that show nothing at the moment
        std::vector<T*> cells;
        for (const Slot& slot : _slots)
            if (slot.Object)
                if (T* cell = slot.Object->template Get<T>()) cells.push_back(cell);
        return cells;
    }

    bool Touched(Vec2 point, const Rect& area) const override { return area.Contains(point); }
    void WhenDragBegins(const Touch& touch) override;
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch& touch) override;
    void WhenWheelTurns(Vec2 notches) override;
    bool MovesAlong(Vec2 way) const override;
    bool Catch() override;

protected:
    struct Slot {
        Ref<SceneObject> Object;
        UIRect* Rectangle = nullptr;
        int Place = INT_MIN;  // its row; in an endless one counted on beyond the end
        float Position = -1;  // that its pose shows
    };
    struct Window {
        int First, Last;
    };

    void WhenCreated() override;
    void WhenEnabled() override;
    void Update() override;
    virtual void Limit(const Rect& view) = 0;  // sets the ends of the scroller
    virtual Window Seen(const Rect& view) const = 0;
    virtual int MostCells(const Rect& view) const = 0;
    virtual double Step(const Rect& view) const = 0;  // units from one row to the next
    virtual int RowOf(int place) const { return place; }
    virtual void WhenSettled() {}
    virtual void WhenRowsSet() = 0;

    void Fill();
    void CopyInto(Slot& slot, SceneObject& pattern);
    void HidePattern(SceneObject& pattern);
    void Move(double position, float seconds, eEase ease);
    float Along(const Rect& view) const { return Horizontal ? view.Width : view.Height; }

    Scroller _scroller;
    std::vector<Slot> _slots;

private:
    int _rows = 0, _pointer = -1;
};

// Which edge of the view a row is brought to.
enum class eEdge { Leading = 0, Middle, Trailing };

// Rows one below the other (or side by side), each of one or more cells.
class ScrollList : public RecycledList {
public:
    float CellSize = 100;  // along the way
    float Spacing = 0;
    int Columns = 1;          // cells of one row
    float ColumnSpacing = 0;  // between them
    Edges Padding;
    Ref<SceneObject> Free;  // the pattern for places that no row takes, as far as the view reaches; hidden
    float Spare = 1;        // rows kept ready beyond each end of the view
    bool Snap = false;      // pages: a drag comes to rest at a row, and selects it
    float Fade = 40;        // units, at an edge beyond which it goes on; not with pages
    FIELDS_OF(RecycledList, CellSize, Spacing, Columns, ColumnSpacing, Padding, Free, Spare, Snap, Fade)

    // Beyond the end shows the end.
    void JumpTo(int row, eEdge edge = eEdge::Leading) { ScrollTo(row, 0, eEase::Linear, edge); }
    void ScrollTo(int row, float seconds, eEase ease = eEase::OutCubic, eEdge edge = eEdge::Leading);

    void Place(const Rect& area) override;
    void WhenDragEnds(const Touch& touch) override;
    void WhenWheelTurns(Vec2 notches) override;

private:
    void WhenCreated() override;
    void Update() override;
    void WhenRowsSet() override;
    void ShowFreePlaces();
    void SelectPage();
    void Limit(const Rect& view) override;
    Window Seen(const Rect& view) const override;
    int MostCells(const Rect& view) const override;
    double Step(const Rect&) const override { return CellSize + Spacing; }
    float Ends() const { return Horizontal ? Padding.Both().X : Padding.Both().Y; }
    int Lines() const { return (Rows() + Columns - 1) / std::max(Columns, 1); }

    std::vector<Slot> _free;
};

// Cells that pass by and come to rest in the middle. The clip "scroll" of a cell's animator is a table of poses,
// from one end of the view to the other; a cell without it moves in a straight line.
class Carousel : public RecycledList {
public:
    float Interval = 0.3f;  // from one cell to the next, as a share of the view
    Vec2 CellSize;          // 0: as the pattern wants
    bool Loop = false;
    FIELDS_OF(RecycledList, Interval, CellSize, Loop)
    Carousel() { Horizontal = true; }

    // With new rows: from the first one, unless it is told to stay.
    void Show(int rows, bool stay = false);
    // Does nothing when there is no such row.
    void SelectCell(int row, float seconds);

    void Place(const Rect& area) override;

private:
    void Limit(const Rect& view) override;
    Window Seen(const Rect& view) const override;
    int MostCells(const Rect&) const override { return int(1 / Interval) + 3; }
    double Step(const Rect& view) const override { return Along(view) * Interval; }
    int RowOf(int place) const override;
    void WhenSettled() override;
    void WhenRowsSet() override;
    bool ShowPose(Slot& slot, float position);
    std::vector<Slot*> _inOrder;
};
