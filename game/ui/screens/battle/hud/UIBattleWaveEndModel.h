/*
 * Declares the banner that names the wave just ended. The model adds no steps of its own; the view
 * starts a coroutine as it opens, and that carries the banner to its close.
 */
#pragma once

#include "engine/ui/UIText.h"
#include "engine/world/ParticlePlayer.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// A banner between two waves, which closes by itself.
class UIBattleWaveEndModel final : public ScreenModel<UIBattleWaveEndModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleWaveEnd", .PassesBy = true, .Back = eBackKey::Ignore};
    struct Showing : CallUIEvent {
        explicit Showing(int32_t wave) : CurrentWave(wave) {}
        const int32_t CurrentWave;
    };
    explicit UIBattleWaveEndModel(UIController& ui) : ScreenModel(ui) {}
};

struct UIBattleWaveEndView final : UIViewOf<UIBattleWaveEndModel::Showing> {
    Ref<UIText> TextTitle;
    // Both start together, when the animation sends its Appear event.
    Ref<ParticlePlayer> ParticleAppear, ParticleAppear2;
    FIELDS_OF(UIView, TextTitle, ParticleAppear, ParticleAppear2)

private:
    // Bound to it.Life, so the coroutine stops if the screen closes early.
    void Initialize(UIBattleWaveEndModel::Showing& it) override { it.Life.Start(PlayAsync(it)); }
    Task<> PlayAsync(UIBattleWaveEndModel::Showing& it);
};
