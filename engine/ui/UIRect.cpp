/*
 * Turns anchors, margins and sizes into an area and an object position. Questions such as Area or
 * Corners first run Settle, which climbs to the canvas and places one rectangle after another on
 * the way back down; a full layout goes through PlaceBelow. Both lead to PlaceIn or leave children
 * to a Layout. Measured sizes carry the number of the question they belong to, and SetRoot and
 * Settle raise it so that older ones no longer count.
 */
#include "engine/ui/UIRect.h"

#include "engine/base/Listed.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace {

struct NamedAnchors {
    std::string_view Name;
    Anchors Value;
};
constexpr float Half = 0.5f;
// Shares run from 0 at the left and lower edge to 1 at the right and upper one.
constexpr NamedAnchors anchorNames[] = {
    {"Center", {{Half, Half}, {Half, Half}}},
    {"Top", {{Half, 1}, {Half, 1}}},
    {"Bottom", {{Half, 0}, {Half, 0}}},
    {"Left", {{0, Half}, {0, Half}}},
    {"Right", {{1, Half}, {1, Half}}},
    {"TopLeft", {{0, 1}, {0, 1}}},
    {"TopRight", {{1, 1}, {1, 1}}},
    {"BottomLeft", {{0, 0}, {0, 0}}},
    {"BottomRight", {{1, 0}, {1, 0}}},
    {"Fill", {{0, 0}, {1, 1}}},
    {"FillTop", {{0, 1}, {1, 1}}},
    {"FillMiddle", {{0, Half}, {1, Half}}},
    {"FillBottom", {{0, 0}, {1, 0}}},
    {"FillLeft", {{0, 0}, {0, 1}}},
    {"FillCenter", {{Half, 0}, {Half, 1}}},
    {"FillRight", {{1, 0}, {1, 1}}},
};

// A few numbers in a list, each read as such.
bool ReadNumbers(const Json& from, FieldReader& reader, std::vector<float>& numbers) {
    if (!from.IsList()) return false;
    TypeOfField<std::vector<float>>::Get().Read(&numbers, from, reader);
    return true;
}

class AnchorsField final : public PlainField<Anchors> {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        auto& anchors = *static_cast<Anchors*>(field);
        std::vector<float> n;
        if (ReadNumbers(from, reader, n) && n.size() == 4) {
            anchors = {{n[0], n[1]}, {n[2], n[3]}};
            return;
        }
        const auto named = std::ranges::find(anchorNames, from.Text(), &NamedAnchors::Name);
        if (named != std::end(anchorNames))
            anchors = named->Value;
        else
            reader.Fault("'" + from.Write() + "' is no anchor; there are: " +
                         Listed(anchorNames, &NamedAnchors::Name) + ", or four numbers");
    }
};

class EdgesField final : public PlainField<Edges> {
public:
    void Read(void* field, const Json& from, FieldReader& reader) const override {
        auto& edges = *static_cast<Edges*>(field);
        std::vector<float> n;
        // A text goes this way too, and ReadJson judges it. One number becomes a pair, and a pair
        // is doubled below: [10, 20] ends as left 10, top 20, right 10, bottom 20.
        if (from.Type() == Json::Kind::Number || from.Type() == Json::Kind::Text) {
            float all = 0;
            ReadJson(all, from, reader);
            n = {all, all};
        } else {
            ReadNumbers(from, reader, n);
        }
        if (n.size() == 2) n = {n[0], n[1], n[0], n[1]};
        if (n.size() == 4)
            edges = {{n[0], n[1], n[2], n[3]}};
        else
            reader.Fault("'" + from.Write() +
                         "' is no number, [sides, top and bottom] or [left, top, right, bottom]");
    }
};

// Grows with every question that comes from outside: what was measured for an earlier one may have changed.
uint64_t question = 1;

}  // namespace

const FieldType& TypeOfField<Anchors>::Get() {
    static const AnchorsField type;
    return type;
}
const FieldType& TypeOfField<Edges>::Get() {
    static const EdgesField type;
    return type;
}

// --- What it consists of ---

UIRect& UIPart::Rectangle() const { return *UIRect::Of(Object()); }

