#include "engine/ui/Layout.h"

#include <cmath>

std::span<UIRect* const> Layout::Rects() {
    _rects.clear();
    for (SceneObject& child : Object().Children()) {
        UIRect* rect = child.ActiveSelf() ? child.Get<UIRect>() : nullptr;
        if (rect && rect->InLayout) _rects.push_back(rect);
    }
    return _rects;
}

Vec2 Line::WantedSize(float width) {
    float Vec2::* across = _along == &Vec2::X ? &Vec2::Y : &Vec2::X;
    Vec2 sum;
    int count = 0;
    for (UIRect* rect : Rects()) {
        const Vec2 size = rect->WantedSize(width - Padding.Both().X - rect->Margin.Both().X) + rect->Margin.Both();
        sum.*_along += size.*_along + (count++ ? Spacing : 0);
        sum.*across = std::max(sum.*across, size.*across);
    }
    return sum + Padding.Both();
}

void Line::Place(const Rect& area) {
    const Rect room = Padding.Inside(area);
    const auto rects = Rects();
    const bool right = _along == &Vec2::X;
    const float length = room.Size().*_along;

    std::vector<float>& sizes = _sizes;
    sizes.clear();
    float left = length - Spacing * float(std::max<size_t>(rects.size(), 1) - 1), grow = 0;
    for (UIRect* rect : rects) {
        // Across a column a child that fills its width decides by that how high it becomes.
        const float widest = room.Width - rect->Margin.Both().X;
        sizes.push_back(rect->WantedSize(widest).*_along);
        left -= sizes.back() + rect->Margin.Both().*_along;
        grow += rect->Grow;
    }
    float at = grow > 0 ? 0 : left * float(Align) / 2;
    for (size_t i = 0; i < rects.size(); i++) {
        UIRect& rect = *rects[i];
        if (grow > 0) sizes[i] = std::max(0.f, sizes[i] + left * rect.Grow / grow);
        const float size = sizes[i], slot = size + rect.Margin.Both().*_along;
        if (right)
            rect.PlaceIn({room.X + at, room.Y, slot, room.Height}, {size, UIRect::Auto});
        else
            rect.PlaceIn({room.X, room.Max().Y - at - slot, room.Width, slot}, {UIRect::Auto, size});
        at += slot + Spacing;
    }
}

int GridLayout::ColumnsIn(float width, int count) const {
    if (Columns > 0) return Columns;
    if (Cell.X <= 0) return std::max(count, 1);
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
        const float left = room.Width - float(inRow) * (cell.X + Spacing.X) + Spacing.X;
        const Vec2 at{room.X + left * float(Align) / 2 + float(column) * (cell.X + Spacing.X),
                      room.Max().Y - cell.Y - float(row) * (cell.Y + Spacing.Y)};
        const UIRect& rect = *rects[size_t(i)];
        rects[size_t(i)]->PlaceIn({at.X, at.Y, cell.X, cell.Y}, cell - rect.Margin.Both());
    }
}
