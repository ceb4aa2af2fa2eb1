/*
 * Shows a large amount as stacked bars and lights up what a bar has won back. The multi slider
 * derives the number of bars and the share of the front one from a single remaining amount, and
 * only a change in that number moves the colours, the flash and the counter. The recovery light
 * keeps its two edges and the bar's present value apart, so the bar may change while the light
 * shrinks. Both hold their tweens in slots, where a new tween takes the place of the running one.
 */
#include "game/ui/framework/widgets/Gauges.h"

#include "engine/animation/ObjectTweens.h"
#include "engine/animation/Sequence.h"
#include "engine/base/Text.h"
#include "engine/base/math/Random.h"

namespace {

// Counts down to 0 at the chosen child, so a negative index hides them all.
void ShowOnly(SceneObject& colors, int index) {
    for (SceneObject& color : colors.Children()) color.SetActive(index-- == 0);
}

}  // namespace

void UIMultiSlider::Setup(int64_t total, int64_t step) {
    // Emptied first, or a flash or count from before would write over the fresh bar.
    _flash = Tween();
    _counts = Tween();
    _pulse = Tween();
    WhiteCover->Alpha = 0;
    _current = std::max<int64_t>(total, 0);
    // At least 1 in any case, because LineCount() divides by it.
    _step = step > 0 ? step : std::max<int64_t>(total, 1);
    _colorIndex = LooksRandom.Range(0, RectTFrontColors->ChildCount());
    ChangeFill(1);
    NextColors();
    if (!TextMulti) return;
    ShowCount(LineCount());
    ShowPulse(1);
}

// With 900 left and a step of 300, a loss of 150 leaves 750: still 3 bars, the front one at (750 -
// 600) / 300 = 0.5.
void UIMultiSlider::Decrease(int64_t amount) {
    const int64_t before = LineCount();
    _current = std::max<int64_t>(_current - amount, 0);
    const int64_t lines = LineCount();
    // A bar that is used up exactly shows the next one full.
    ChangeFill(lines > 0 ? float(_current - (lines - 1) * _step) / float(_step) : 0);
    if (lines == before) return;
    if (lines > 0)
        _flash = TweenTo(AlphaOf(*WhiteCover), 0, 0.1f).From(1).Ease(eEase::Linear).Play(Clock::Game, Life());
    if (TextMulti) CountDown(before, lines);
    NextColors();
}

void UIMultiSlider::ChangeFill(float value) {
    _value = value;
    auto* image = RectTFillRect->Get<UIImage>();
    if (image && image->Mode == eSpriteMode::Filled)
        image->Fill = value;
    else
        RectTFillRect->Anchor = {{0, 0}, Vertical ? Vec2{1, value} : Vec2{value, 1}};
}

// The back shows the colour after the front one, so moving on by one brings forward what was
// behind: with 4 colours, front 2 and back 3 become front 3 and back 0. It reads the count, so
// `_current` must be set before.
void UIMultiSlider::NextColors() {
    const int colors = std::max(RectTFrontColors->ChildCount(), 1);
    const bool several = LineCount() > 1;
    if (several) _colorIndex = (_colorIndex + 1) % colors;
    RectTLastColor->SetActive(LineCount() == 1);
    ShowOnly(*RectTFrontColors, several ? _colorIndex : -1);
    ShowOnly(*RectTBackColors, several ? (_colorIndex + 1) % colors : -1);
}

void UIMultiSlider::CountDown(int64_t from, int64_t to) {
    constexpr float seconds = 0.2f;
    _counts = TweenValue(from, to, seconds, [this](int64_t lines) { ShowCount(lines); })
                  .Ease(eEase::Linear)
                  .Play(Clock::Game, Life());
    _pulse = TweenValue(0.f, 1, seconds, [this](float calm) { ShowPulse(calm); })
                 .Ease(eEase::OutFlash)
                 .After(0.1f)
                 .Play(Clock::Game, Life());
    TextMulti->Object().SetLocalScale({2, 2, 1});  // until the pulse begins
}

void UIMultiSlider::ShowCount(int64_t lines) { TextMulti->Set(Format("x{0}", lines)); }

// From large and red to plain.
void UIMultiSlider::ShowPulse(float calm) {
    // A calm of 0 gives three times the size in red, 1 the plain text.
    const float size = 1 + 2 * (1 - calm);
    TextMulti->Object().SetLocalScale({size, size, 1});
    TextMulti->Tint = {1, calm, calm, 1};
}

void UISliderRecoveryFx::WhenCreated() {
    // Kept here because Process() takes the colours away for the delay and puts them back
    // afterwards.
    _gradient = Recovery->Colors;
    Recovery->Object().SetActive(false);
}

void UISliderRecoveryFx::WhenDisabled() {
    _plays = Tween();
    if (Recovery) Recovery->Object().SetActive(false);
}

void UISliderRecoveryFx::Process(float old, float now) {
    _from = old;
    _to = _bar = now;
    Show();
    Recovery->Colors.reset();
    Recovery->Object().SetActive(true);
    _plays = Sequence()
                 .Interval(Delay)
                 .Call([this] { Recovery->Colors = _gradient; })
                 .Append(TweenValue(old, now, Duration,
                                    [this](float edge) {
                                        _from = edge;
                                        Show();
                                    }))
                 .Call([this] { Recovery->Object().SetActive(false); })
                 .Play(Clock::Game, Life());
}

// After Process(0.2, 0.8) a bar of 0.7 cuts the right edge to 0.7, while the left one goes on
// towards 0.8.
void UISliderRecoveryFx::Refresh(float now) {
    _bar = now;
    Show();
}

// The light never reaches beyond the bar.
void UISliderRecoveryFx::Show() {
    Recovery->Rectangle().Anchor = {{std::min(_from, _bar), 0}, {std::min(_to, _bar), 1}};
}