// Null means a plain object without any part. A rectangle made here gets anchors from corner to
// corner, since the default ones meet in the middle.
UIRect* UIRect::Of(SceneObject& object) {
    if (auto* rect = object.Get<UIRect>()) return rect;
    if (!object.Get<UIPart>()) return nullptr;
    static constexpr ComponentKind kind = KindOf<UIRect>("Rect");  // clips ask for it by this name
    auto& rect = static_cast<UIRect&>(object.Add(kind));
    rect.Anchor = {{0, 0}, {1, 1}};
    return &rect;
}

// Components are only ever added, so their number tells whether all are known.
const UIRect::Parts& UIRect::AllParts() {
    int count = 0;
    Object().EachComponent([&](Component&) { count++; });
    if (count == _components) return _parts;
    _components = count;
    _parts = {};
    Object().EachComponent([this](Component& it) {
        if (auto* widget = dynamic_cast<Widget*>(&it)) _parts.Widgets.push_back(widget);
        if (auto* layout = dynamic_cast<Layout*>(&it)) _parts.Layout = layout;
        if (auto* canvas = dynamic_cast<Canvas*>(&it)) _parts.Canvas = canvas;
        if (auto* group = dynamic_cast<Group*>(&it)) _parts.Group = group;
        if (auto* mask = dynamic_cast<Mask*>(&it)) _parts.Mask = mask;
    });
    return _parts;
}

UIRect* UIRect::Above() const {
    for (SceneObject* at = Object().Parent(); at; at = at->Parent())
        if (UIRect* rect = Of(*at)) return rect;
    return nullptr;
}

// Brings two opposite corners into the space of each enabled mask above and stops at the first
// window they miss. Merely touching its edge counts as hidden.
bool UIRect::IsInSight() {
    for (SceneObject* at = Object().Parent(); at; at = at->Parent()) {
        UIRect* rect = at->Get<UIRect>();
        const Mask* mask = rect ? rect->AllParts().Mask : nullptr;
        if (!mask || !mask->Enabled()) continue;
        const Vec2 one = at->ToLocal(Object().ToWorld(_area.Min())).XY();
        const Vec2 other = at->ToLocal(Object().ToWorld(_area.Max())).XY();
        const Rect window = mask->Window();
        if (std::max(one.X, other.X) <= window.X || std::min(one.X, other.X) >= window.Max().X ||
            std::max(one.Y, other.Y) <= window.Y || std::min(one.Y, other.Y) >= window.Max().Y)
            return false;
    }
    return true;
}

bool UIRect::HasMoved() const {
    constexpr float aSlip = 40;  // units
    // From (0, 0) to (24, 32) is exactly 40 and doesn't count yet.
    return _move && (_placed - _stood).Length() > aSlip;
}

Canvas* UIRect::CanvasAbove() const { return Object().GetAbove<Canvas>(); }

// By axis, an omitted pivot is the middle of the anchors: Top gives (0.5, 1), so the rectangle
// hangs from its upper edge.
Vec2 UIRect::OwnPivot() const {
    const Vec2 middle = (Anchor.Min + Anchor.Max) * 0.5f;
    return {Pivot.X == Auto ? middle.X : Pivot.X, Pivot.Y == Auto ? middle.Y : Pivot.Y};
}

void Widget::ChangesFrom(bool wasActive) {
    // Noted only at the first change since the last picture. Content that goes from A to B and
    // back to A is therefore no news.
    if (!_change) _said = Says(wasActive);
    _change.Happens();
}

void Widget::Draw(Painter& painter) {
    painter.Place(Object().World());
    Paint(painter, Rectangle().Placed());
}

// --- Measuring and placing ---

