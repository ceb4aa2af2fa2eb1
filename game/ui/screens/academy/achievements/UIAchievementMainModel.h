#pragma once

#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class AcademyHelper;
class AchievementHelper;
class ContentsHelper;
class Marks;
struct AchievementData;

// Missions of the day and of the week, whose points fill a track of rewards, and those that take their time. A tap
// on anything that waits takes all of its list.
class UIAchievementMainModel final : public GameScreen<UIAchievementMainModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAchievementMain", .Dim = true, .Repeat = eRepeat::Single};
    ENUM_IN_CLASS(eEventType, int32_t, None, Tab_Daily, Tab_Weekly, Tab_Accumulate, GetAllReward)

    struct RewardCellInfo {
        const AchievementData* Data = nullptr;
        eClaim Claim = eClaim::Open;
        float Place = 0;  // on the track, from 0 to 1
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<eEventType> CurrentTab{eEventType::Tab_Daily};
        Rows<TabRow> TabCellInfos;

        Rows<MissionRow> AchievementCellInfos;  // the reward of each is its points
        Rows<RewardCellInfo> RewardCellInfos;
        ReactiveProperty<float> ProgressPercent{0};
        ReactiveProperty<std::optional<size_t>> PopupItemInfo;  // the node whose rewards are looked at
        ScopeSlot Preview;

        Rows<MissionRow> AccCellInfos;
        ReactiveProperty<bool> AccButtonEnable{false};
    };

    UIAchievementMainModel(ScreenServices& services, AchievementHelper& achievements, AcademyHelper& academy,
                           ContentsHelper& contents, Marks& marks)
        : GameScreen(services),
          _achievements(achievements),
          _academy(academy),
          _contents(contents),
          _marks(marks) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it) { Rebuild(it, eRows::Refreshed); }
    void On(Showing& it, eEventType event);

private:
    void ChangeTab(Showing& it, eEventType tab);
    void Rebuild(Showing& it, eRows how);
    MissionRow RowOf(const AchievementData& data) const;
    void SetupTabs(Showing& it);
    void SetupMissions(Showing& it, eRows how);
    void SetupPointTrack(Showing& it);
    void SetupAccumulated(Showing& it, eRows how);
    void ShowPreview(Showing& it, size_t node);

    enum class eList { Missions, Nodes, Accumulated };
    Task<> ClaimAsync(Showing& it, eList list);
    static std::vector<int32_t> GetableGroups(Showing& it, eList list);

    AchievementHelper& _achievements;
    AcademyHelper& _academy;
    ContentsHelper& _contents;
    Marks& _marks;
};
