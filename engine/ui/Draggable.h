#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

// A rectangle on which a Draggable of the same canvas can be let go.
class DropTarget final : public UIPart {
public:
    Ref<SceneObject> Hover;  // shown while one is held over it
    FIELDS(Hover)
};

// What one finger can move about. A piece of furniture moves itself and stays where it is let go; a slot stays in
// its row and lends out what it holds. Switched off, it leaves the finger to the list around it.
class Draggable final : public UIPart, public IDragged {
public:
    Ref<UIRect> Carried;  // goes with the finger, in front of the whole canvas, and comes back; none: itself
    Ref<UIRect> Area;     // which the pivot doesn't leave
    FIELDS(Carried, Area)

    ReactiveCommand<> WhenLifted, WhenMoved;
    // With the target under the finger, if there is one other than its own. Not when it is switched off meanwhile.
    ReactiveCommand<DropTarget*> WhenDropped;

    void WhenDragBegins(const Touch& touch) override;
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch& touch) override;

private:
    void WhenDisabled() override { _drag.End(); }
    UIRect& Moved() const { return Carried ? *Carried : Rectangle(); }
    bool IsHeldBy(const Touch& touch) const { return _drag.Active() && touch.Pointer == _pointer; }
    void Lift(UIRect& carried, Scope& drag);
    DropTarget* TargetAt(Vec2 pixels) const;
    void HoverOver(DropTarget* target);

    ScopeSlot _drag;
    int _pointer = 0;
    Vec2 _grip;  // pixels from the finger to the pivot
    Ref<DropTarget> _over;
};
