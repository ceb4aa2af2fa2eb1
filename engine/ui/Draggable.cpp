/*
 * Lets one finger carry a rectangle and tells where it was let go. The drag lives in a scope: what
 * has to be undone, the highlight of a target and the place of a borrowed rectangle, is registered
 * at its start and runs however it ends, by the finger or by switching off. While it lasts,
 * WhenDragged moves the pivot, keeps it in its area and lights up the target under the finger.
 */
#include "engine/ui/Draggable.h"

#include <algorithm>
#include <ranges>

#include "engine/ui/Canvas.h"

void Draggable::WhenDragBegins(const Touch& touch) {
    if (_drag.Active()) return;  // another finger has it
    Scope& drag = _drag.Renew(Life());
    _pointer = touch.Pointer;
    // With the pivot at x 100 and the finger put down at 80, 20 is added to each later position,
    // so nothing jumps.
    _grip = Moved().ToPixels({}) - touch.Start;
    drag.WhenEnds([this] { HoverOver(nullptr); });
    if (Carried) Lift(*Carried, drag);
    WhenLifted.Execute();
}

void Draggable::Lift(UIRect& carried, Scope& drag) {
    SceneObject& object = carried.Object();
    const Anchors anchor = carried.Anchor;
    carried.SetAnchor({});  // so that it keeps its size under another parent
    drag.WhenEnds(
        [rect = Ref(carried), home = Ref(*object.Parent()), index = object.Index(), at = carried.At, anchor] {
            if (!rect) return;
            // Its old parent is gone, so there is nowhere to return to.
            if (!home) return rect->Object().Destroy();
            rect->Object().SetParent(home.Get(), KeepPlace::World);
            rect->Object().SetIndex(index);
            rect->Area();  // takes note of the place where it was found, which is then given up
            rect->At = at;
            rect->SetAnchor(anchor);
        });
    object.SetParent(&carried.CanvasAbove()->Object(), KeepPlace::World);
}

void Draggable::WhenDragged(const Touch& touch) {
    if (!IsHeldBy(touch)) return;
    UIRect& room = Area ? *Area : *Moved().Above();
    Vec2 place = room.FromPixels(touch.Position + _grip);
    if (Area) {
        const Rect area = room.Area();
        place = {std::clamp(place.X, area.X, area.X + area.Width),
                 std::clamp(place.Y, area.Y, area.Y + area.Height)};
    }
    Moved().Object().SetPosition(room.Object().ToWorld({place, 0}));
    Moved().Area();  // so that its At tells the new place
    HoverOver(TargetAt(touch.Position));
    WhenMoved.Execute();
}

void Draggable::WhenDragEnds(const Touch& touch) {
    if (!IsHeldBy(touch)) return;
    // Ended first, so that whoever hears of the drop finds the carried rectangle back at home.
    _drag.End();
    WhenDropped.Execute(TargetAt(touch.Position));
}

DropTarget* Draggable::TargetAt(Vec2 pixels) const {
    const auto targets = Rectangle().CanvasAbove()->Object().GetAllBelow<DropTarget>();
    for (DropTarget* target : std::views::reverse(targets)) {
        if (!target->Active() || &target->Object() == &Object()) continue;
        UIRect& rect = target->Rectangle();
        if (rect.Area().Contains(rect.FromPixels(pixels))) return target;
    }
    return nullptr;
}

void Draggable::HoverOver(DropTarget* target) {
    if (_over && _over->Hover) _over->Hover->SetActive(false);
    _over = target;
    if (_over && _over->Hover) _over->Hover->SetActive(true);
}
