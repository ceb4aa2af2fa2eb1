/*
 * Shows long lists with few cells, which are given new rows as the list moves. Each frame Update
 * sets the scroller's limits, moves it, lets Fill bind cells to the places in sight and then tells
 * listeners; Place puts the cells where the scroller's position wants them. The base class owns
 * the slots and the dragging, while ScrollList and Carousel decide the limits, the window of
 * places and the layout. A place is a running number that RowOf turns into a row: in a looping
 * carousel it may be negative or beyond the last row. A slot without a place holds INT_MIN.
 */
#include "engine/ui/ScrollList.h"

#include <cmath>

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"

namespace {
constexpr std::string_view PoseClip = "scroll";
// The remainder of a negative number is negative in C++, so the size is added once more: -1 of 5
// gives 4. Without any rows it gives 0 instead of dividing by zero.
int Modulo(int value, int size) { return size < 1 ? 0 : (value % size + size) % size; }
bool HasPoses(const SceneObject& cell) {
    const auto* animator = cell.Get<Animator>();
    return animator && animator->Has(PoseClip);
}
}  // namespace

// --- What all have in common ---

void RecycledList::WhenCreated() {
    if (!Get<Mask>()) Object().Add<Mask>();
    if (!Cell) return;
    HidePattern(*Cell);
}

// A copy of a list in use has copies of its patterns, too.
void RecycledList::HidePattern(SceneObject& pattern) {
    // The pattern is only copied from and never shown itself. Other children that bear its name
    // are destroyed, so no child that should stay may share it.
    pattern.SetActive(false);
    for (const auto& child : Object().ChildRefs())
        if (child.Get() != &pattern && child->Name() == pattern.Name()) child->Destroy();
}

void RecycledList::WhenEnabled() {
    // No pose lies at -1, so the next ShowPose plays the clip again instead of taking the old
    // position for shown.
    for (Slot& slot : _slots) slot.Position = -1;  // their animators have begun anew
    Fill();
}

void RecycledList::SetRows(int count) {
    _rows = std::max(count, 0);
    // Gives up every place, so that Fill binds all rows in sight again even if their number is the
    // same: their content may have changed.
    for (Slot& slot : _slots) slot.Place = INT_MIN;
    // The limits depend on the new number of rows and have to be set before the position is
    // clamped to them.
    Limit(Rectangle().Area());
    // One that moves finds the new ends by itself.
    if (_scroller.Resting()) _scroller.Jump(_scroller.Clamped(_scroller.Position));
    Fill();
    WhenRowsChange.Execute();
    WhenRowsSet();
}

void RecycledList::SetPosition(float position) { Move(position, 0, eEase::Linear); }

void RecycledList::Move(double position, float seconds, eEase ease) {
    const double before = _scroller.Position;
    // Rows or size may have changed since the last frame, and Clamped goes by these limits.
    Limit(Rectangle().Area());
    _scroller.Glide(_scroller.Clamped(position), seconds, ease);
    Fill();
    // Reports only what has moved at once; the rest of a glide is reported by Update.
    if (_scroller.Position != before) WhenMoved.Execute(Position());
}

// Null when the row has no cell at present, so callers have to expect it for anything out of
// sight.
SceneObject* RecycledList::CellOf(int row) {
    for (const Slot& slot : _slots)
        if (slot.Place != INT_MIN && RowOf(slot.Place) == row) return slot.Object.Get();
    return nullptr;
}

// Gives every row in sight a cell. A place always uses the same slot, so a small move binds only what is new.
void RecycledList::Fill() {
    if (!Cell || !Bind) return;
    const Rect view = Rectangle().Area();
    const size_t most = _rows ? size_t(std::max(MostCells(view), 1)) : 0;
    if (_slots.size() < most) {
        // The slot of a place follows from the number of slots: place 7 has slot 2 of 5, but slot
        // 1 of 6. When their number grows, all places are therefore dealt out anew. It never
        // shrinks.
        for (Slot& slot : _slots) slot.Place = INT_MIN;
        _slots.resize(most);
    }
    // Without rows the window ends before it begins, so nothing is bound and all cells are
    // switched off.
    const auto [first, last] = _rows ? Seen(view) : Window{0, -1};
    const int count = int(_slots.size());
    for (Slot& slot : _slots) {
        if (slot.Place >= first && slot.Place <= last) continue;
        slot.Place = INT_MIN;
    }
    for (int place = first; place <= last; place++) {
        // Neighbouring places get different slots. When a window of 0 to 4 moves to 1 to 5, place
        // 5 takes slot 0, which place 0 has just left, and the other four stay as they are.
        Slot& slot = _slots[size_t(Modulo(place, count))];
        if (slot.Place == place) continue;
        if (!slot.Object) CopyInto(slot, *Cell);
        slot.Place = place;
        slot.Position = -1;
        // Bind is foreign code. The slot is complete before it is called, so CellOf already finds
        // the cell, and afterwards the slot isn't touched again in this round.
        const Ref<SceneObject> cell = slot.Object;
        cell->SetActive(true);
        Bind(*cell, RowOf(place));
    }
    // Done last, so that a cell which lost its place above and got another isn't switched off and
    // on.
    for (Slot& slot : _slots)
        if (slot.Place == INT_MIN && slot.Object) slot.Object->SetActive(false);
}

