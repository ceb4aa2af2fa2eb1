/*
 * Turns the drag of one finger into a direction, with the stick appearing where the finger came
 * down. Until the first drag it also stands at its home place as a hint.
 */
#include "game/ui/screens/battle/hud/UIStick.h"

void UIStick::HideHint() {
    _isHint = false;
    if (!_pointer) Show(false);
}

void UIStick::WhenDragged(const Touch& touch) {
    if (!Take(touch)) return;
    _isHint = false;
    const Vec2 way = Rectangle().UnitsOf(touch.Position - touch.Start), direction = way.Normalized();
    // Reach limits the knob alone; listeners get the direction without the length of the drag.
    DraggingObject->At = BeginObject->At + direction * std::min(way.Length(), Reach);
    WhenPoints.Execute(direction);
}

bool UIStick::Take(const Touch& touch) {
    // While one finger holds the stick, others are ignored.
    if (_pointer) return _pointer == touch.Pointer;
    _pointer = touch.Pointer;
    // Must come before the next line, which moves the stick to the finger.
    if (_isHint) _home = BeginObject->At;
    DraggingObject->At = BeginObject->At = Rectangle().FromPixels(touch.Start) - Rectangle().Area().Center();
    Show(true);
    return true;
}

// Also when the finger is lost because the app pauses.
void UIStick::LetGo(const Touch& touch) {
    if (_pointer != touch.Pointer) return;
    _pointer.reset();
    if (_isHint) DraggingObject->At = BeginObject->At = _home;
    Show(_isHint);
    WhenReleased.Execute();
}

void UIStick::Show(bool isShown) {
    BeginObject->Object().SetActive(isShown);
    DraggingObject->Object().SetActive(isShown);
}
