/*
 * Small components that work from the fields of a template. Some fill a picture or a text, once or
 * when the language changes. The moving ones keep the time of their present round and work out
 * their place from it in each frame, while PopIn runs a tween in a scope that is renewed whenever
 * it is shown.
 */
#include "game/ui/framework/widgets/Display.h"

#include <cmath>

#include "engine/animation/ObjectTweens.h"
#include "engine/base/Services.h"
#include "engine/world/TextMesh.h"
#include "game/core/Language.h"

namespace {

// Lets the time of a round go on by one frame, and gives the share that is over.
float Advance(double& time, float duration, Clock clock) {
    // Without a length there is no round, and fmod by 0 gives no number. Otherwise the overshoot
    // is kept: 1.9 + 0.3 in a round of 2 goes on at 0.2, a share of 0.1.
    if (duration <= 0) return 0;
    time = std::fmod(time + FrameLoop::Current().Delta(clock), duration);
    return float(time / duration);
}

}  // namespace

void DImage::WhenCreated() {
    if (auto* image = Get<UIImage>()) image->ShowIconIgnoreActive(Atlas, Sprite);
}

void SImage::WhenCreated() {
    auto* image = Get<UIImage>();
    if (!image) return;
    CurrentLanguage.Subscribe(
        [this, image](eSystemLanguage language) {
            const SpriteRef& own = language == eSystemLanguage::Japanese             ? Jp
                                   : language == eSystemLanguage::ChineseTraditional ? Tc
                                                                                     : En;
            // Traditional Chinese without a picture takes En, then Kr; Korean takes Kr or nothing.
            // With no picture at all the image is switched off.
            image->Sprite = language == eSystemLanguage::Korean ? Kr : own ? own : En ? En : Kr;
            image->SetEnabled(bool(image->Sprite));
        },
        Life());
}

void SText::LateUpdate() {
    const auto* table = Services::Current().Try<ITextTable>();
    if (!table || table->Language() == _language) return;
    _language = table->Language();
    if (auto* mesh = Get<TextMesh>()) mesh->Text = table->TextOf(Key);
}

void LinkText::LateUpdate() {
    if (TextOrigin && TextTarget) TextTarget->Set(TextOrigin->Shown());
}

void ScrollText::LateUpdate() {
    if (!MaskText || !Text) return;
    const float width = Text->Preferred().X;
    const bool scrolls = width >= MaskText->Rectangle().LaidOutSize().X;
    MaskText->SetEnabled(scrolls);
    _time += float(FrameLoop::Current().Delta(Clock::Real));
    // With a delay of 1, a speed of 10 and a width of 300 a round ends after 31 seconds. A short
    // line stays at 0, so it gets its full rest once it grows too long.
    if (!scrolls || (_time - ScrollDelay) * ScrollSpeed >= width) _time = 0;
    const float shift = std::max(_time - ScrollDelay, 0.f) * ScrollSpeed;
    // Moves by the difference, which keeps the place that the template gave the text. A new round
    // gives the whole shift back.
    Text->Rectangle().At.X += std::exchange(_shift, shift) - shift;
}

void TweenUIMoveByClone::WhenStarted() {
    if (!Target) return;
    const Vec2 size = Target->LaidOutSize();
    _origin = Target->At;
    _way = {IsUseWidthMove ? (IsToLeft ? -size.X : size.X) : 0, IsUseHeightMove ? (IsToUp ? size.Y : -size.Y) : 0};
    // Both are made before one of them becomes a part of the target.
    SceneObject& tile = Target->Object();
    SceneObject* const copies[] = {&tile.Copy(tile.Parent()), &tile.Copy(tile.Parent())};
    for (SceneObject* copy : copies) {
        copy->SetParent(&tile);
        copy->SetLocalScale({1, 1, 1});
        UIRect& rect = *copy->Get<UIRect>();
        rect.Anchor = {{0, 0}, {1, 1}};
        rect.Margin = {};
        // Moving left by 100, the copies stand at 100 and -100. After a whole way a copy covers
        // the target's first place, so the jump back is not seen.
        rect.At = copy == copies[0] ? -_way : _way;
    }
}

void TweenUIMoveByClone::Update() {
    const float share = Advance(_time, Duration, IsIgnoreTimeScale ? Clock::Real : Clock::Game);
    if (Target) Target->At = _origin + InWholeUnits(_way * share);
}

void TweenUIRotate::WhenEnabled() {
    _time = 0;
    Object().SetLocalEuler({});
}

void TweenUIRotate::Update() {
    float share = Advance(_time, Duration, Clock::Real);
    // With 8 steps a share of 0.3 becomes 0.25, which is -90 of -360 degrees.
    if (Steps > 0) share = std::floor(share * float(Steps)) / float(Steps);
    Object().SetLocalEuler(EndValue * share);
}

void PopIn::WhenEnabled() {
    Scope& shown = _shown.Renew(Life());
    shown.Start(OpenAsync(shown));
}

Task<> PopIn::OpenAsync(Scope& shown) {
    // Set before the wait, so that the sheet does not show it in full size first.
    Object().SetLocalScale({From, From, 1});
    if (const auto* canvas = Object().GetAbove<Canvas>())
        co_await Until([&sheet = canvas->Root()] { return sheet.IsWhole(); }, shown);
    co_await TweenTo(ScaleOf(Object()), {1, 1, 1}, Duration).Ease(eEase::OutBack).Play(Clock::Real, shown);
}
