#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class LocalSettingsController;
class Purchases;
struct StoryStagePassData;

// A reward for each lesson that is cleared, and a second one for those who buy the pass.
class UIStoryStagePassModel final : public GameScreen<UIStoryStagePassModel> {
public:
    static constexpr ScreenInfo Screen{.Id = ScreenId::UIStoryStagePass, .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_BuyPass)

    struct BannerCellInfo {
        const StoryStagePassData* Data = nullptr;  // none: it only keeps a place
        bool IsSelect = false, IsRedDot = false;
    };
    struct RewardMainInfo {
        const StoryStagePassData* Data = nullptr;
        std::string TextEfficiency;
        std::optional<std::string> Pass2Cost;  // none: it isn't on sale
        bool IsPass2Lock = true;
    };
    struct Showing : CallUIEvent {
        Rows<BannerCellInfo> BannerCellInfos;
        ReactiveProperty<RewardMainInfo> RewardMainInfos;  // of the selected pass, as are these:
        Rows<PassRow> RewardCellInfos;
    };

    UIStoryStagePassModel(ScreenServices& services, Purchases& purchases, LocalSettingsController& settings)
        : GameScreen(services),
          _purchases(purchases),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    void On(Showing& it, eEventType event);

private:
    std::vector<PassRow> RewardsOf(const StoryStagePassData& pass) const;
    void Select(Showing& it, const BannerCellInfo& banner);
    void Refresh(Showing& it);
    Task<> ClaimAllAsync(Showing& it);
    void OfferPass(Showing& it);
    Task<> BuyPassAsync(Showing& it);

    Purchases& _purchases;
    LocalSettingsController& _settings;
};
