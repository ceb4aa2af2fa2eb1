#pragma once

#include "engine/ui/Scroller.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

// Shows a part of something larger, which the player pushes about. Whoever moves the content itself scrolls, too.
class ScrollView final : public Widget, public IScrolled {
public:
    Ref<UIRect> Content;
    bool Horizontal = false, Vertical = true;
    bool Elastic = true;
    SpriteRef Thumb;  // at the right edge, while there is more above or below
    float Fade = 40;  // units, at an edge beyond which it goes on; not when it moves both ways, as a map does
    FIELDS(Content, Horizontal, Vertical, Elastic, Thumb, Fade)

    // 0 to 1 for each direction, from the lower left: (0, 1) shows the beginning.
    Vec2 Position();
    void SetPosition(Vec2 position);
    void GlideTo(Vec2 position, float seconds);  // a newer one takes its place
    // Where a point of the content, from its lower left corner, or a thing inside it is in the middle. A direction
    // in which all can be seen stays as it is.
    Vec2 PositionOf(Vec2 point);
    Vec2 PositionOf(UIRect& thing);

    void Paint(Painter& painter, const Rect& area) override;
    Vec2 WantedSize(float width) override;  // all of the content's height
    bool Touched(Vec2 point, const Rect& area) const override { return area.Contains(point); }
    void WhenDragBegins(const Touch& touch) override;
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch& touch) override;
    void WhenWheelTurns(Vec2 notches) override;
    bool MovesAlong(Vec2 way) const override;
    bool Catch() override;

protected:
    void WhenCreated() override;
    void Update() override;

private:
    template <class Do>
    void EachWay(Do&& act);  // that there is something to scroll in
    void Look();
    void Show();

    Scroller _x, _y;  // units hidden at the left and at the top
    double _lookedX = 0, _lookedY = 0;
    int _pointer = -1;
};