void RecycledList::CopyInto(Slot& slot, SceneObject& pattern) {
    slot.Object = pattern.Copy(&Object());
    slot.Rectangle = UIRect::Of(*slot.Object);
    // Place relies on every copied cell having a rectangle, even if its pattern has none.
    if (!slot.Rectangle) slot.Rectangle = &slot.Object->Add<UIRect>();
}

void RecycledList::Update() {
    const Rect view = Rectangle().Area();
    Limit(view);
    const bool moved = _scroller.Step(FrameLoop::Current().Delta(Clock::Real));
    Fill();
    // Listeners are told after Fill, when the cells already fit the new position.
    if (moved) WhenMoved.Execute(Position());
    if (_scroller.Resting()) WhenSettled();
}

bool RecycledList::MovesAlong(Vec2 way) const {
    // Sideways has to match a horizontal list; a way that is as wide as it is high counts as
    // vertical. A list that fits its view has High 0 and takes no drag unless it is endless.
    return (std::abs(way.X) > std::abs(way.Y)) == Horizontal && (_scroller.High > 0 || _scroller.Endless);
}

bool RecycledList::Catch() {
    if (_scroller.Resting() || _pointer >= 0) return false;
    if (_scroller.Snap > 0) return false;  // it would stay between two rows
    // A jump to where it already is ends the movement.
    _scroller.Jump(_scroller.Position);
    return true;
}

void RecycledList::WhenDragBegins(const Touch& touch) {
    if (_pointer >= 0) return;  // one finger at a time
    // Holds the finger that drags, or -1. The other handlers compare with it, so a second finger
    // can neither move the list nor let it go.
    _pointer = touch.Pointer;
    _scroller.Grab();
}

void RecycledList::WhenDragged(const Touch& touch) {
    if (touch.Pointer != _pointer) return;
    const Vec2 moved = Rectangle().UnitsOf(touch.Delta);
    // The scroller counts in rows, not units: with a step of 110, a finger that moves up by 55
    // pushes it on by half a row. Sideways the sign is turned, as moving to the left leads to
    // later rows.
    _scroller.Push((Horizontal ? -moved.X : moved.Y) / Step(Rectangle().Area()));
}

void RecycledList::WhenDragEnds(const Touch& touch) {
    if (touch.Pointer != _pointer) return;
    _pointer = -1;
    _scroller.Release();
}

void RecycledList::WhenWheelTurns(Vec2 notches) {
    _scroller.Turn(Horizontal ? notches.X : -notches.Y, Step(Rectangle().Area()));
}

// --- Rows ---

void ScrollList::WhenCreated() {
    RecycledList::WhenCreated();
    if (Free) HidePattern(*Free);
}

void ScrollList::Update() {
    RecycledList::Update();
    ShowFreePlaces();
}

void ScrollList::WhenRowsSet() {
    ShowFreePlaces();
    // A selection beyond the new end goes to the last row, or to 0 in an empty list. Otherwise
    // listeners are told all the same, as the selected row may now hold something else.
    if (const int last = std::max(Rows() - 1, 0); Selected > last)
        Selected = last;
    else
        Selected.Notify();  // also when it is the same
}

