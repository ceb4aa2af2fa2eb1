#pragma once

#include "engine/base/Reactive.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIRect.h"

// A value that the player chooses with a finger. What code sets is silent.
class Slider : public Widget, public IPressed, public IDragged {
public:
    float Min = 0, Max = 1, Value = 0;
    bool Whole = false;  // whole numbers only
    bool Vertical = false;
    Ref<UIRect> Fill;  // reaches as far as the value
    Ref<UIRect> Knob;  // stands there
    FIELDS(Min, Max, Value, Whole, Vertical, Fill, Knob)

    ReactiveCommand<float> WhenMoved;  // by the player, once for each new value

    void SetRange(float min, float max);
    void SetValue(float value);
    float Share() const { return Max > Min ? (Value - Min) / (Max - Min) : 0; }

    bool Touched(Vec2 point, const Rect& area) const override;
    void WhenDown(const Touch& touch) override;
    void WhenUp(const Touch& touch) override;
    bool ActsWhileHeld() const override { return true; }
    void WhenDragBegins(const Touch&) override {}
    void WhenDragged(const Touch& touch) override;
    void WhenDragEnds(const Touch&) override {}
    bool MovesAlong(Vec2 way) const override { return (std::abs(way.Y) > std::abs(way.X)) == Vertical; }

protected:
    void WhenEnabled() override { SetValue(Value); }

private:
    float Fitting(float value) const;
    void Follow(const Touch& touch);
    int _pointer = -1;
};
