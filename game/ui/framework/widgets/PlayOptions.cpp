/*
 * Ties the play options to sliders and toggles on one side and to sound, frame rate and saved
 * settings on the other. The reactive properties stand between them: a control writes a property,
 * and its subscribers bring the label, the controls and the controllers into line. Subscribing
 * tells the present value at once, so Edit() loads the values before it subscribes.
 */
#include "game/ui/framework/widgets/PlayOptions.h"

#include "engine/base/math/Numbers.h"
#include "game/core/OptionController.h"
#include "game/core/SoundController.h"

namespace {

// Written as 0 to 100.
void BindShareSlider(ReactiveProperty<float>& share, Slider& slider, UIText& label, Scope& scope) {
    const auto show = [&slider, &label](float value) {
        slider.SetValue(value);
        // Rounded before the cast, which would cut 99.6 down to 99.
        label.Set(std::to_string(int(RoundEven(value * 100))));
    };
    share.Subscribe(show, scope);
    slider.WhenMoved.Subscribe([&share](float value) { share = value; }, scope);
}

void BindFrameRate(ReactiveProperty<int32_t>& rate, int32_t own, Toggle& toggle, Scope& scope) {
    rate.Subscribe([own, &toggle](int32_t chosen) { toggle.Set(chosen == own); }, scope);
    const auto choose = [&rate, own](bool isOn) {
        // Choosing 30 also switches the toggle for 60 off, and that must not write a rate.
        if (isOn) rate = own;
    };
    toggle.WhenChanged.Subscribe(choose, scope);
}

}  // namespace

void PlayOptions::Edit(LocalSettingsController& settings, SoundController& sound, OptionController& options,
                       Scope& scope) {
    BGM = sound.BgmVolumn();
    SFX = sound.SfxVolumn();
    EffectAlpha = settings.GetValue(eLocalSettingType::SetHeroBattleEffectAlpha, 1.f);
    FrameRate = settings.GetValue(eLocalSettingType::FrameRate, 60);

    const auto setMusic = [&sound](float volume) {
        // The comparison keeps the first tell from setting the volume that was just read.
        if (!FloatEquals(volume, sound.BgmVolumn())) sound.SetupBgmVolumn(volume);
    };
    const auto setEffects = [&sound](float volume) {
        if (!FloatEquals(volume, sound.SfxVolumn())) sound.SetupSfxVolumn(volume);
    };
    // `applied` begins at the loaded rate, so only a real change reaches the controller.
    const auto setRate = [&options, applied = FrameRate.Value()](int32_t rate) mutable {
        if (rate != std::exchange(applied, rate)) options.SetFrameRate(rate);
    };
    BGM.Subscribe(setMusic, scope);
    SFX.Subscribe(setEffects, scope);
    FrameRate.Subscribe(setRate, scope);
    // Reads the options when the scope ends, so they and the settings must live at least that
    // long.
    scope.WhenEnds([this, &settings] {
        settings.Save(eLocalSettingType::FrameRate, FrameRate == 30 ? 30 : 60);
        settings.Save(eLocalSettingType::SetHeroBattleEffectAlpha, EffectAlpha.Value());
    });
}

void UIPlayOptions::Setup(PlayOptions& options, Scope& scope) {
    BindShareSlider(options.BGM, *SliderBGM, *TextBGM, scope);
    BindShareSlider(options.SFX, *SliderSFX, *TextSFX, scope);
    BindShareSlider(options.EffectAlpha, *SliderEffectAlpha, *TextEffectAlpha, scope);
    BindFrameRate(options.FrameRate, 30, *Frame30, scope);
    BindFrameRate(options.FrameRate, 60, *Frame60, scope);
}
