#pragma once

#include <climits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/fields/Enum.h"
#include "engine/base/math/Math.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Painter.h"

ENUM(eTextAlign, int32_t, Left = 0, Center, Right)
ENUM(eTextRow, int32_t, Top = 0, Middle, Bottom)
// What happens to text that its area has no room for.
ENUM(eTextOverflow, int32_t, Overflow = 0, Ellipsis)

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
    bool Tags = true;  // false shows them as they are written

    float Outline = 0;  // width, up to a seventh of the size
    Color OutlineColor{0, 0, 0, 1};

    bool operator==(const TextStyle&) const = default;
    FIELDS(Font, Size, Tint, Bold, Italic, Align, Row, Wrap, Overflow, SmallestSize, LineSpacing, Tags, Outline,
           OutlineColor)
};

// A text set in lines, with its tags: <color=#FF6B5E>, <color=red>, <size=20>, <size=150%>, <i>, and what ends
// them.
//
// Setting the same again costs nothing, so whoever shows a text may do it in every frame.
class TextBlock {
public:
    void Set(std::string_view text, const TextStyle& style, Vec2 area);
    Vec2 Size() const { return _size; }           // what the text takes up
    int Signs() const { return _signs; }          // visible ones, without tags and line breaks
    float FontSize() const { return _fontSize; }  // after shrinking

    // Only the first of them are drawn: for typewriters.
    int ShownSigns = INT_MAX;

    // The corner is the lower left one of the area that was set.
    void Draw(Painter& painter, Vec2 corner, const Look& look = {}) const;

    // Width and height that a text would like to have, in lines no wider than the given width.
    static Vec2 Measure(std::string_view text, const TextStyle& style, float width = 1e9f);

private:
    struct Sign;
    struct Line;
    void Layout();
    bool SetNumber();
    Vec2 Extent(const std::vector<Line>& lines) const;
    std::vector<Sign> Shape();
    std::vector<Line> Break(const std::vector<Sign>& signs) const;
    std::vector<Line> Fill(const std::vector<Sign>& signs, size_t first, size_t end, float room) const;
    std::vector<Line> Balance(const std::vector<Sign>& signs, const std::vector<Line>& full, float room) const;
    std::vector<Line> Phrase(const std::vector<Sign>& signs, const std::vector<Line>& full, float room,
                             bool balances) const;
    Line LineOf(const std::vector<Sign>& signs, size_t first, size_t end) const;
    void Shorten(std::vector<Sign>& signs, std::vector<Line>& lines) const;
    void Place(std::vector<Sign>& signs, const std::vector<Line>& lines);
    void AddQuads(const std::vector<Sign>& signs);

    std::string _text;
    TextStyle _style;
    Vec2 _area;
    uint32_t _changes = 0;

    std::vector<Quad> _quads;   // outlines, then the signs themselves
    std::vector<int> _numbers;  // of the sign that each quad of a layer shows
    Vec2 _size;
    int _signs = 0;
    float _fontSize = 0;
};
