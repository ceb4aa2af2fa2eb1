/*
 * Keeps the ability test tab in step with the player's record and turns taps into actions.
 * ShowAccount rebuilds the grade, the remaining time and the stage rows, and tells a new season
 * from a mere refresh by comparing the record with the season on show. A tap on the middle stage
 * leads to the squad choice and a tap on another one scrolls to it, while a reward can be claimed
 * just from the middle.
 */
#include "game/ui/screens/modes/abilitytest/UIAbilityTestModel.h"

#include <cmath>

#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/screens/modes/Contests.h"
#include "game/ui/screens/modes/abilitytest/AbilityTestPopups.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

std::optional<GradeCellInfo> GradeOf(const AbilityTestInfo& record) {
    // The cast would turn a negative grade into a huge index, so one comparison rejects both ends.
    if (!record.Data || size_t(record.CurrentGrade) >= record.Data->GradeMaxScoreList.size()) return std::nullopt;
    const int32_t most = record.Data->GradeMaxScoreList[size_t(record.CurrentGrade)];
    // A quarter of the full score keeps the grade and three quarters raise it, both rounded up:
    // 1001 gives 251 and 751.
    GradeCellInfo grade{.CurrentGrade = record.CurrentGrade,
                        .GradeKeepScore = int32_t(std::ceil(float(most) * 0.25f)),
                        .GradeUpScore = int32_t(std::ceil(float(most) * 0.75f)),
                        .GradeMaxScore = most};
    // Counts the stages in the record, not the rows on show.
    for (const auto& [index, stage] : record.StageInfos) grade.CurrentScore += stage->BestScore;
    return grade;
}

void UIAbilityTestModel::WhenOpenView(Showing& it) {
    it.StageCellInfos.WhenTapped = [this, &it](const StageCellInfo& row) { OnClickSlotCell(it, row); };
    it.StageCellInfos.WhenPressed = [this, &it](const StageCellInfo& row, std::string_view) {
        it.Life.Start(OnClickItemSlotCell(it, row));
    };
}

void UIAbilityTestModel::ShowAccount(Showing& it) {
    const AbilityTestInfo& record = _player.Data.AbilityTestInfo;
    it.GradeCell = GradeOf(record);
    it.RemainTime = record.Data ? DaysLeftText(record.Data->EndTime, _player.GetCurrentServerKrTime()) : "";
    std::vector<StageCellInfo> stages = record.Data ? StagesOf(*record.Data) : std::vector<StageCellInfo>();
    // For the same season the rows are replaced and the selection is left alone. The test needs
    // the old Season, which is why that is assigned last.
    if (record.Data == it.Season.Value()) return it.StageCellInfos.Replace(std::move(stages));
    // The remembered index may come from a season with more stages: 5 against 4 rows falls back to
    // 0.
    it.SelectedIndex = _selectedIndex < std::ssize(stages) ? _selectedIndex : 0;
    it.StageCellInfos.Set(std::move(stages), size_t(it.SelectedIndex.Value()));
    it.Season = record.Data;
}

std::vector<UIAbilityTestModel::StageCellInfo> UIAbilityTestModel::StagesOf(const AbilityTestData& season) const {
    std::vector<StageCellInfo> rows;
    for (const int32_t index : season.StageIndexList) {
        const AbilityTestStageData* stage = Service<AbilityTestStageTable>().Find(index);
        // An index unknown to the table makes no row, so a row's place can differ from its place
        // in StageIndexList. Requests therefore use Data->Index.
        if (!stage) continue;
        const uint32_t best = _player.Progress->GetStageAbilityTestBestScore(index);
        // The advised power depends on the player's grade and the claim on the best score, so a
        // row is stale once either changes.
        rows.push_back(
            {.Data = stage,
             .CurrentScore = best,
             .RecommendBP = stage->RecommendBattlePointOf(int(_player.Data.AbilityTestInfo.CurrentGrade)),
             .Claim = ClaimFrom(_player.Progress->IsGetedStageAbilityTestReward(index),
                                int64_t(best) >= stage->ReqScore),
             .BGSprite = season.BGSprite,
             .PoolInfoUIView = FigureOf(Service<ActorTable>().FirstOfGroup(stage->BossActorGroup))});
    }
    return rows;
}

void UIAbilityTestModel::OnClickSlotCell(Showing& it, const StageCellInfo& row) {
    const int place = int(it.StageCellInfos.IndexOf(row));
    // The first tap brings a side stage to the middle, and the next one opens the squad choice.
    if (place == it.SelectedIndex)
        ChooseSquadFor(*row.Data, nullptr);
    else
        it.WhenScrollSelect.Execute(place);
}

Task<> UIAbilityTestModel::OnClickItemSlotCell(Showing& it, const StageCellInfo& row) {
    if (int(it.StageCellInfos.IndexOf(row)) != it.SelectedIndex || !TapClaims(&row.Data->RewardInfo, row.Claim))
        co_return;
    // Rows are built just from a season, so a pressed row implies that Season is set.
    co_await ClaimAsync(
        it, _server,
        CS_StageAbilityTestGetReward{.Season = it.Season.Value()->Index, .StageIndex = row.Data->Index});
}

void UIAbilityTestModel::On(Showing& it, eEventType event) {
    switch (event) {
        using enum eEventType;
    case None: break;
    case Button_Help: _ui.Open("UIAbilityTestHelp"); break;
    case Button_RewardInfo:
        // The popup's Showing dereferences the season, so nothing opens without one.
        if (it.Season)
            _ui.Open<UIAbilityTestRewardInfoModel>(it.Season, _player.Data.AbilityTestInfo.CurrentGrade);
        break;
    case Button_FieldSkillInfo: _ui.Open<UIAbilityTestFieldSkillModel>(); break;
    case Button_StartBattle:
        // Handing over the selected row makes its place match, so the button takes the same path
        // as a tap on the middle stage.
        if (!it.StageCellInfos.empty()) OnClickSlotCell(it, it.StageCellInfos[size_t(it.SelectedIndex.Value())]);
        break;
    }
}
