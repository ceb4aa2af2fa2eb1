/*
 * Takes stock of what the canvases show at one moment, as flat lists of texts, pictures, targets
 * and popups with their places in pixels. The constructor brings the layout up to date and starts
 * one walk for each canvas. A walk hands alpha, mask window and excuses down by value, so a branch
 * can't affect its siblings. What belongs to the canvas in question gets a rising number and is
 * sorted into the lists.
 */
#include "game/ui/framework/check/Sight.h"

#include "engine/ui/Canvases.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"
#include "engine/world/SceneView.h"
#include "game/ui/framework/widgets/Display.h"

namespace {

constexpr float Leading = 0.2f;  // of a text's size: free above and below its signs

// Takes the smaller corner and the absolute distance, so a mirrored object still gets a positive
// width and height. The object needs a canvas above it.
Rect InPixels(SceneObject& object, const Rect& area) {
    Canvas& canvas = *object.GetAbove<Canvas>();
    const Vec2 one = canvas.ToPixels(object.ToWorld(area.Min())),
               other = canvas.ToPixels(object.ToWorld(area.Max()));
    return {std::min(one.X, other.X), std::min(one.Y, other.Y), std::abs(one.X - other.X),
            std::abs(one.Y - other.Y)};
}

}  // namespace

Rect Sight::Thing::Visible() const { return Area.Common(Window); }

bool Sight::Picture::IsWhite() const {
    return !Widget->Sprite && !Widget->Hole && !Widget->Colors && Widget->Tint == Color();
}

// Each canvas is walked from its root, since what stands above it holds for it too.
Sight::Sight(const SceneObject* view) : _view(view) {
    SceneView::Current().BeforeDrawing.Execute();
    Canvases::Current().LayOut();
    // A root with one nested canvas is walked twice: the first walk adds what lies on the root
    // itself and stops at the nested one, the second passes through the root and adds what lies on
    // the nested one.
    for (const Canvas* sheet : Canvases::Current().All())
        if (const Canvas& root = sheet->Root(); root.Mode != eCanvasMode::World)
            Walk(root.Object(), {.Window = {-1e4f, -1e4f, 2e4f, 2e4f}, .IsAsked = !view}, *sheet);
}

void Sight::Walk(SceneObject& object, Thing thing, const Canvas& sheet) {
    thing.Object = &object;
    thing.IsAsked |= &object == _view;
    if (const auto* meant = object.Get<OnPurpose>())
        for (const eLookRule rule : meant->Breaks) thing.Excused |= 1u << int(rule);
    if (auto* rect = object.Get<UIRect>()) {
        const UIRect::Parts& parts = rect->AllParts();
        if (parts.Canvas && thing.Sheet == &sheet) return;  // has a turn of its own
        if (parts.Canvas) thing.Sheet = parts.Canvas;
        if (parts.Group && parts.Group->Enabled()) thing.Alpha *= parts.Group->Alpha;
        if (parts.Mask && parts.Mask->Enabled())
            thing.Window = thing.Window.Common(InPixels(object, parts.Mask->FullWindow()));
        thing.Scrolls |= object.Get<ScrollView>() || object.Get<RecycledList>();
        // Leaves out the children too, since alpha is multiplied on the way down: groups of 0.5
        // and 0.5 give 0.25, but below 0 nothing can show again.
        if (thing.Alpha <= 0) return;
        thing.Area = InPixels(object, rect->Placed());
        if (thing.Sheet == &sheet) Add(thing);
    }
    for (SceneObject& child : object.Children())
        if (child.ActiveSelf()) Walk(child, thing, sheet);
}

void Sight::Add(Thing thing) {
    SceneObject& object = *thing.Object;
    thing.Number = _count++;
    if (auto* text = object.Get<UIText>(); text && text->Enabled()) AddText(thing, *text);
    // Stands after the text, whose signs may run out of the rectangle and be seen although the
    // rectangle itself is not. AddText makes its own test with their area.
    if (IsEmpty(thing.Visible())) return;
    if (auto* image = object.Get<UIImage>(); image && image->Enabled() && image->Tint.A > 0)
        Pictures.push_back({thing, image});
    if (object.Get<PopIn>()) Popups.push_back(thing);
    object.EachComponent([&](Component& it) {
        if (it.Enabled() && dynamic_cast<IPressed*>(&it)) Targets.push_back(thing);
    });
}

void Sight::AddText(const Thing& thing, UIText& text) {
    if (text.Tint.A <= 0 || text.Shown().empty()) return;
    const Rect room = text.Rectangle().Placed();
    const TextStyle& style = text.FullStyle();
    TextBlock block;
    block.Set(text.Shown(), style, room.Size());
    const Vec2 free = room.Size() - block.Size();
    const float leading = Leading * block.FontSize();
    // An Align of 0, 1 or 2 puts none, half or all of the free width to the left. Row counts from
    // the top, hence 1 minus its half. At size 30 the leading takes 6 off above and below.
    const Rect signs{room.X + free.X * float(style.Align) / 2,
                     room.Y + free.Y * (1 - float(style.Row) / 2) + leading, block.Size().X,
                     block.Size().Y - 2 * leading};

    Text seen{thing, &text};
    seen.Area = InPixels(*thing.Object, signs);
    // The scale is measured by a square of 100: if it covers 50 x 50 pixels, the ratio of the
    // diagonals is 0.5, and size 26 counts as 13.
    seen.Size =
        block.FontSize() * InPixels(*thing.Object, {0, 0, 100, 100}).Size().Length() / Vec2{100, 100}.Length();
    // Less than one unit too wide is let pass. In height the empty leading may hang over on both
    // sides, 12 units in all at size 30.
    seen.Fits = free.X > -1 && free.Y > -2 * leading;
    if (!IsEmpty(seen.Visible())) Texts.push_back(seen);
}
