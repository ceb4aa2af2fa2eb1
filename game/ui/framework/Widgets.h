#pragma once

#include <algorithm>
#include "engine/base/Reactive.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/player/Marks.h"

// Small controls that templates put together and screens only set.

ENUM(eUIStateType, int32_t, Normal = 0, Active, Disable)

// Shows one of up to three looks.
struct UIState final : Component {
    Ref<SceneObject> Normal, Active, Disable;
    FIELDS(Normal, Active, Disable)
    void Setup(eUIStateType state);
    eUIStateType CurrentState = eUIStateType::Normal;
};

// Shows its target as long as one of its questions is answered with yes.
struct UIReddotReactor final : Component {
    Ref<SceneObject> Target;
    std::vector<eReddotType> RedDots;
    FIELDS(Target, RedDots)

private:
    void WhenCreated() override { Target->SetActive(false); }
    void LateUpdate() override;
};

// How many of something, as the player chooses it.
struct CountChoice {
    int32_t Min = 0, Max = 0;
    ReactiveProperty<int32_t> Current{0};
    void Set(int32_t count) { Current = std::clamp(count, Min, std::max(Min, Max)); }
};

// A slider with buttons for one step, which repeat while they are held, and for either end.
struct UISlider final : Component {
    Ref<Slider> MainSlider;
    Ref<HoldButton> ButtonMinus, ButtonPlus;
    Ref<Button> ButtonMaxMinus, ButtonMaxPlus;
    FIELDS(MainSlider, ButtonMinus, ButtonPlus, ButtonMaxMinus, ButtonMaxPlus)
    // Until the scope ends. The choice lives as long.
    void Setup(CountChoice& choice, Scope& scope);
};
