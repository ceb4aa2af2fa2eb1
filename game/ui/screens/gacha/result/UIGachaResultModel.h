#pragma once

#include "engine/ui/UIText.h"
#include "game/core/AssetPool.h"
#include "game/core/SoundController.h"
#include "game/data/ItemInfo.h"
#include "game/ui/framework/stack/UIModel.h"
#include "game/ui/framework/stack/UIView.h"

// Reveals rewards one by one, a tap for each, over an effect in the world. Draws don't use it: theirs is
// UIGachaResult2Model.
class UIGachaResultModel final : public ScreenModel<UIGachaResultModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIGachaResult", .Back = eBackKey::Ignore};
    ENUM_IN_CLASS(eEventType, int32_t, None, ButtonSkip, ButtonTouch)
    struct Showing : CallUIEvent {
        explicit Showing(RewardInfos rewards) : Rewards(std::move(rewards)) {}
        const RewardInfos Rewards;
        ReactiveProperty<bool> IsCovered{true};  // until the effect is there
        ReactiveProperty<std::string> Name;      // of the reward that is shown
        ReactiveCommand<> WhenTouched;
    };

    UIGachaResultModel(UIController& ui, AssetPool& pool, SoundController& sound)
        : ScreenModel(ui),
          _pool(pool),
          _sound(sound) {}
    void WhenOpenView(Showing& it) { it.Life.Start(RevealAsync(it)); }
    void WhenCloseView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    Task<> RevealAsync(Showing& it);
    AssetPool& _pool;
    SoundController& _sound;
};

struct UIGachaResultView final : UIViewOf<UIGachaResultModel::Showing> {
    Ref<Group> TransitionEffect;
    Ref<UIText> TextWriter;
    FIELDS_OF(UIView, TransitionEffect, TextWriter)

private:
    void Initialize(UIGachaResultModel::Showing& it) override;
};
