#pragma once

#include "game/ui/framework/heroes/ActorIllustData.h"
#include "game/ui/framework/stack/UIModel.h"

class UITooltipModel;
struct ActorSkinData;

// Shows an outfit as the player would get it, over the whole screen. With the effect it presents a new hero.
//
//     co_await ui.OpenAsync<UISkinPreviewModel>(scope, skin, /*isWithFx=*/true);
class UISkinPreviewModel final : public ScreenModel<UISkinPreviewModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UISkinPreview", .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        explicit Showing(const ActorSkinData* skin, bool isWithFx = false) : Skin(skin), IsWithFx(isWithFx) {}
        const ActorSkinData* const Skin;
        const bool IsWithFx;
        ReactiveProperty<IllustRef> IllustData;  // none until it is loaded
    };

    UISkinPreviewModel(UIController& ui, UITooltipModel& tooltips);
    Task<> WhenOpenView(Showing& it);

private:
    Scope _life;
};
