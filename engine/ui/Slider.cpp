/*
 * Turns a finger's place into a value between Min and Max, and a value into the anchors of Fill
 * and Knob. Both ways end in SetValue, which fits the value before anything is drawn from it. Only
 * Follow, which finger input runs through, raises WhenMoved, and it compares the fitted value with
 * the one before.
 */
#include "engine/ui/Slider.h"

float Slider::Fitting(float value) const {
    if (Whole) value = std::round(value);
    // std::clamp needs its low end no higher than its high end; with Max below Min the value
    // becomes Min.
    return std::clamp(value, Min, std::max(Min, Max));
}

void Slider::SetRange(float min, float max) {
    Min = min;
    Max = max;
    SetValue(Value);
}

void Slider::SetValue(float value) {
    Value = Fitting(value);
    const float share = Share();
    if (Fill) (Vertical ? Fill->Anchor.Max.Y : Fill->Anchor.Max.X) = share;
    if (!Knob) return;
    if (Knob->Pivot.X == UIRect::Auto) Knob->Pivot = {0.5f, 0.5f};  // else it would wander with the anchor
    (Vertical ? Knob->Anchor.Min.Y : Knob->Anchor.Min.X) = share;
    (Vertical ? Knob->Anchor.Max.Y : Knob->Anchor.Max.X) = share;
}

// Easier to meet than to see: the knob and a thumb's width around the track count.
bool Slider::Touched(Vec2 point, const Rect& area) const { return area.Grown(22).Contains(point); }

void Slider::WhenDown(const Touch& touch) {
    if (_pointer >= 0) return;
    _pointer = touch.Pointer;
    Follow(touch);
}
void Slider::WhenUp(const Touch& touch) {
    if (touch.Pointer == _pointer) _pointer = -1;
}
void Slider::WhenDragged(const Touch& touch) { Follow(touch); }

void Slider::Follow(const Touch& touch) {
    if (touch.Pointer != _pointer) return;
    // The knob's anchors are shares of its parent, so the finger is measured there too. On a Whole
    // slider from 0 to 10, 200 units wide, 66 gives 3.3 and so 3; moving on to 68 gives 3 again
    // and stays silent.
    UIRect& range = Knob && Knob->Above() ? *Knob->Above() : Rectangle();
    const Rect area = range.Area();
    const Vec2 at = range.FromPixels(touch.Position) - area.Min();
    const float share = Vertical ? at.Y / area.Height : at.X / area.Width, before = Value;
    SetValue(Min + std::clamp(share, 0.f, 1.f) * (Max - Min));
    if (Value != before) WhenMoved.Execute(Value);
}
