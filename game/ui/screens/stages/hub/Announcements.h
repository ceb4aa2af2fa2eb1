#pragma once

#include "game/data/ItemInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/UIModel.h"

class LocalSettingsController;
struct ActorData;
struct OlympiadData;

// The popups with which the hub tells what is new.

// What their openings hold. A tap on a reward says what it is.
struct AnnouncementShowing : CallUIEvent {
    Rows<std::shared_ptr<IRewardInfo>> RewardCellInfos;
};

// A lesson has opened, and this is what its scores can earn. From then on it counts as announced.
class UIStoryStageOpenModel final : public ScreenModel<UIStoryStageOpenModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIStoryStageOpen", .Dim = true};
    struct Showing : AnnouncementShowing {
        explicit Showing(const StageData* lesson) : Lesson(*lesson) {}
        const StageData& Lesson;
    };
    UIStoryStageOpenModel(UIController& ui, LocalSettingsController& settings)
        : ScreenModel(ui),
          _settings(settings) {}
    void WhenOpenView(Showing& it);

private:
    LocalSettingsController& _settings;
};

// The same for a season of the olympiad, with its boss and the rewards of a week.
class UIOlympiadOpenModel final : public ScreenModel<UIOlympiadOpenModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIOlympiadOpen"};
    struct Showing : AnnouncementShowing {
        explicit Showing(const OlympiadData* season) : Season(*season) {}
        const OlympiadData& Season;
        const ActorData* Boss = nullptr;
    };
    UIOlympiadOpenModel(UIController& ui, LocalSettingsController& settings)
        : ScreenModel(ui),
          _settings(settings) {}
    void WhenOpenView(Showing& it);

private:
    LocalSettingsController& _settings;
};

// How the last season of the ability test has ended, and which one runs now.
class UIAbilityTestOpenModel final : public ScreenModel<UIAbilityTestOpenModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAbilityTestOpen"};
    struct Showing : AnnouncementShowing {
        // Without rewards the player has taken no part.
        Showing(const AbilityTestInfo& record, RewardInfos rewards)
            : Record(record),
              Rewards(std::move(rewards)) {}
        const AbilityTestInfo Record;
        const RewardInfos Rewards;
        std::string TextTitle, TextExplain;
    };
    explicit UIAbilityTestOpenModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
};
