#pragma once

#include <optional>

#include "engine/base/Reactive.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "game/player/Marks.h"

class RecycledList;

// Small controls that templates put together and screens only set.

ENUM(eUIStateType, int32_t, Normal = 0, Active, Disable)

// Shows one of up to three looks. Whether a button reacts is not its business.
struct UIState final : Component {
    Ref<SceneObject> Normal, Active, Disable;
    FIELDS(Normal, Active, Disable)
    eUIStateType CurrentState = eUIStateType::Normal;

    void Setup(eUIStateType state);
    void Setup(bool isActive) { Setup(isActive ? eUIStateType::Active : eUIStateType::Normal); }
    void SetupIgnoreActive(eUIStateType state);  // stays hidden if it is
};

struct UIStateButton final : Button {
    Ref<UIState> State;  // left out: the one beside it
    FIELDS_OF(Button, State)

private:
    void WhenCreated() override;
};

// Shows its target as long as one of its questions is answered with yes.
struct UIReddotReactor final : Component {
    Ref<SceneObject> Target;
    std::vector<eReddotType> RedDots;
    FIELDS(Target, RedDots)

private:
    void WhenCreated() override { Target->SetActive(false); }
    void WhenEnabled() override;
    void WhenDisabled() override { _asks.End(); }
    ScopeSlot _asks;
};

// A dot for each page, as copies of the first one.
struct UIPageBar final : Component {
    void Setup(int count, int selected);
    // A dot for each row, until the scope ends.
    void Follow(RecycledList& list, Scope& scope);
};

// How many of something, as the player chooses it. It belongs to an opening; a UISlider shows it.
class CountChoice {
public:
    explicit CountChoice(int32_t first = 0) : _first(first) {}
    ReactiveProperty<int32_t> Current{0};  // also tells a new range

    // The slider reaches to `max`, the count only as far as is of use. It begins at the first one.
    void SetRange(int32_t min, int32_t max, std::optional<int32_t> usable = {});
    void Set(int32_t count);
    // For a request. Whatever comes of it, the next range begins anew: nobody means to spend as much once more.
    int32_t Take();

    int32_t Min() const { return _min; }
    int32_t Max() const { return _max; }
    int32_t Usable() const { return _usable; }
    bool IsNothing() const { return Current <= 0; }  // the screen's action is off
    bool BeginsAnew() const { return _beginsAnew; }

private:
    const int32_t _first;
    bool _beginsAnew = true;
    int32_t _min = 0, _max = 0, _usable = 0;
};

// A slider with buttons for one step, which repeat while they are held, and for either end. The template
// "CountSlider" is one.
class UISlider final : public Component {
public:
    Ref<Slider> MainSlider;
    Ref<HoldButton> ButtonMinus, ButtonPlus;
    Ref<Button> ButtonMaxMinus, ButtonMaxPlus;
    bool Hastens = false;  // a long hold goes on in tens
    FIELDS(MainSlider, ButtonMinus, ButtonPlus, ButtonMaxMinus, ButtonMaxPlus, Hastens)

    // In place of the one before, until the scope ends. The choice lives as long.
    void Setup(CountChoice& choice, Scope& scope);

    void OnPointerDownButton() { _steps = 0; }
    std::span<const Operation> Operations() const override;

private:
    void Show(const CountChoice& choice);
    int32_t NextStep();

    int _steps = 0;  // of the present hold
    ScopeSlot _bound;
};
