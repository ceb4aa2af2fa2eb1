/*
 * Declares the state of the lessons tab and the steps that change it. A Showing holds what belongs
 * to one opening: the list of lessons and the details of the selected one, which the view follows.
 * The model adds only references to shared services, so per-screen state belongs in the Showing.
 */
#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/stages/lessons/Lessons.h"

class LocalSettingsController;
class Marks;
class UIRankingModel;
struct SkillData;

// The hub's tab of lessons: all of them in a row, and what there is to know and to win in the selected one.
class UIStoryStageModel final : public GameScreen<UIStoryStageModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIStoryStage", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_StartBattle, Button_LevelControl, Button_Rank,
                  Button_WeakPoint, Button_DummyInfo)

    struct CellInfo {
        // Null only by default; RowOf sets it in the rows that get listed, and they are used
        // without a check.
        const StageData* Data = nullptr;
        bool IsSelect = false, IsClear = false, IsLock = false, IsRedDot = false;
    };
    struct EtcCellInfo {
        const StageData* Data = nullptr;
        uint32_t BestScore = 0;
        // Above 100 the view puts the level button into its other state.
        int32_t LevelControlValue = 100;  // percent
        bool IsLock = false, IsScoreRewardGetAble = false;
        // Asks the view to draw the head again and scroll back, even if the lesson has not
        // changed.
        bool IsScollViewReset = false;
        std::string IllustAddress = {};  // of the first hero that the lesson brings along
    };
    struct MissionCellInfo {
        std::string Name;
        // Points into the lesson's data and is not owned.
        const ItemInfo* RewardInfo = nullptr;
        // True once the mission is cleared.
        bool IsGeted = false;
    };
    struct Showing : CallUIEvent {
        explicit Showing(std::optional<int32_t> startStage = {}) : StartStage(startStage) {}
        // The index of a lesson and not its position in the list. Empty leaves the choice to the
        // settings.
        const std::optional<int32_t> StartStage;
        Rows<CellInfo> CellInfos;
        // Carries a position in CellInfos. It is sent last in Select, when the rows and details
        // are already up to date.
        ReactiveCommand<int> ScrollTo;

        // Of the selected lesson; silent and empty without one.
        ReactiveProperty<EtcCellInfo> EtcInfo;
        Rows<const SkillData*> SkillCellInfos;
        Rows<MissionCellInfo> MissionCellInfos;
        Rows<ScoreRewardRow> ScoreRewardCellInfos;
    };

    UIStoryStageModel(ScreenServices& services, LocalSettingsController& settings, Marks& marks,
                      UIRankingModel& rankings)
        : GameScreen(services),
          _settings(settings),
          _marks(marks),
          _rankings(rankings) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    Task<> On(Showing& it, eEventType event);

private:
    void ListLessons(Showing& it);
    CellInfo RowOf(const StageData& lesson) const;
    void Select(Showing& it, const CellInfo& row);
    // Needs a selected row. Pass true to send the details back to their start, false to leave them
    // in place.
    void Refresh(Showing& it, bool isScrollReset);
    std::vector<MissionCellInfo> MissionsOf(const StageData& lesson) const;
    std::string IllustAddressOf(const StageData& lesson) const;
    void PressScoreReward(Showing& it, const ScoreRewardRow& row, size_t item);
    Task<> ControlLevelAsync(Showing& it, const StageData& lesson);
    void ShowFixedHero(const StageData& lesson);

    // Held by reference, so these services must outlive the model.
    LocalSettingsController& _settings;
    Marks& _marks;
    UIRankingModel& _rankings;
};
