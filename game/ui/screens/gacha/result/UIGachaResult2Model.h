#pragma once

#include "engine/animation/Tween.h"
#include "game/core/SoundController.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"
#include "game/ui/screens/gacha/result/DrawnReward.h"

// The reveal of a draw: one show, which gives away whether something rare is in it; then each hero alone; then the
// grid of all. It stays below these, and closes after the grid.
class UIGachaResult2Model final : public ScreenModel<UIGachaResult2Model> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGachaResult2", .Back = eBackKey::Ignore};
    struct Showing : CallUIEvent {
        explicit Showing(DrawnRewards rewards) : Rewards(std::move(rewards)) {}
        const DrawnRewards Rewards;
        Signal<> WhenRevealed;
    };
    UIGachaResult2Model(UIController& ui, SoundController& sound) : ScreenModel(ui), _sound(sound) {}

    Task<> WhenOpenView(Showing& it);
    void WhenCloseView(Showing& it);

private:
    SoundController& _sound;
};

struct UIGachaResult2View final : UIViewOf<UIGachaResult2Model::Showing> {
    Ref<SceneObject> RectTShakeRoot, ButtonSkip;
    float ShakeDuration = 0.4f, ShakeStrength = 20;
    FIELDS_OF(UIView, RectTShakeRoot, ButtonSkip, ShakeDuration, ShakeStrength)

private:
    void Initialize(UIGachaResult2Model::Showing& it) override { it.Life.Start(PlayAsync(it)); }
    Task<> PlayAsync(UIGachaResult2Model::Showing& it);

    TweenSlot _shake;
};
