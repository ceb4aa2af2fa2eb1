/*
 * Keeps small controls in step with a state: one of three looks, a mark that is asked for in each
 * late update, a slider for a count. Slider and buttons only change the choice, and the
 * subscription to Current moves the slider, so they can't drift apart.
 */
#include "game/ui/framework/Widgets.h"

#include "engine/base/Services.h"

void UIState::Setup(eUIStateType state) {
    CurrentState = state;
    const Ref<SceneObject>* const looks[] = {&Normal, &Active, &Disable};
    // The looks must stand in the order of eUIStateType, whose values run from 0 to 2. A missing
    // look is skipped.
    for (int i = 0; i < 3; i++)
        if (*looks[i]) (*looks[i])->SetActive(i == int(state));
    Object().SetActive(true);
}

void UIReddotReactor::LateUpdate() {
    Marks& marks = Service<Marks>();
    Target->SetActive(std::ranges::any_of(RedDots, [&marks](eReddotType type) { return marks.IsOn(type); }));
}

void UISlider::Setup(CountChoice& choice, Scope& scope) {
    MainSlider->Whole = true;
    MainSlider->SetRange(float(choice.Min), float(choice.Max));
    MainSlider->WhenMoved.Subscribe([&choice](float value) { choice.Set(int32_t(std::lround(value))); }, scope);
    const auto press = [&](const auto& button, auto count) {
        // The count is worked out at the click, from the value of that moment. At Min 1 a minus
        // asks for 0, which Set clamps back to 1.
        if (button) button->WhenClicked.Subscribe([&choice, count] { choice.Set(count(choice)); }, scope);
    };
    press(ButtonMinus, [](const CountChoice& it) { return it.Current - 1; });
    press(ButtonPlus, [](const CountChoice& it) { return it.Current + 1; });
    press(ButtonMaxMinus, [](const CountChoice& it) { return it.Min; });
    press(ButtonMaxPlus, [](const CountChoice& it) { return it.Max; });
    choice.Current.Subscribe(
        [this, &choice](int32_t current) {
            MainSlider->SetValue(float(current));
            if (ButtonMaxMinus) ButtonMaxMinus->Off = current <= choice.Min;
            if (ButtonMaxPlus) ButtonMaxPlus->Off = current >= choice.Max;
        },
        scope);
}
