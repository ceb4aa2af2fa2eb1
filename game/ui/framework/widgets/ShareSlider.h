#pragma once

#include "engine/base/Numbers.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIText.h"

// Lets the player set a share from 0 to 1, such as a volume, and writes it as 0 to 100. Until the scope ends.
inline void BindShareSlider(ReactiveProperty<float>& share, Slider& slider, UIText& label, Scope& scope) {
    share.Subscribe(
        [&slider, &label](float value) {
            slider.SetValue(value);
            label.Set(std::to_string(int(RoundEven(value * 100))));
        },
        scope);
    slider.WhenMoved.Subscribe([&share](float value) { share = value; }, scope);
}
