#pragma once

#include "engine/ui/UIText.h"
#include "game/ui/framework/widgets/Widgets.h"

// A slider below its count, which reads "2/7". The template "CountPicker" is one.
struct UICountPicker final : Component {
    Ref<UISlider> Slider;
    Ref<UIText> TextSliderValue;
    FIELDS(Slider, TextSliderValue)

    // `action` is off while the count is 0.
    void Setup(CountChoice& count, Scope& scope, Button* action = nullptr);
};