// None where there is no row at all: that is for the screen to say.
void ScrollList::ShowFreePlaces() {
    if (!Free) return;
    // Whole lines that fit. The last one needs no spacing after it: a room of 540 with cells of
    // 100 and spacing 10 gives 550 / 110 = 5.
    const int inView = int((Along(Rectangle().Area()) - Ends() + Spacing) / (CellSize + Spacing));
    // Fills up the last line and the rest of the view: 7 rows in 3 columns with 5 lines in view
    // need 15 - 7 = 8.
    const int count = Rows() ? std::max(Lines(), inView) * Columns - Rows() : 0;
    if (int(_free.size()) < count) _free.resize(size_t(count));
    for (int i = 0; i < int(_free.size()); i++) {
        Slot& slot = _free[size_t(i)];
        if (i < count && !slot.Object) {
            CopyInto(slot, *Free);
            slot.Object->SetFirst();  // marks of a cell may reach beyond it
        }
        // The numbers go on after the last row, so Place puts free places by the same sum as
        // cells.
        slot.Place = i < count ? Rows() + i : INT_MIN;
        if (slot.Object) slot.Object->SetActive(i < count);
    }
}

void ScrollList::ScrollTo(int row, float seconds, eEase ease, eEdge edge) {
    const float room = Along(Rectangle().Area()) - Ends();
    const float line = float(std::clamp(row, 0, std::max(Rows() - 1, 0)) / std::max(Columns, 1));
    Move(line + (CellSize - room) * float(edge) / 2 / (CellSize + Spacing), seconds, ease);
    Selected = std::clamp(row, 0, std::max(Rows() - 1, 0));
}

void ScrollList::WhenDragEnds(const Touch& touch) {
    // The scroller has to be released first: while it is held, SelectPage does nothing.
    RecycledList::WhenDragEnds(touch);
    SelectPage();
}

void ScrollList::WhenWheelTurns(Vec2 notches) {
    RecycledList::WhenWheelTurns(notches);
    SelectPage();
}

// That it comes to rest at.
void ScrollList::SelectPage() {
    // The goal is a line, and its first row is selected, before the list has arrived there.
    if (Snap && !_scroller.Held()) Selected = int(std::lround(_scroller.Goal())) * Columns;
}

void ScrollList::Limit(const Rect& view) {
    // Everything is turned into lines: 20 lines with a step of 110 and no ends are 2190 long, so a
    // view of 540 leaves 1650 / 110 = 15 as the highest position. Contents shorter than the view
    // give 0.
    const double step = CellSize + Spacing, length = Lines() * step - Spacing + Ends();
    _scroller.High = std::max(0.0, (length - Along(view)) / step);
    _scroller.Room = Along(view) / step;
    _scroller.Snap = Snap ? 1 : 0;
    _scroller.Elastic = Elastic;
}

// Always as many as there are cells, so that none is switched off and on while the list moves.
RecycledList::Window ScrollList::Seen(const Rect& view) const {
    const float start = Horizontal ? Padding.Left : Padding.Top;
    const int lines = MostCells(view) / Columns;
    const int line = int(std::floor(_scroller.Position - start / (CellSize + Spacing) - Spare));
    // At both ends the window is moved inwards instead of cut, which keeps its number of lines.
    // Only the last line may lack some rows.
    const int first = std::clamp(line, 0, std::max(Lines() - lines, 0));
    return {first * Columns, std::min((first + lines) * Columns, Rows()) - 1};
}

int ScrollList::MostCells(const Rect& view) const {
    // One line more than fits, as a line can be cut at both edges: 540 / 110 rounds up to 5, and
    // at position 0.5 parts of 6 lines are in view.
    return int(std::ceil(Along(view) / (CellSize + Spacing) + 2 * Spare) + 1) * Columns;
}

void ScrollList::Place(const Rect& area) {
    const Rect room = Padding.Inside(area);
    const float step = CellSize + Spacing, across = Horizontal ? room.Height : room.Width;
    const float width = (across - ColumnSpacing * float(Columns - 1)) / float(Columns);
    if (auto* mask = Get<Mask>()) mask->FadeTowards(_scroller.Hidden(Horizontal, step), Snap ? 0 : Fade);
    const auto put = [&](const Slot& slot) {
        if (slot.Place == INT_MIN || !slot.Object) return;
        const float at = (float(slot.Place / Columns) - Position()) * step;
        const float side = float(slot.Place % Columns) * (width + ColumnSpacing);
        if (Horizontal)
            slot.Rectangle->PlaceIn({room.X + at, room.Max().Y - side - width, CellSize, width},
                                    {CellSize, width});
        else
            slot.Rectangle->PlaceIn({room.X + side, room.Max().Y - at - CellSize, width, CellSize},
                                    {width, CellSize});
    };
    std::ranges::for_each(_slots, put);
    std::ranges::for_each(_free, put);
}

