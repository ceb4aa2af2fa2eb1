#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/UIImage.h"
#include "engine/ui/UIText.h"

// Bars of the battle. They follow game time.

// A large amount as many bars, one behind the other, each in the next colour. The template "MultiSlider" is one.
class UIMultiSlider final : public Component {
public:
    Ref<UIRect> RectTFillRect;  // of the bar in front: a filled image, or else its anchors move
    bool Vertical = false;
    Ref<Group> WhiteCover;
    Ref<SceneObject> RectTLastColor;
    Ref<SceneObject> RectTBackColors, RectTFrontColors;  // each holds the same colours
    Ref<UIText> TextMulti;                               // may be left out
    FIELDS(RectTFillRect, Vertical, WhiteCover, RectTLastColor, RectTBackColors, RectTFrontColors, TextMulti)

    // Full, with bars worth a step each. Without a step it is one bar.
    void Setup(int64_t total, int64_t step);
    void Decrease(int64_t amount);

    int64_t LineCount() const { return (_current + _step - 1) / _step; }
    float NormalizedValue() const { return _value; }  // of the bar in front

private:
    void ChangeFill(float value);
    void NextColors();
    void CountDown(int64_t from, int64_t to);
    void ShowCount(int64_t lines);
    void ShowPulse(float calm);

    int64_t _step = 1, _current = 0;
    float _value = 0;
    int _colorIndex = 0;
    TweenSlot _flash, _counts, _pulse;
};

// Lights up the part of a bar that has just been won back. All values are shares of the bar.
class UISliderRecoveryFx final : public Component {
public:
    Ref<UIImage> Recovery;  // the light; its `Colors` come when it begins to shrink
    float Delay = 0.1f, Duration = 0.3f;
    FIELDS(Recovery, Delay, Duration)

    void Process(float old, float now);
    void Refresh(float now);  // the bar has changed meanwhile

private:
    void WhenCreated() override;
    void WhenDisabled() override;
    void Show();

    float _from = 0, _to = 0, _bar = 0;
    std::optional<Gradient> _gradient;
    TweenSlot _plays;
};
