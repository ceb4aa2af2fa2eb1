#pragma once

#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/stack/GameScreen.h"

// How the best scores of a season stand against the marks of the player's grade.
struct GradeCellInfo {
    eAbilityTestGrade CurrentGrade = eAbilityTestGrade::None;
    int64_t CurrentScore = 0;
    int32_t GradeKeepScore = 0, GradeUpScore = 0, GradeMaxScore = 0;
};
// Nothing without a season, or for a grade that it doesn't know.
std::optional<GradeCellInfo> GradeOf(const AbilityTestInfo& record);

// The hub's tab of the ability test: the stages of the season, and the grade that their scores lead to.
class UIAbilityTestModel final : public GameScreen<UIAbilityTestModel> {
public:
    static constexpr ScreenInfo Screen{
        .Id = "UIAbilityTest", .From = eOrderFrom::Host, .Back = eBackKey::PassIdle};
    ENUM_IN_CLASS(eEventType, int32_t, None, Button_Help, Button_RewardInfo, Button_FieldSkillInfo,
                  Button_StartBattle)

    // Its reward is heard as "Reward".
    struct StageCellInfo {
        const AbilityTestStageData* Data = nullptr;
        uint32_t CurrentScore = 0;
        int32_t RecommendBP = 0;
        eClaim Claim = eClaim::Open;
        std::string BGSprite, PoolInfoUIView;
    };
    struct Showing : CallUIEvent {
        ReactiveProperty<const AbilityTestData*> Season{nullptr};  // none is running
        ReactiveProperty<std::optional<GradeCellInfo>> GradeCell;
        ReactiveProperty<std::string> RemainTime;
        Rows<StageCellInfo> StageCellInfos;
        ReactiveProperty<int> SelectedIndex{0};  // the view tells what has come to the middle
        ReactiveCommand<int> WhenScrollSelect;
    };
    using GameScreen::GameScreen;

    void WhenOpenView(Showing& it);
    void ShowAccount(Showing& it);
    void WhenCloseView(Showing& it) { _selectedIndex = it.SelectedIndex; }
    void On(Showing& it, eEventType event);

private:
    std::vector<StageCellInfo> StagesOf(const AbilityTestData& season) const;
    void OnClickSlotCell(Showing& it, const StageCellInfo& row);
    Task<> OnClickItemSlotCell(Showing& it, const StageCellInfo& row);

    int _selectedIndex = 0;  // from one opening to the next
};
