#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class ContentsHelper;
class ITutorial;
class PushMessageService;
class RollingOfferHelper;
class ShopHelper;
class UITransitionModel;
struct AchievementData;
struct EventOnBoardingInfo;

// The orientation: five days of fifteen missions and a reward for the day, taken one after the other along a path
// that a hero walks.
class UIEventOnBoardingModel final : public GameScreen<UIEventOnBoardingModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventOnBoarding", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_GetLastReward, Button_Goto, Button_Tutorial,
                  Toggle_DayRewardList)

    struct MainInfo {
        int32_t BaseIndex = 0, CurrentDay = 0;
        const AchievementData* CurrentData = nullptr;
        const AchievementData* LastData = nullptr;  // with the reward of the day
        std::string CurrentHeaderName, CurrentMissionName, CurrentMissionExplain, CurrentMissionProgress,
            CurrentBg;
        eClaim MissionClaim = eClaim::Geted, LastClaim = eClaim::Open;
        bool IsMissionGotoable = false, IsMissionTutorial = false;

        bool IsAnyGetable() const { return MissionClaim == eClaim::Getable || LastClaim == eClaim::Getable; }
    };
    struct CellInfo {
        const AchievementData* Data = nullptr;
        int32_t CellIndex = 0, CurrentIndex = 0;
        eClaim Claim = eClaim::Open;
    };
    struct DayRewardCellInfo {
        std::string Name;
        const AchievementData* Data = nullptr;
        bool IsGeted = false;
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<std::optional<MainInfo>> Main;
        Rows<CellInfo> CellInfos;                    // their focus is where the hero stands
        Rows<DayRewardCellInfo> DayRewardCellInfos;  // none while their list is closed
        std::function<Task<>()> WhenToMove;          // the view walks the hero one cell on
    };

    UIEventOnBoardingModel(ScreenServices& services, ITutorial& tutorial, PushMessageService& reminders,
                           ContentsHelper& contents, RollingOfferHelper& offers, ShopHelper& shop,
                           UITransitionModel& transition)
        : GameScreen(services),
          _tutorial(tutorial),
          _reminders(reminders),
          _contents(contents),
          _offers(offers),
          _shop(shop),
          _transition(transition) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);
    bool OnEscape(Showing& it);

private:
    void ToggleDayRewardList(Showing& it);
    void Goto(Showing& it, const AchievementData& mission);
    Task<> ClaimStepAsync(Showing& it);
    Task<> EndDayAsync(Showing& it, int32_t day);
    Task<> CheckOffersAsync();

    ITutorial& _tutorial;
    PushMessageService& _reminders;
    ContentsHelper& _contents;
    RollingOfferHelper& _offers;
    ShopHelper& _shop;
    UITransitionModel& _transition;
    Scope _life;  // of what goes on when the screen has closed
};
