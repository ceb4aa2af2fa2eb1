#pragma once

#include "game/battle/flow/BattleController.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/battle/result/DamageShares.h"

// The end of every battle: how it went, who did what, the missions that were met, and then the rewards.
class UIBattleFinishModel final : public GameScreen<UIBattleFinishModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattleFinish", .Dim = true, .Back = eBackKey::Ignore};
    static constexpr double MissionDelayTime = 2;  // seconds before the rewards take their place
    ENUM_IN_CLASS(eEventType, int32_t, None, Retry)

    struct Showing : CallUIEvent {
        Showing(std::shared_ptr<BattleController> battle, BattleResult result)
            : Battle(std::move(battle)),
              Result(std::move(result)),
              Shares(*Battle) {}
        const std::shared_ptr<BattleController> Battle;
        const BattleResult Result;

        std::string Ment;
        std::string IllustAddress;  // of the hero whose story it is
        DamageShares Shares;
        Rows<UICommonRewardModel::RewardRow> Rewards;
        ReactiveProperty<bool> IsShowRewards{false};
        const ItemInfo* RetryInfo = nullptr;  // what another try costs
        ReactiveProperty<int32_t> CurrentRetryInfoCount{0};

        bool IsLeaving = false;
    };

    using GameScreen::GameScreen;
    Task<> WhenOpenView(Showing& it);
    Task<> On(Showing& it, eEventType event);
    Task<bool> OnReqClose(Showing& it);
};
