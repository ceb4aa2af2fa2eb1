#pragma once

#include "engine/animation/ObjectTweens.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIRect.h"

// Beside what ObjectTweens.h has for all: FieldOf(rect, &UIRect::At), AlphaOf(group), ColorOf(image).
inline Tweened<Vec2> SizeOf(UIRect& rect) {
    const Ref<UIRect> it(rect);
    return {[it] { return it->OwnSize(); }, [it](const Vec2& size) { it->SetOwnSize(size); },
            [it] { return bool(it); }};
}

// Fill and knob follow; nobody is told.
inline Tweened<float> ValueOf(Slider& slider) {
    const Ref<Slider> it(slider);
    return {[it] { return it->Value; }, [it](const float& value) { it->SetValue(value); },
            [it] { return bool(it); }};
}
