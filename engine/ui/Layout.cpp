/*
 * Works out how large the children of a row, column or grid become and where they stand. Both
 * WantedSize and Place collect the children through Rects() first; in rows and columns Measure
 * then fills _sizes, which ShareOut corrects for children that grow. Entry i of _sizes belongs to
 * entry i of that list, so both have to come from the same call. Sizes leave margins out, while
 * the slots that are handed to PlaceIn have them included.
 */
#include "engine/ui/Layout.h"

#include "engine/ui/Canvas.h"

// The span looks into _rects, which the next call clears, so a caller takes it once and doesn't
// keep it.
std::span<UIRect* const> Layout::Rects() {
    _rects.clear();
    for (SceneObject& child : Object().Children()) {
        UIRect* rect = child.ActiveSelf() ? UIRect::Of(child) : nullptr;
        if (rect && rect->InLayout) _rects.push_back(rect);
    }
    return _rects;
}

float Line::ShareOut(std::span<UIRect* const> rects, float length, float Vec2::* along) {
    // One spacing is added because the loop takes one off for every child, though n children have
    // n - 1 gaps. A length of 300 with spacing 10 and two children of 100 leaves 310 - 110 - 110 =
    // 90.
    float left = length + Spacing, grow = 0;
    for (size_t i = 0; i < rects.size(); i++) {
        left -= _sizes[i] + rects[i]->Margin.Both().*along + Spacing;
        grow += rects[i]->Grow;
    }
    if (grow <= 0) return left;
    // With 90 left and Grow 1 and 2, two children of 100 become 130 and 160. When there is too
    // little room, left is negative and the same line shrinks them, at most to 0.
    for (size_t i = 0; i < rects.size(); i++) _sizes[i] = std::max(0.f, _sizes[i] + left * rects[i]->Grow / grow);
    return 0;
}

// --- Row ---

float RowLayout::Measure(std::span<UIRect* const> rects, float width) {
    _sizes.clear();
    for (UIRect* rect : rects)
        _sizes.push_back(rect->Size.X != UIRect::Auto ? rect->Size.X
                                                      : rect->WantedSize(width - rect->Margin.Both().X).X);
    return ShareOut(rects, width, &Vec2::X);
}

Vec2 RowLayout::WantedSize(float width) {
    const auto rects = Rects();
    // Measure has to come before the loop below, which reads the final widths from _sizes.
    const float room = width - Padding.Both().X, left = Measure(rects, room);
    float height = 0;
    for (size_t i = 0; i < rects.size(); i++)
        height = std::max(height, rects[i]->WantedSize(_sizes[i], true).Y + rects[i]->Margin.Both().Y);
    // What is left over isn't wanted. With a growing child nothing is left, so the row wants the
    // whole width.
    return Vec2{room - left, height} + Padding.Both();
}

void RowLayout::Place(const Rect& area) {
    const Rect room = Padding.Inside(area);
    const auto rects = Rects();
    // Align is 0, 1 or 2, and half of it is the share of the free room that goes before the first
    // child: of 90 left, Middle puts 45 there.
    float at = room.X + Measure(rects, room.Width) * float(Align) / 2;
    for (size_t i = 0; i < rects.size(); i++) {
        const float slot = _sizes[i] + rects[i]->Margin.Both().X;
        rects[i]->PlaceIn({at, room.Y, slot, room.Height}, {_sizes[i], UIRect::Auto});
        at += slot + Spacing;
    }
}

// --- Column ---

float ColumnLayout::Measure(std::span<UIRect* const> rects, Vec2 room) {
    _sizes.clear();
    for (UIRect* rect : rects) _sizes.push_back(rect->WantedSize(room.X - rect->Margin.Both().X).Y);
    return ShareOut(rects, room.Y, &Vec2::Y);
}

