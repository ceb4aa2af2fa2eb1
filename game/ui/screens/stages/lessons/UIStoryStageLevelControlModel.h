#pragma once

#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"
#include "game/ui/screens/stages/lessons/Lessons.h"

struct StageLevelControlData;

// Lets the player make a lesson harder for a better score, and take the rewards that scores have earned.
class UIStoryStageLevelControlModel final : public GameScreen<UIStoryStageLevelControlModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIStoryStageLevelControl", .Dim = true};
    ENUM_IN_CLASS(eEventType, int32_t, None, Reset, Confirm)
    static constexpr int32_t NoChoice = -1;

    struct CellInfo {
        const StageLevelControlData* Data = nullptr;
        size_t Position = 0;  // among the lesson's LevelControls
        int32_t Select = NoChoice;
        std::vector<std::string> OptionValues = {};
        bool IsDisable3Option = false;  // the last one is locked

        // A row has three places. Of two options the second stands in the last, where the lock is.
        std::optional<int32_t> OptionAt(size_t place) const;
        bool IsLocked(int32_t option) const { return IsDisable3Option && option + 1 == std::ssize(OptionValues); }
    };
    struct Showing : CallUIEvent {
        explicit Showing(const StageData* lesson) : Lesson(*lesson) {}
        const StageData& Lesson;
        Rows<CellInfo> CellInfos;  // their places are heard as "Option1" to "Option3"
        ReactiveProperty<std::string> CorrectValue, CorrectRate;
        Rows<ScoreRewardRow> ScoreRewardCellInfos;
        ReactiveProperty<float> ScorePercent{0};
        ReactiveProperty<std::optional<size_t>> PopupItemInfo{std::nullopt};  // the reward whose items are shown
        ScopeSlot ShowsItems;
    };

    UIStoryStageLevelControlModel(ScreenServices& services, LocalSettingsController& settings)
        : GameScreen(services),
          _settings(settings) {}

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void On(Showing& it, eEventType event);

private:
    void Choose(Showing& it, CellInfo& row, int32_t option);
    void ShowResult(Showing& it) const;
    Task<> TapScoreRewardAsync(Showing& it, size_t reward);
    void Save(Showing& it);

    LocalSettingsController& _settings;
};
