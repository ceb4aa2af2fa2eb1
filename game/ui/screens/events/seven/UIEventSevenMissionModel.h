#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/events/EventSeason.h"

class ContentsHelper;

// Seven days of five missions, with a reward for all five. A tap on one that is done takes all such of its day.
class UIEventSevenMissionModel final : public GameScreen<UIEventSevenMissionModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIEventSevenMission", .Repeat = eRepeat::Single};

    struct DayCellInfo {
        int32_t Day = 0;  // from 0
        bool IsSelect = false, IsClear = false, IsLock = false, IsRedDot = false;
    };
    struct Showing : EventShowing {
        Rows<DayCellInfo> DayCellInfos;
        Rows<MissionRow> MissionCellInfos;      // of the selected day; the index of each is its kind of mission
        Rows<MissionRow> MissionFinalCellInfo;  // only one
    };

    UIEventSevenMissionModel(ScreenServices& services, ContentsHelper& contents)
        : GameScreen(services),
          _contents(contents) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);

private:
    void ShowDay(Showing& it, int32_t day, eRows how = eRows::New);
    Task<> ClaimDayAsync(Showing& it, auto request);
    void Goto(Showing& it, const MissionRow& mission);

    ContentsHelper& _contents;
};
