#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

// A stick that comes to where a finger goes down on this area. One finger holds it at a time; when that
// lifts, another one that is down takes over.
class UIStick final : public UIPart, public IPressed, public IDragged {
public:
    Ref<UIRect> BeginObject, DraggingObject;  // its ring and its knob, both held by the middle of the area
    float Reach = 60;
    FIELDS(BeginObject, DraggingObject, Reach)

    ReactiveCommand<Vec2> WhenPoints;  // of length 1 or none, for as long as it is held
    ReactiveCommand<> WhenReleased;

    // Until it first points somewhere, it shows where its template has it, also after a mere tap.
    void HideHint();

    void WhenDown(const Touch& touch) override { Take(touch); }
    void WhenUp(const Touch& touch) override { LetGo(touch); }
    void WhenDragBegins(const Touch& touch) override { WhenDragged(touch); }  // it may lie still from then on
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch& touch) override { LetGo(touch); }

private:
    bool Take(const Touch& touch);  // false when another finger has it
    void LetGo(const Touch& touch);
    void Show(bool isShown);

    std::optional<int> _pointer;
    bool _isHint = true;
    Vec2 _home;
};