Vec2 ColumnLayout::WantedSize(float width) {
    const auto rects = Rects();
    const float room = width - Padding.Both().X;
    // Begins one spacing below zero, since each child adds one: three children end up with two
    // gaps.
    Vec2 sum{0, rects.empty() ? 0 : -Spacing};
    for (UIRect* rect : rects) {
        const Vec2 size = rect->WantedSize(room - rect->Margin.Both().X) + rect->Margin.Both();
        sum = {std::max(sum.X, size.X), sum.Y + size.Y + Spacing};
    }
    sum += Padding.Both();
    // A canvas 1000 high and a margin of 50 allow 900 at most. Place then gets less than the
    // children want, which growing ones make up for.
    if (const Canvas* canvas = ScreenMargin > 0 ? Rectangle().CanvasAbove() : nullptr)
        sum.Y = std::min(sum.Y, canvas->Root().Rectangle().Placed().Height - 2 * ScreenMargin);
    return sum;
}

void ColumnLayout::Place(const Rect& area) {
    const Rect room = Padding.Inside(area);
    const auto rects = Rects();
    // Y points upwards, so the column starts at the upper edge and each slot lies below at.
    float at = room.Max().Y - Measure(rects, room.Size()) * float(Align) / 2;
    for (size_t i = 0; i < rects.size(); i++) {
        const float slot = _sizes[i] + rects[i]->Margin.Both().Y;
        rects[i]->PlaceIn({room.X, at - slot, room.Width, slot}, {UIRect::Auto, _sizes[i]});
        at -= slot + Spacing;
    }
}

// --- Grid ---

int GridLayout::ColumnsIn(float width, int count) const {
    if (Columns > 0) return Columns;
    if (Cell.X <= 0) return std::max(count, 1);
    // The last column needs no spacing after it, hence the one added to the width. The 0.01 keeps
    // an exact fit from losing a column to rounding: width 320, cells of 100 and spacing 10 give
    // 330.01 / 110, so 3. The result is at least 1, as callers divide by it.
    return std::max(1, int((width + Spacing.X + 0.01f) / (Cell.X + Spacing.X)));
}

Vec2 GridLayout::CellIn(float width, int columns) const {
    Vec2 cell = Cell;
    if (cell.X <= 0) cell.X = (width - Spacing.X * float(columns - 1)) / float(columns);
    if (cell.Y <= 0) cell.Y = cell.X;
    return cell;
}

Vec2 GridLayout::WantedSize(float width) {
    const int count = int(Rects().size());
    const float room = width - Padding.Both().X;
    // Rounds up: 7 children in 3 columns make (7 + 2) / 3 = 3 rows.
    const int columns = ColumnsIn(room, count), rows = (count + columns - 1) / columns;
    const Vec2 cell = CellIn(room, columns);
    const auto length = [](int n, float size, float space) { return n ? float(n) * (size + space) - space : 0; };
    return Vec2{length(std::min(columns, count), cell.X, Spacing.X), length(rows, cell.Y, Spacing.Y)} +
           Padding.Both();
}

void GridLayout::Place(const Rect& area) {
    const Rect room = Padding.Inside(area);
    const auto rects = Rects();
    const int count = int(rects.size()), columns = ColumnsIn(room.Width, count);
    const Vec2 cell = CellIn(room.Width, columns);
    for (int i = 0; i < count; i++) {
        const int row = i / columns, column = i % columns, inRow = std::min(columns, count - row * columns);
        // Counted for the cells in this row, so a shorter last row is aligned by itself. One cell
        // of 100 in a width of 320 leaves 320 - 110 + 10 = 220, and Middle moves it by 110.
        const float left = room.Width - float(inRow) * (cell.X + Spacing.X) + Spacing.X;
        const Vec2 at{room.X + left * float(Align) / 2 + float(column) * (cell.X + Spacing.X),
                      room.Max().Y - cell.Y - float(row) * (cell.Y + Spacing.Y)};
        const UIRect& rect = *rects[size_t(i)];
        rects[size_t(i)]->PlaceIn({at.X, at.Y, cell.X, cell.Y}, cell - rect.Margin.Both());
    }
}
