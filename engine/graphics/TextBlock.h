#pragma once

#include <climits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/graphics/Painter.h"

class Font;

ENUM(eTextAlign, int32_t, Left = 0, Center, Right)
ENUM(eTextRow, int32_t, Top = 0, Middle, Bottom)
// What happens to text that its area has no room for.
ENUM(eTextOverflow, int32_t, Overflow = 0, Truncate, Ellipsis)

struct TextStyle {
    std::shared_ptr<const Font> Font;
    float Size = 26;
    Color Tint;
    bool Bold = false, Italic = false;
    eTextAlign Align = eTextAlign::Left;
    eTextRow Row = eTextRow::Top;
    bool Wrap = true;
    eTextOverflow Overflow = eTextOverflow::Overflow;
    float SmallestSize = 0;  // above 0: the text shrinks as far as this to fit its area
    float LineSpacing = 1;

    float Outline = 0;  // width
    Color OutlineColor{0, 0, 0, 1};
    Vec2 Shadow;  // offset; none when zero
    float ShadowSoftness = 0;
    Color ShadowColor{0, 0, 0, 0.5f};
};

// A text set in lines, with its tags: <color=#FF6B5E>, <color=red>, <size=20>, <size=150%>, <i>, and what ends
// them.
//
// Setting the same again costs nothing, so whoever shows a text may do it in every frame.
class TextBlock {
public:
    TextBlock();
    ~TextBlock();
    TextBlock(TextBlock&&) noexcept;
    TextBlock& operator=(TextBlock&&) noexcept;

    void Set(std::string_view text, const TextStyle& style, Vec2 area);
    Vec2 Size() const;  // what the text takes up
    int Signs() const;  // visible ones, without tags and line breaks

    // Only the first of them are drawn: for typewriters.
    int ShownSigns = INT_MAX;

    // Into the rectangle from the given lower left corner, with the size that was set.
    void Draw(Painter& painter, Vec2 corner, const Look& look = {}) const;

    // Width and height that a text would like to have, in lines no wider than the given width.
    static Vec2 Measure(std::string_view text, const TextStyle& style, float width = 1e9f);

private:
    struct Layout;
    std::unique_ptr<Layout> _layout;
};
