#include "game/ui/screens/battle/hud/UIStick.h"

void UIStick::HideHint() {
    if (!_pointer) Show(false);
}

void UIStick::WhenDragged(const Touch& touch) {
    if (!Take(touch)) return;
    const Vec2 way = Rectangle().UnitsOf(touch.Position - touch.Start), direction = way.Normalized();
    DraggingObject->At = BeginObject->At + direction * std::min(way.Length(), Reach);
    WhenPoints.Execute(direction);
}

bool UIStick::Take(const Touch& touch) {
    if (_pointer) return _pointer == touch.Pointer;
    _pointer = touch.Pointer;
    DraggingObject->At = BeginObject->At = Rectangle().FromPixels(touch.Start) - Rectangle().Area().Center();
    Show(true);
    return true;
}

// Also when the finger is lost because the app pauses.
void UIStick::LetGo(const Touch& touch) {
    if (_pointer != touch.Pointer) return;
    _pointer.reset();
    Show(false);
    WhenReleased.Execute();
}

void UIStick::Show(bool isShown) {
    BeginObject->Object().SetActive(isShown);
    DraggingObject->Object().SetActive(isShown);
}
