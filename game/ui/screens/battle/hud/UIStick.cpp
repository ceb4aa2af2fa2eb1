#include "game/ui/screens/battle/hud/UIStick.h"

void UIStick::WhenDragBegins(const Touch& touch) {
    if (_pointer) return;
    _pointer = touch.Pointer;
    BeginObject->At = Rectangle().FromPixels(touch.Start) - Rectangle().Area().Center();
    Show(true);
}

void UIStick::WhenDragged(const Touch& touch) {
    if (_pointer != touch.Pointer) return;
    const Vec2 way = Rectangle().UnitsOf(touch.Position - touch.Start), direction = way.Normalized();
    DraggingObject->At = BeginObject->At + direction * std::min(way.Length(), Reach);
    WhenPoints.Execute(direction);
}

// Also when the finger is lost because the app pauses.
void UIStick::WhenDragEnds(const Touch& touch) {
    if (_pointer != touch.Pointer) return;
    _pointer.reset();
    Show(false);
    WhenReleased.Execute();
}

void UIStick::Show(bool isShown) {
    BeginObject->Object().SetActive(isShown);
    DraggingObject->Object().SetActive(isShown);
}
