#pragma once

#include <vector>

#include "engine/ui/UIRect.h"

// Where the things in a row, column or grid stand when there is room left.
ENUM(eAlign, int32_t, Start = 0, Middle, End)

// Gives the children of its object their places, in the order of the tree; hidden and ignored ones take no room. A
// rectangle whose size is left out becomes as large as all of them need.
class Layout : public Widget {
public:
    virtual void Place(const Rect& area) = 0;

protected:
    std::span<UIRect* const> Rects();

private:
    std::vector<UIRect*> _rects;  // kept, as layouts are asked for in every frame
};

// Side by side or one below the other. Across, each child's own anchor counts: "FillTop" or "Fill" in a column
// takes the whole width. Along, a child with Grow takes what is left.
class Line : public Layout {
public:
    float Spacing = 0;
    Edges Padding;
    eAlign Align = eAlign::Start;
    FIELDS(Spacing, Padding, Align)

protected:
    // Gives the sizes along the line, and how much is left beside them.
    float ShareOut(std::span<UIRect* const> rects, float length, float Vec2::* along);
    std::vector<float> _sizes;
};
class RowLayout final : public Line {
public:
    Vec2 WantedSize(float width) override;
    void Place(const Rect& area) override;

private:
    float Measure(std::span<UIRect* const> rects, float width);
};
class ColumnLayout final : public Line {
public:
    // Above 0 it leaves this much of the screen's height free, above and below. Children with Grow give way.
    float ScreenMargin = 0;
    FIELDS_OF(Line, ScreenMargin)

    Vec2 WantedSize(float width) override;
    void Place(const Rect& area) override;

private:
    float Measure(std::span<UIRect* const> rects, Vec2 room);
};

// Cells of one size, row by row from the upper left.
class GridLayout final : public Layout {
public:
    int Columns = 0;  // 0: as many as there is room for
    Vec2 Cell;        // 0: the width is shared by the columns, the height is the width
    Vec2 Spacing;
    Edges Padding;
    eAlign Align = eAlign::Start;  // of the last, shorter row too
    FIELDS(Columns, Cell, Spacing, Padding, Align)

    Vec2 WantedSize(float width) override;
    void Place(const Rect& area) override;

private:
    int ColumnsIn(float width, int count) const;
    Vec2 CellIn(float width, int columns) const;
};