// --- Carousel ---

void Carousel::Show(int rows, bool stay) {
    // Jumps before the rows are set, so that SetRows binds the cells at the beginning and not
    // first at the old position.
    if (!stay) _scroller.Jump(0);
    SetRows(rows);
}

void Carousel::SelectCell(int row, float seconds) {
    if (row < 0 || row >= Rows()) return;
    double to = row;
    // With 10 rows, at position 9, row 0 is taken as place 10: one step on instead of nine back.
    if (Loop) to += Rows() * std::round((_scroller.Position - row) / Rows());  // the short way round
    Move(to, seconds, eEase::OutCubic);
    Selected = row;
}

void Carousel::WhenSettled() {
    // Runs in every frame at rest, so a selection set directly would go back to the row in the
    // middle; SelectCell moves the list along with it.
    if (Rows() > 0) Selected = RowOf(int(std::lround(_scroller.Position)));
}

void Carousel::WhenRowsSet() {
    if (_scroller.Resting()) WhenSettled();
}

// False when the cell has none.
bool Carousel::ShowPose(Slot& slot, float position) {
    if (!HasPoses(*slot.Object)) return false;
    // Remembers the new position and compares the old one, so a cell that stands still isn't
    // played again in every frame.
    if (std::exchange(slot.Position, position) == position) return true;
    auto* animator = slot.Object->Get<Animator>();
    // The clip is not to run by itself; the scroll position alone decides which moment of it is
    // shown.
    animator->Speed = 0;
    return animator->Play(PoseClip, {}, position);
}

int Carousel::RowOf(int place) const { return Loop ? Modulo(place, Rows()) : place; }

void Carousel::Limit(const Rect&) {
    _scroller.High = std::max(0, Rows() - 1);
    // Neighbours stand Interval of the view apart, so an interval of 0.25 makes it 4 rows long.
    _scroller.Room = 1 / Interval;
    _scroller.Snap = 1;
    _scroller.Elastic = Elastic;
    _scroller.Endless = Loop && Rows() > 1;
}

// Poses end at 0 and 1. In a straight line a cell can be seen for longer, and so can marks that reach beyond it.
RecycledList::Window Carousel::Seen(const Rect&) const {
    // With poses and an interval of 0.25 this is 2, so at position 3 the places 1 to 5 are in
    // sight; without poses it is one more on each side.
    const double half = 0.5 / Interval + (HasPoses(*Cell) ? 0 : 1), at = _scroller.Position;
    int first = int(std::ceil(at - half)), last = int(std::floor(at + half));
    // Without a loop there is nothing before the first row or after the last. In a loop the window
    // may run past both, and RowOf folds it back.
    if (!Loop || Rows() < 2) {
        first = std::max(first, 0);
        last = std::min(last, Rows() - 1);
    }
    return {first, last};
}

void Carousel::Place(const Rect& area) {
    // The nearer to the middle, the further in front.
    const auto aside = [this](const Slot& slot) { return std::abs(float(slot.Place) - Position()); };
    _inOrder.clear();
    for (Slot& slot : _slots)
        if (slot.Place != INT_MIN && slot.Object) _inOrder.push_back(&slot);
    std::ranges::sort(_inOrder, [&](Slot* a, Slot* b) { return aside(*a) > aside(*b); });

    // The index that the first of these cells has when they already stand at the end of the
    // children in the right order.
    const int first = Object().ChildCount() - int(_inOrder.size());
    bool reorder = false;
    for (size_t i = 0; i < _inOrder.size(); i++) {
        Slot& slot = *_inOrder[i];
        // From the first cell out of place, this one and all after it go to the end in turn, which
        // gives the right order. If the order is right already, the tree isn't touched.
        reorder |= slot.Object->Index() != first + int(i);
        if (reorder) slot.Object->SetLast();
        const float position = 0.5f + (float(slot.Place) - Position()) * Interval;
        const bool posed = ShowPose(slot, position);
        const Vec2 size = CellSize.X > 0 ? CellSize : slot.Rectangle->WantedSize(area.Width);
        Vec2 middle = area.Center();
        // A posed cell stays in the middle, as its clip moves it. Others are moved along the list,
        // downwards in a vertical one, where Y points up.
        if (!posed) (Horizontal ? middle.X : middle.Y) += (position - 0.5f) * (Horizontal ? 1 : -1) * Along(area);
        slot.Rectangle->PlaceIn(Rect::Around(middle, size), size);
    }
}
