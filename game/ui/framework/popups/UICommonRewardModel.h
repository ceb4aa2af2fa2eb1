#pragma once

#include "game/data/ItemInfo.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

// Shows what was won, one after the other. It can be closed as soon as the last has appeared.
class UICommonRewardModel final : public ScreenModel<UICommonRewardModel> {
public:
    static constexpr double Step = 0.1, ConvertAfter = 0.7;  // seconds

    static constexpr ScreenInfo Screen{.Id = "UICommonReward", .Dim = true};
    ENUM_IN_CLASS(eReason, int32_t, Normal, Quest)
    struct RewardRow {
        std::shared_ptr<IRewardInfo> Info;
        double At = 0;  // seconds after the opening
    };
    struct Showing : CallUIEvent {
        explicit Showing(const RewardInfos& rewards, eReason reason = eReason::Normal);
        Rows<RewardRow> Rewards;
        const eReason Reason;
        ReactiveProperty<bool> IsRevealed{false};  // the last one has appeared
    };

    explicit UICommonRewardModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
    Task<bool> OnReqClose(Showing& it) { co_return it.IsRevealed.Value(); }
};

// Until the player has closed it. Without a reward there is nothing to see; what was won is shown even
// when the scope has ended.
Task<> ShowRewardsAsync(UIController& ui, RewardInfos rewards, Scope& scope,
                        UICommonRewardModel::eReason reason = UICommonRewardModel::eReason::Normal);
