#pragma once

#include "engine/base/Reactive.h"
#include "engine/scene/Binding.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIImage.h"

// Whoever presses it with a finger hears it.
class AudiblePart : public UIPart, public IPressed {
public:
    std::string Sound = "SFX_UI_Button_Click";
    static inline ReactiveCommand<const AudiblePart*> WhenAnyPressed;  // before anything else happens
};

// Something to press. Its picture changes with its state, and what is written on it moves along:
//
//     {"use": "ButtonPrimary", "name": "ButtonOk", "Button": {"OnClick": "Ok"}}
class Button : public AudiblePart {
public:
    std::vector<Binding> OnClick, OnDown;
    ReactiveCommand<> WhenClicked;
    bool Off = false;  // looks off, and does nothing for a finger

    SpriteRef Down, OffPicture;  // in place of the image's own
    Ref<UIRect> Label;
    float LabelMove = 4;  // down with the button
    float Scale = 0.97f;  // while it is pressed
    FIELDS(OnClick, OnDown, Off, Sound, Down, OffPicture, Label, LabelMove, Scale, _down, _off, _own, _scale,
           _labelTint)

    // All listeners and bindings, at once: also when it is off, covered or hidden.
    void Press();
    std::span<const Operation> Operations() const override;

    void WhenDown(const Touch& touch) override;
    void WhenUp(const Touch& touch) override;
    void Rise() override { Show(false); }
    void WhenTapped(const Touch& touch) override;
    bool LeadsAway() const override;

protected:
    void LateUpdate() override;
    void WhenDisabled() override;
    bool Holds(const Touch& touch) const { return touch.Pointer == _pointer; }

private:
    void Show(bool down);
    int _pointer = -1;
    // What it looks like; copies of a button that is in use look the same.
    bool _down = false, _off = false;
    SpriteRef _own;
    Vec3 _scale;
    Color _labelTint;
};

// Acts when it is pressed, and after a moment 60 times a second of real time, until the finger lifts or
// something opens above it. It is heard once.
class HoldButton final : public Button {
public:
    float After = 0.3f;  // seconds
    FIELDS_OF(Button, After)

    static constexpr double Period = 1.0 / 60;

    void WhenDown(const Touch& touch) override;
    void WhenUp(const Touch& touch) override;
    void WhenTapped(const Touch&) override {}
    bool ActsWhileHeld() const override { return true; }

protected:
    void Update() override;
    void WhenDisabled() override;

private:
    double _next = 0;  // real time; 0: not held
};

// Yes or no. Only the player's hand is told of.
class Toggle final : public AudiblePart {
public:
    bool On = false;
    bool OneOf = false;  // tabs: of all such neighbours one is on
    Ref<SceneObject> MarkOn, MarkOff;
    std::vector<Binding> OnChange;
    ReactiveCommand<bool> WhenChanged;
    FIELDS(On, OneOf, MarkOn, MarkOff, OnChange, Sound)

    void Set(bool on);
    void WhenDown(const Touch&) override {}
    void WhenUp(const Touch&) override {}
    void WhenTapped(const Touch& touch) override;
    bool LeadsAway() const override { return OneOf; }

protected:
    void WhenEnabled() override { Set(On); }
};
