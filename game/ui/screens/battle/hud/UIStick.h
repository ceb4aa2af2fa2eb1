#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

// A stick that comes to where a finger goes down on this area. One finger holds it at a time.
class UIStick final : public UIPart, public IDragged {
public:
    Ref<UIRect> BeginObject, DraggingObject;  // its ring and its knob, both held by the middle of the area
    float Reach = 60;
    FIELDS(BeginObject, DraggingObject, Reach)

    ReactiveCommand<Vec2> WhenPoints;  // of length 1 or none, for as long as it is held
    ReactiveCommand<> WhenReleased;

    void WhenDragBegins(const Touch& touch) override;
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch& touch) override;

private:
    void Show(bool isShown);

    std::optional<int> _pointer;
};
