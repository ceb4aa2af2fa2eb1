#pragma once

#include <array>

#include "engine/animation/IImplying.h"
#include "engine/base/fields/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Unseen.h"

class Canvas;
class Group;
class Layout;
class Mask;
class Painter;
class UIRect;
class Widget;

// A component that needs a rectangle beside it. On an object without one it fills what lies above.
class UIPart : public Component, public IImplying {
public:
    UIRect& Rectangle() const;
    void AddImplied() final { Rectangle(); }
};

// Where a rectangle holds on to its parent's, as shares of it from the lower left. In templates a name (Center,
// Top, BottomLeft, Fill, FillTop for the whole width along the upper edge, FillMiddle, FillCenter for the whole
// height) or four numbers.
struct Anchors {
    Vec2 Min{0.5f, 0.5f}, Max{0.5f, 0.5f};
    constexpr bool operator==(const Anchors&) const = default;
};
template <>
struct TypeOfField<Anchors> {
    static const FieldType& Get();
};

// Distances to the edges. In templates one number for all, [sides, top and bottom], or [left, top, right, bottom].
struct Edges : Borders {
    constexpr Vec2 Both() const { return {Left + Right, Top + Bottom}; }
    constexpr Rect Inside(const Rect& area) const {
        return {area.X + Left, area.Y + Bottom, area.Width - Left - Right, area.Height - Top - Bottom};
    }
};
template <>
struct TypeOfField<Edges> {
    static const FieldType& Get();
};

// The place and size of something on a canvas, seen from the rectangle above it:
//
//     "Rect": {"Anchor": "Top", "At": [0, -20], "Size": [680, 120]}
//     "Rect": {"Anchor": "Fill", "Margin": 24}
//
// A size that is left out is what the content wants: the picture's, the text's, the sum of a row. All of it may be
// changed at any time, also while hidden; whoever asks for a result gets it as it is now.
class UIRect final : public Component {
public:
    static constexpr float Auto = -1e9f;

    Anchors Anchor;
    Vec2 Pivot{Auto, Auto};  // the point of the own area that stands on the anchor; left out: the anchor's share
    Vec2 At;                 // from the anchor to the pivot; inside a row or column: moved from its place
    Vec2 Size{Auto, Auto};   // where the anchors give none
    Edges Margin;            // kept free around it
    float Grow = 0;          // its part of the room that is left in a row or column
    bool InLayout = true;    // false: rows, columns and grids leave it alone
    FIELDS(Anchor, Pivot, At, Size, Alias(Size.X, "Width"), Alias(Size.Y, "Height"), Margin, Grow, InLayout,
           _placed, _beyond, _stretched)

    Vec2 LaidOutSize();
    Rect Area();  // seen from its own object
    // What its size has beyond that of the anchors: all of it where these meet.
    Vec2 OwnSize();
    void SetOwnSize(Vec2 size);
    std::array<Vec3, 4> Corners();  // in the world, clockwise from the lower left
    Vec3 Center();                  // in the world
    // Seen from here, of a point in pixels from the lower left of the screen.
    Vec2 FromPixels(Vec2 pixels);
    Vec2 ToPixels(Vec2 point);
    Vec2 UnitsOf(Vec2 pixels) const;  // of a way on the screen

    // The same place and size, held on to by other anchors.
    void SetAnchor(Anchors anchor);
    // As of the last layout: no mask above it hides all of it.
    bool IsInSight();
    // It stands elsewhere than the player sees it, and further away than a finger misses.
    bool HasMoved() const;
    UIRect* Above() const;
    Canvas* CanvasAbove() const;

    // --- For layouts, widgets and canvases ---
    // In a room of this width, or with exactly this width. Without margins.
    Vec2 WantedSize(float width, bool exactly = false);
    // Into a room, with a size of its own or, by axis, a given one.
    void PlaceIn(const Rect& room, Vec2 given = {Auto, Auto});
    void PlaceBelow();
    void SetRoot(Vec2 size);
    const Rect& Placed() const { return _area; }  // of the last layout
    Vec2 OwnPivot() const;
    struct Parts {
        std::vector<Widget*> Widgets;
        ::Layout* Layout = nullptr;
        ::Canvas* Canvas = nullptr;
        ::Group* Group = nullptr;
        ::Mask* Mask = nullptr;
    };
    const Parts& AllParts();
    static UIRect* Of(SceneObject& object);  // made when a part needs one

private:
    void Settle();
    float Length(float Vec2::* axis, float anchored, float wanted);

    Rect _area;
    Vec2 _placed;  // who finds the object elsewhere keeps that place
    Unseen _move;
    Vec2 _stood;  // in the last picture
    struct Measured {
        uint64_t In = 0;  // answers hold for one question from outside
        float Width = 0;
        Vec2 Size;
    };
    Measured _measured[2];  // rows ask for two widths
    Vec2 _anchored;
    Vec2 _beyond;     // of a size that anchors give
    Vec2 _stretched;  // 1: anchors gave the size; when they meet, none is left
    int _components = 0;
    Parts _parts;
};

// What an object looks like on a canvas, inside the rectangle beside it.
class Widget : public UIPart {
public:
    void Draw(Painter& painter) final;
    // Into the rectangle, seen from the object.
    virtual void Paint(Painter&, const Rect&) {}
    // Measured for texts that must not become wider.
    virtual Vec2 WantedSize(float) { return {}; }
    // Whether a finger on this point meets it.
    virtual bool Touched(Vec2, const Rect&) const { return false; }

    // It has come, gone or got something else to say, and the player hasn't seen that yet.
    bool IsNews() const { return _change && Says(Active()) != _said; }

protected:
    // Told before the content changes.
    void Changes() { ChangesFrom(Active()); }
    virtual size_t Content() const { return 1; }  // stands for what it says; never 0
    void WhenEnabled() override { ChangesFrom(false); }
    void WhenDisabled() override { ChangesFrom(true); }

private:
    size_t Says(bool isActive) const { return isActive ? Content() : 0; }
    void ChangesFrom(bool wasActive);
    Unseen _change;
    size_t _said = 0;  // in the last picture
};
