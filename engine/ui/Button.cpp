/*
 * Turns the touches of a finger into presses and shows the state they leave. WhenDown notes the
 * finger, WhenTapped acts only for that one, and WhenUp lets it go; the look follows in LateUpdate
 * through Show, which compares the wanted state with the one last shown. The held variant doesn't
 * wait for a tap but presses by the clock, and the toggle flips a value and may switch off its
 * neighbours.
 */
#include "engine/ui/Button.h"

#include "engine/ui/UIText.h"

void Button::Press() {
    // A listener may destroy the button, so its bindings run only if it is still there.
    const Ref<Button> self(*this);
    WhenClicked.Execute();
    if (self) RunBindings(OnClick, Object());
}

std::span<const Operation> Button::Operations() const {
    static constexpr Operation operations[] = {Do<&Button::Press>("Press")};
    return operations;
}

// A second finger on it changes nothing.
void Button::WhenDown(const Touch& touch) {
    if (_pointer >= 0 || Off) return;
    _pointer = touch.Pointer;
    RunBindings(OnDown, Object());
}

void Button::WhenUp(const Touch& touch) {
    if (touch.Pointer == _pointer) _pointer = -1;
}

void Button::WhenTapped(const Touch& touch) {
    if (touch.Pointer != _pointer || Off) return;
    WhenAnyPressed.Execute(this);
    Press();
}

bool Button::LeadsAway() const { return std::ranges::find(OnClick, "Close", &Binding::With) != OnClick.end(); }

// Late in the frame, so that a press and its end in one frame don't flicker.
void Button::LateUpdate() { Show(_pointer >= 0 && !Off); }

void Button::WhenDisabled() {
    _pointer = -1;
    Show(false);
}

void Button::Show(bool down) {
    if (down == _down && Off == _off) return;
    auto* image = Get<UIImage>();
    // The own picture is noted only on leaving the plain state; otherwise the pressed or off one
    // would be taken for it.
    if (image && !_down && !_off) _own = image->Sprite;
    if (image) image->Sprite = Off && OffPicture ? OffPicture : down && Down ? Down : _own;

    if (down != _down) {
        if (down) _scale = Object().LocalScale();
        Object().SetLocalScale(down ? _scale * Scale : _scale);
        if (Label) Label->At.Y += down ? -LabelMove : LabelMove;
    }
    auto* text = Label ? Label->Get<UIText>() : nullptr;
    if (text && Off != _off) {
        if (Off) _labelTint = text->Tint;
        const Color* off = FindColor("Off");
        text->Tint = Off && off ? *off : _labelTint;
        text->Outline = Off ? 0 : -1;
    }
    _down = down;
    _off = Off;
}

// --- Held ---

void HoldButton::WhenDown(const Touch& touch) {
    if (_next > 0 || Off) return;
    Button::WhenDown(touch);
    _next = FrameLoop::Current().Now(Clock::Real) + After;
    WhenAnyPressed.Execute(this);
    Press();
}

void HoldButton::WhenUp(const Touch& touch) {
    // Asked before the base forgets the finger, or the repeats would go on.
    if (Holds(touch)) _next = 0;
    Button::WhenUp(touch);
}

void HoldButton::WhenDisabled() {
    _next = 0;
    Button::WhenDisabled();
}

void HoldButton::Update() {
    const double now = FrameLoop::Current().Now(Clock::Real);
    const Ref<HoldButton> self(*this);
    if (Off) _next = 0;
    // Late frames catch up: pressed at 0 and next updated at 0.34, it presses for 0.3, 0.317 and
    // 0.333. A press may destroy it, switch it off or release it, so all is asked again.
    while (self && _next > 0 && _next <= now && !Off) {
        _next += Period;
        Press();
    }
}

// --- Toggle ---

void Toggle::Set(bool on) {
    On = on;
    if (MarkOn) MarkOn->SetActive(on);
    if (MarkOff) MarkOff->SetActive(!on);
    // A neighbour set to false returns here, so the calls go no deeper.
    if (!on || !OneOf) return;
    for (SceneObject& neighbour : Object().Parent()->Children()) {
        auto* other = neighbour.Get<Toggle>();
        if (other && other != this && other->OneOf && other->On) other->Set(false);
    }
}

void Toggle::WhenTapped(const Touch&) {
    if (On && OneOf) return;
    WhenAnyPressed.Execute(this);
    Set(!On);
    const Ref<Toggle> self(*this);
    WhenChanged.Execute(On);
    if (self) RunBindings(OnChange, Object());
}
