/*
 * Holds the state of three small popups of the ability test: a plain help screen, the rewards by
 * grade and the field skills. Each opening of the latter two has a Showing, whose rows
 * WhenOpenView fills. The reward popup is handed its season and grade by the caller, while the
 * skill popup reads its season from the player's record.
 */
#pragma once

#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

class LocalSettingsController;
struct ItemInfo;
struct SkillData;

using UIAbilityTestHelpModel = PlainScreenModel<"UIAbilityTestHelp">;

// What each grade earns when the season ends.
class UIAbilityTestRewardInfoModel final : public ScreenModel<UIAbilityTestRewardInfoModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAbilityTestRewardInfo", .Dim = true, .Repeat = eRepeat::Single};
    struct CellInfo {
        eAbilityTestGrade Grade = eAbilityTestGrade::None;
        const ItemInfo* Reward = nullptr;
        // Stays false in all rows when the grade handed in has no reward.
        bool IsCurrentGrade = false;
    };
    struct Showing : CallUIEvent {
        // The season is dereferenced at once, so the caller must rule out null first, as
        // UIAbilityTestModel::On does.
        Showing(const AbilityTestData* season, eAbilityTestGrade grade)
            : Season(*season),
              ExpectationAbilityGrade(grade) {}
        // Borrowed, not copied, so the season data must outlive the popup.
        const AbilityTestData& Season;
        const eAbilityTestGrade ExpectationAbilityGrade;
        Rows<CellInfo> CellInfos;
    };
    explicit UIAbilityTestRewardInfoModel(UIController& ui) : ScreenModel(ui) {}
    void WhenOpenView(Showing& it);
};

// The skills that act on the field of this season. Looking at them puts out their red dot.
class UIAbilityTestFieldSkillModel final : public GameScreen<UIAbilityTestFieldSkillModel> {
public:
    static constexpr ScreenInfo Screen{.Id = "UIAbilityTestFieldSkill", .Dim = true, .Repeat = eRepeat::Single};
    struct Showing : CallUIEvent {
        Rows<const SkillData*> CellInfos;
    };
    UIAbilityTestFieldSkillModel(ScreenServices& services, LocalSettingsController& settings)
        : GameScreen(services),
          _settings(settings) {}
    void WhenOpenView(Showing& it);

private:
    LocalSettingsController& _settings;
};
