#pragma once

#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class Marks;

// The season's pass: a row a level, with a free track and two that are bought.
class UIBattlePassModel final : public GameScreen<UIBattlePassModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIBattlePass", .Dim = true};
    static constexpr size_t TrackCount = 3;
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_BuyBattlePass, Button_BuyLevel, Button_GetAllReward,
                  Button_Mission)

    struct Reward {
        const ItemInfo* Item = nullptr;  // none: this level has nothing on the track
        eClaim Claim = eClaim::Open;
        bool IsLock = false;
    };
    struct RewardCellInfo {
        int32_t Index = 0;  // the level
        std::array<Reward, TrackCount> Rewards;
        bool IsGetable() const;
        bool IsAllTaken() const;  // that is not locked
    };
    struct Showing : CallUIEvent {
        BattlePassInfo Info;  // as the rows show it
        bool IsRedDotReward = false, IsRedDotBattlePassMission = false;
        Rows<RewardCellInfo> RewardCellInfos;
        Rows<RewardCellInfo> LastReward;  // stays in sight below the list
    };

    UIBattlePassModel(ScreenServices& services, Marks& marks) : GameScreen(services), _marks(marks) {}
    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { Refresh(it, eRows::Refreshed); }
    Task<> On(Showing& it, eEventType event);

    static std::vector<RewardCellInfo> RewardsOf(const BattlePassInfo& pass);
    // The first row with something to take, else the last that was taken.
    static std::optional<size_t> FocusOf(const std::vector<RewardCellInfo>& rows);

private:
    void Refresh(Showing& it, eRows what);
    Task<> ClaimAllAsync(Showing& it);
    template <class Popup>
    Task<> SellAsync(Showing& it);

    Marks& _marks;
};