Vec2 UIRect::WantedSize(float width, bool exactly) {
    // Anchors that lie apart set the width, so Size.X is ignored then. Otherwise a Size.X of 300
    // has a text measured at 300, even in a room of 672.
    exactly |= Anchor.Min.X != Anchor.Max.X;
    if (!exactly && Size.X != Auto) width = Size.X;
    for (const Measured& known : _measured)
        if (known.In == question && known.Width == width) return known.Size;

    Vec2 wanted;
    if (Size.X == Auto || Size.Y == Auto) {
        for (Widget* widget : AllParts().Widgets) {
            if (!widget->Enabled()) continue;
            const Vec2 size = widget->WantedSize(width);
            wanted = {std::max(wanted.X, size.X), std::max(wanted.Y, size.Y)};
        }
    }
    if (Size.X != Auto) wanted.X = Size.X;
    if (Size.Y != Auto) wanted.Y = Size.Y;
    // The newer of the two answers moves to the first place and this one takes the second, so the
    // oldest drops out.
    _measured[0] = std::exchange(_measured[1], {question, width, wanted});
    return wanted;
}

float UIRect::Length(float Vec2::* axis, float anchored, float wanted) {
    if (Anchor.Min.*axis != Anchor.Max.*axis) {
        _stretched.*axis = 1;
        return anchored + _beyond.*axis;
    }
    if (Size.*axis != Auto) return Size.*axis;
    // Once anchors have given the size, nothing is left when they meet: 0, and not what the
    // content wants.
    return _stretched.*axis ? 0 : wanted;
}

// Top with At (0, -20) and Size (680, 120), in an area from (-360, -640) to (360, 640): both
// anchors lie at (0, 640), the object goes to (0, 620), and its area starts at (-340, -120).
void UIRect::PlaceIn(const Rect& all, Vec2 given) {
    const Rect room = Margin.Inside(all);
    const Vec2 low = room.Min() + Anchor.Min * room.Size(), high = room.Min() + Anchor.Max * room.Size();
    const Vec2 pivot = OwnPivot(), anchored = high - low;

    // A text becomes as high as its width makes it.
    const bool wide = Anchor.Min.X != Anchor.Max.X, tall = Anchor.Min.Y != Anchor.Max.Y;
    const bool measures =
        (given.X == Auto && !wide && Size.X == Auto) || (given.Y == Auto && !tall && Size.Y == Auto);
    const float widest = given.X != Auto ? given.X : wide ? anchored.X : room.Width;
    const Vec2 wanted = measures ? WantedSize(widest, given.X != Auto) : Vec2{};

    Vec2 size{Length(&Vec2::X, anchored.X, wanted.X), Length(&Vec2::Y, anchored.Y, wanted.Y)};
    Vec2 anchor{Lerp(low.X, high.X, pivot.X), Lerp(low.Y, high.Y, pivot.Y)};
    // A given size overrules anchors and Size, and on that axis the rectangle starts at the low
    // edge of the room. At still shifts it from there.
    if (given.X != Auto) {
        size.X = given.X;
        anchor.X = room.X + pivot.X * size.X;
    }
    if (given.Y != Auto) {
        size.Y = given.Y;
        anchor.Y = room.Y + pivot.Y * size.Y;
    }

    // Whoever has moved the object itself has moved the rectangle.
    SceneObject& object = Object();
    const Vec3 found = object.LocalPosition();
    // _placed still holds what was written last time. Overwritten earlier, it could no longer show
    // that the object was moved from outside.
    if (found.XY() != _placed) At = found.XY() - anchor;
    if (_placed != anchor + At) {
        // Several moves between two pictures keep the first starting point, so it is noted before
        // Happens.
        if (!_move) _stood = _placed;
        _move.Happens();
    }
    _placed = anchor + At;
    object.SetLocalPosition({_placed, found.Z});
    _area = {-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y};
    _anchored = anchored;
}

void UIRect::SetRoot(Vec2 size) {
    question++;
    const Vec2 pivot = OwnPivot();
    _area = {-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y};
    _anchored = size;
}

void UIRect::PlaceBelow() {
    Layout* layout = AllParts().Layout;
    if (layout && !layout->Enabled()) layout = nullptr;
    // Comes before the loop, since the children's own PlaceBelow works with the areas they are
    // given here.
    if (layout) layout->Place(_area);
    const auto place = [&](auto& self, SceneObject& parent) -> void {
        for (SceneObject& child : parent.Children()) {
            if (!child.ActiveSelf()) continue;
            UIRect* rect = Of(child);
            if (!rect) {
                self(self, child);  // a plain object is a folder: what it holds is placed as if it were not there
                continue;
            }
            // A rectangle inside a folder isn't the layout's and gets the whole area. Settle makes
            // the same distinction; if the two disagreed, a rectangle would jump between a
            // question and a layout.
            if (!(layout && rect->InLayout && &parent == &Object())) rect->PlaceIn(_area);
            rect->PlaceBelow();
        }
    };
    place(place, Object());
}

