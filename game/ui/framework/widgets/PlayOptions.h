#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UIText.h"

class LocalSettingsController;
class OptionController;
class SoundController;

// What the player may set both in the lobby and in a battle.
struct PlayOptions {
    ReactiveProperty<float> BGM{1}, SFX{1}, EffectAlpha{1};  // 0 to 1
    ReactiveProperty<int32_t> FrameRate{60};

    // Reads them. Volumes and frame rate then count at once, and all are saved when the scope ends.
    void Edit(LocalSettingsController& settings, SoundController& sound, OptionController& options, Scope& scope);
};

struct UIPlayOptions final : Component {
    Ref<Slider> SliderBGM, SliderSFX, SliderEffectAlpha;
    Ref<UIText> TextBGM, TextSFX, TextEffectAlpha;
    Ref<Toggle> Frame30, Frame60;
    FIELDS(SliderBGM, SliderSFX, SliderEffectAlpha, TextBGM, TextSFX, TextEffectAlpha, Frame30, Frame60)
    bool NeedsItsParts() const override { return true; }

    void Setup(PlayOptions& options, Scope& scope);
};
