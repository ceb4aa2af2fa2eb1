/*
 * Ties a slider, its text and an optional button to one count.
 */
#include "game/ui/screens/gear/shared/UICountPicker.h"

#include "engine/base/Text.h"

void UICountPicker::Setup(CountChoice& count, Scope& scope, Button* action) {
    Slider->Setup(count, scope);
    // `count` and `action` aren't copied, so both must live as long as `scope`.
    count.Current.Subscribe(
        [this, &count, action](int32_t current) {
            TextSliderValue->Set(Format("{0}/{1}", current, count.Max()));
            if (action) action->Off = count.IsNothing();
        },
        scope);
}
