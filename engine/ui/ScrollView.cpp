/*
 * Scrolls a content rectangle behind a mask, with one scroller for each direction that counts the
 * units hidden at the left or the top. Look reads the content's place and size into the scrollers,
 * something moves them, and Show shifts the content by the difference. Update goes this way each
 * frame and so does a jump by code, while a drag pushes the scrollers and calls Show alone. The
 * last known places, _lookedX and _lookedY, link the two halves and reveal when something else has
 * moved the content.
 */
#include "engine/ui/ScrollView.h"

#include "engine/ui/Canvas.h"

void ScrollView::WhenCreated() {
    if (!Get<Mask>()) Object().Add<Mask>();
}

// Leaves out a direction that is switched off or has nothing hidden, so act may divide by High. It
// must take the scroller by reference, since callers tell the directions apart by address.
template <class Do>
void ScrollView::EachWay(Do&& act) {
    if (Horizontal && _x.High > 0) act(_x);
    if (Vertical && _y.High > 0) act(_y);
}

// Where the content is now, and how far it can go.
void ScrollView::Look() {
    if (!Content) return;
    const Rect view = Rectangle().Area(), own = Content->Area();
    const SceneObject& object = Content->Object();
    const Vec2 scale = object.LocalScale().XY();
    const Vec2 low = object.LocalPosition().XY() + own.Min() * scale, size = own.Size() * scale;
    const auto look = [this](Scroller& scroller, double& looked, double place, double hidden, double room) {
        scroller.High = std::max(0.0, hidden);
        scroller.Room = room;
        scroller.Elastic = Elastic;
        // A larger difference means that something other than Show moved the content, so the
        // scroller gives way and takes that place.
        if (std::abs(place - looked) > 0.01) scroller.Jump(place);
        looked = place;
    };
    look(_x, _lookedX, view.X - low.X, size.X - view.Width, view.Width);
    // Content 2000 high in a view of 600 has 1400 hidden. Moved up by 300, its top is 300 above
    // the view's, and that is the position.
    look(_y, _lookedY, low.Y + size.Y - view.Max().Y, size.Y - view.Height, view.Height);
}

void ScrollView::Show() {
    if (!Content) return;
    // Gives only the change since the last look, so whatever else set At is kept. Content scrolled
    // by 1400 that now fits yields -1400 and returns to the start.
    const auto way = [](Scroller& scroller, double& looked) {
        // What has shrunk until it fits comes back into view.
        if (scroller.High == 0) scroller.Jump(std::min(looked, 0.0));
        return float(scroller.Position - std::exchange(looked, scroller.Position));
    };
    if (Horizontal) Content->At.X -= way(_x, _lookedX);
    if (Vertical) Content->At.Y += way(_y, _lookedY);
    if (auto* mask = Get<Mask>())
        mask->FadeTowards((Horizontal ? _x : _y).Hidden(Horizontal), Horizontal && Vertical ? 0 : Fade);
}

void ScrollView::Update() {
    Look();
    const double seconds = FrameLoop::Current().Delta(Clock::Real);
    EachWay([&](Scroller& way) { way.Step(seconds); });
    Show();
}

Vec2 ScrollView::WantedSize(float width) { return {0, Content ? Content->WantedSize(width).Y : 0}; }

void ScrollView::Paint(Painter& painter, const Rect& area) {
    constexpr float width = 8;
    if (!Thumb || _y.High < 1) return;
    // The thumb is to the view as the view is to the content: 600 * 600 / 2000 = 180.
    const float height = area.Height * area.Height / (area.Height + float(_y.High));
    const float above = float(_y.Position / _y.High) * (area.Height - height);
    painter.Draw(*Thumb, {area.Max().X - width, area.Max().Y - above - height, width, height},
                 {.Mode = eSpriteMode::Sliced});
}

// --- By code ---

Vec2 ScrollView::Position() {
    Look();
    const auto share = [](const Scroller& it) { return it.High > 0 ? float(it.Position / it.High) : 0; };
    return {share(_x), 1 - share(_y)};
}

void ScrollView::SetPosition(Vec2 position) { GlideTo(position, 0); }

void ScrollView::GlideTo(Vec2 position, float seconds) {
    Look();
    EachWay([&](Scroller& way) {
        // Positions count Y from the bottom and scrollers from the top: 0.25 of 1400 becomes 1050.
        way.Glide((&way == &_x ? position.X : 1 - position.Y) * way.High, seconds, eEase::OutQuad);
    });
    Show();
}

Vec2 ScrollView::PositionOf(Vec2 point) {
    Vec2 position = Position();
    if (!Content) return position;
    const Vec2 view = Rectangle().LaidOutSize(), scale = Content->Object().LocalScale().XY();
    const auto share = [](float place, float room, double hidden) {
        // Brings the point to the middle of the view: 1000 of 2000 gives (1000 - 300) / 1400 =
        // 0.5.
        return std::clamp((place - room / 2) / float(hidden), 0.f, 1.f);
    };
    if (Horizontal && _x.High > 0) position.X = share(point.X * scale.X, view.X, _x.High);
    if (Vertical && _y.High > 0) position.Y = share(point.Y * scale.Y, view.Y, _y.High);
    return position;
}

Vec2 ScrollView::PositionOf(UIRect& thing) {
    if (!Content) return Position();
    const Vec3 middle = thing.Center();
    return PositionOf(Content->Object().ToLocal(middle).XY() - Content->Area().Min());
}

// --- By hand ---

bool ScrollView::MovesAlong(Vec2 way) const {
    const bool sideways = std::abs(way.X) > std::abs(way.Y);
    return sideways ? Horizontal && _x.High > 0 : Vertical && _y.High > 0;
}

bool ScrollView::Catch() {
    bool moved = false;
    if (_pointer < 0)
        EachWay([&](Scroller& way) {
            // Asked before Jump, which ends the movement.
            moved |= !way.Resting();
            way.Jump(way.Position);
        });
    return moved;
}

void ScrollView::WhenDragBegins(const Touch& touch) {
    if (_pointer >= 0) return;  // one finger at a time
    _pointer = touch.Pointer;
    EachWay([](Scroller& way) { way.Grab(); });
}

void ScrollView::WhenDragged(const Touch& touch) {
    if (touch.Pointer != _pointer) return;
    const Vec2 moved = Rectangle().UnitsOf(touch.Delta);
    EachWay([&](Scroller& way) { way.Push(&way == &_x ? -moved.X : moved.Y); });
    Show();
}

void ScrollView::WhenDragEnds(const Touch& touch) {
    if (touch.Pointer != _pointer) return;
    _pointer = -1;
    EachWay([](Scroller& way) { way.Release(); });
}

void ScrollView::WhenWheelTurns(Vec2 notches) {
    EachWay([&](Scroller& way) { way.Turn(&way == &_x ? notches.X : -notches.Y); });
}
