/*
 * Holds the logic of small controls: looks for a state, red dots, page dots and a count with its
 * slider. The count keeps its own limits, and the slider only sends wishes to it and shows what
 * came of them. Each binding lives in a scope, and the slider and the red dot renew theirs so that
 * no old subscription stays beside the new one.
 */
#include "game/ui/framework/widgets/Widgets.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "engine/ui/Canvas.h"
#include "game/ui/framework/cells/SlotCell.h"

namespace {

// Round buttons have no picture for it: they become pale.
void SetOff(Button* button, bool off) {
    if (!button) return;
    button->Off = off;
    if (auto* group = button->Get<Group>()) group->Alpha = off ? 0.4f : 1;
}

}  // namespace

void UIState::Setup(eUIStateType state) {
    SetupIgnoreActive(state);
    Object().SetActive(true);
}

void UIState::SetupIgnoreActive(eUIStateType state) {
    CurrentState = state;
    // In the order of eUIStateType, whose value is the index.
    SceneObject* const looks[] = {Normal.Get(), Active.Get(), Disable.Get()};
    // Two states may share a look.
    for (SceneObject* look : looks)
        if (look) look->SetActive(look == looks[int(state)]);
}

void UIStateButton::WhenCreated() {
    if (!State) State = Get<UIState>();
}

void UIReddotReactor::WhenEnabled() {
    const auto ask = [this] {
        Marks* marks = Services::Current().Try<Marks>();
        if (!marks) return;
        Target->SetActive(std::ranges::any_of(RedDots, [marks](eReddotType type) { return marks->IsOn(type); }));
    };
    // Asked again at the end of each frame while this is enabled, so nobody has to report a
    // changed mark.
    EachFrame(Phase::End, ask, _asks.Renew(Life()));
}

void UIPageBar::Setup(int count, int selected) {
    BindCells<UIState>(std::views::iota(0, std::max(count, 0)), Object(),
                       [selected](UIState& dot, int page) { dot.Setup(page == selected); });
}

// A list tells its selection with new rows, too.
void UIPageBar::Follow(RecycledList& list, Scope& scope) {
    list.Selected.Subscribe([this, &list](int row) { Setup(list.Rows(), row); }, scope);
}

// The upper limit is raised to `min` where it lies below, since std::clamp needs ordered bounds. A
// property tells only changes, so a count that stays the same is told by hand: that is how the
// slider learns of a new range.
void CountChoice::SetRange(int32_t min, int32_t max, std::optional<int32_t> usable) {
    _min = min;
    _max = std::max(min, max);
    _usable = std::clamp(usable.value_or(_max), _min, _max);
    const int32_t before = Current;
    Set(_beginsAnew ? _first : before);
    if (Current == before) Current.Notify();
}

void CountChoice::Set(int32_t count) {
    _beginsAnew = false;
    Current = std::clamp(count, _min, _usable);
}

int32_t CountChoice::Take() {
    _beginsAnew = true;
    return Current;
}

void UISlider::Setup(CountChoice& choice, Scope& scope) {
    Scope& bound = _bound.Renew(scope);
    // Ends with the given scope, with this component or at the next Setup(), whichever comes
    // first.
    bound.EndWith(Life());
    MainSlider->Whole = true;
    MainSlider->WhenMoved.Subscribe(
        [this, &choice](float value) {
            choice.Set(int32_t(value));
            // Needed by hand: with 10 of use, a drag to 30 and then to 40 gives 10 both times, and
            // the second one tells nobody.
            Show(choice);  // the knob goes back to what is of use
        },
        bound);
    const auto press = [&](const auto& button, auto count) {
        if (button) button->WhenClicked.Subscribe([&choice, count] { choice.Set(count()); }, bound);
    };
    press(ButtonMinus, [this, &choice] { return choice.Current - NextStep(); });
    press(ButtonPlus, [this, &choice] { return choice.Current + NextStep(); });
    press(ButtonMaxMinus, [&choice] { return choice.Min(); });
    press(ButtonMaxPlus, [&choice] { return choice.Usable(); });
    choice.Current.Subscribe([this, &choice](int32_t) { Show(choice); }, bound);
}

// The range first: a slider clamps its value.
void UISlider::Show(const CountChoice& choice) {
    MainSlider->SetRange(float(choice.Min()), float(choice.Max()));
    MainSlider->SetValue(float(choice.Current));
    for (Button* less : {static_cast<Button*>(ButtonMinus.Get()), ButtonMaxMinus.Get()})
        SetOff(less, choice.Current <= choice.Min());
    for (Button* more : {static_cast<Button*>(ButtonPlus.Get()), ButtonMaxPlus.Get()})
        SetOff(more, choice.Current >= choice.Usable());
}

int32_t UISlider::NextStep() {
    constexpr int slowRepeats = 50;
    // The count is compared before it goes up, so 51 steps of 1 come first and tens after them.
    // Without Hastens nothing is counted.
    return Hastens && _steps++ > slowRepeats ? 10 : 1;
}

std::span<const Operation> UISlider::Operations() const {
    static constexpr Operation operations[] = {Do<&UISlider::OnPointerDownButton>("OnPointerDownButton")};
    return operations;
}