// Brings this one's place up to date, from the canvas down.
void UIRect::Settle() {
    // The one above comes first, because PlaceIn needs its finished area. A canvas without a host
    // ends the climb; without any canvas the topmost rectangle gets an empty room. A hidden object
    // is not left to the layout but put into the whole area, so it can still be asked for its
    // size.
    const auto settle = [](auto& self, UIRect& rect) -> void {
        Canvas* canvas = rect.Get<Canvas>();
        UIRect* above = rect.Above();
        if (canvas && !canvas->Host()) return canvas->SizeRoot();
        if (!above) return rect.PlaceIn({});
        self(self, *above);
        Layout* layout = above->AllParts().Layout;
        if (layout && layout->Enabled() && rect.InLayout && rect.Object().ActiveSelf() &&
            rect.Object().Parent() == &above->Object())
            layout->Place(above->_area);
        else
            rect.PlaceIn(above->_area);
    };
    question++;  // also without a canvas
    settle(settle, *this);
}

// --- Questions from outside ---

Rect UIRect::Area() {
    Settle();
    return _area;
}
Vec2 UIRect::LaidOutSize() { return Area().Size(); }

Vec2 UIRect::OwnSize() {
    Settle();
    return _area.Size() - _anchored;
}

// Each axis is stored where Length looks for it. Nothing moves until the next layout or question.
void UIRect::SetOwnSize(Vec2 size) {
    (Anchor.Min.X != Anchor.Max.X ? _beyond : Size).X = size.X;
    (Anchor.Min.Y != Anchor.Max.Y ? _beyond : Size).Y = size.Y;
}

std::array<Vec3, 4> UIRect::Corners() {
    Settle();
    const Vec2 low = _area.Min(), high = _area.Max();
    // Taken after Settle, which may have moved this object or one above it.
    const Matrix& world = Object().World();
    return {world.Point(low), world.Point({low.X, high.Y}), world.Point(high), world.Point({high.X, low.Y})};
}

Vec3 UIRect::Center() {
    Settle();
    return Object().ToWorld(_area.Center());
}

Vec2 UIRect::FromPixels(Vec2 pixels) {
    Settle();
    Canvas* canvas = CanvasAbove();
    return canvas ? Object().ToLocal(canvas->ToWorld(pixels)).XY() : Vec2{};
}
Vec2 UIRect::ToPixels(Vec2 point) {
    Settle();
    Canvas* canvas = CanvasAbove();
    return canvas ? canvas->ToPixels(Object().ToWorld(point)) : Vec2{};
}

Vec2 UIRect::UnitsOf(Vec2 pixels) const {
    Canvas* canvas = CanvasAbove();
    return canvas ? pixels / canvas->PixelsOfUnit() : pixels;
}

void UIRect::SetAnchor(Anchors anchor) {
    Settle();
    const Vec2 size = _area.Size(), pivot = OwnPivot();
    // An omitted pivot would follow the new anchors and shift the rectangle, so it is fixed at its
    // present value.
    Pivot = pivot;
    Anchor = anchor;
    UIRect* above = Above();
    const Rect room = Margin.Inside(above ? above->_area : Rect());
    const Vec2 low = room.Min() + anchor.Min * room.Size(), high = room.Min() + anchor.Max * room.Size();
    // Anchor has to be set by now, because SetOwnSize chooses by it. A width of 100 between
    // anchors 720 apart is stored as -620, and Length adds the 720 again.
    SetOwnSize(size - (high - low));
    // With the same anchor point as in PlaceIn, the next placing arrives at _placed again and
    // notes no move.
    At = _placed - Vec2{Lerp(low.X, high.X, pivot.X), Lerp(low.Y, high.Y, pivot.Y)};
}
