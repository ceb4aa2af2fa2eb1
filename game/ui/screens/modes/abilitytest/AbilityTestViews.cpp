/*
 * Draws the ability test tab and its popups from the state in their Showings. The tab subscribes
 * to the season, the remaining time, the grade and the stage rows for the life of the showing. Its
 * carousel and the model share SelectedIndex: the carousel writes the stage that reaches the
 * middle, and the model answers taps on other stages with a scroll command. The movement of the
 * bosses follows the carousel's position, so that just the middle one is animated.
 */
#include "game/ui/screens/modes/abilitytest/AbilityTestViews.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"
#include "game/data/SkillTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/ui/framework/heroes/UIHeroView.h"
#include "game/ui/screens/modes/Contests.h"

namespace {

constexpr auto TestAtlas = "AbilityTestPortrait_Atlas";

// Share of the bar to fill, capped at 1: 150 of 200 gives 0.75, and 300 of 200 gives 1. Without a
// positive goal the bar is full, which also avoids a division by zero.
float ShareOfScore(int64_t score, int32_t most) {
    return most > 0 ? std::min(float(score) / float(most), 1.f) : 1;
}

std::string GradeText(std::string_view key, eAbilityTestGrade grade) {
    return Format("{0} <i>{1}</i>", TextTable::Get(key), EnumName(grade));
}

}  // namespace

void UIAbilityTestSlotCell::Show(UIAbilityTestModel::StageCellInfo& row) {
    Object().SetName(Format("Stage{0}", row.Data->Index));  // for tutorials and tours: the cells change places
    ImageBackground->ShowIcon(TestAtlas, row.BGSprite);
    TextName->SetKey(row.Data->Name);
    TextProgress->Set(Format("{0:N0}/{1:N0}", row.CurrentScore, row.Data->ReqScore));
    ScoreFill->Fill = ShareOfScore(row.CurrentScore, row.Data->ReqScore);
    RewardSlotCell->Setup(&row.Data->RewardInfo, row.Claim);
    // Started rather than awaited, so the texts and the reward don't wait for the figure.
    Life().Start(ShowBossAsync(row.PoolInfoUIView));
}

Task<> UIAbilityTestSlotCell::ShowBossAsync(std::string address) {
    // SetMoving may have been called during the load, when there was no hero to act on, so the
    // remembered flag is applied now.
    if (co_await BossViewPosition->ShowAsync(std::move(address), Life())) SetMoving(_isMoving);
}

void UIAbilityTestSlotCell::SetMoving(bool isMoving) {
    _isMoving = isMoving;
    // There may be no figure yet; the flag then waits for ShowBossAsync.
    if (UIHeroView* boss = BossViewPosition->Hero()) boss->SetAnimatorEnable(isMoving);
}

void UIAbilityTestView::Initialize(UIAbilityTestModel::Showing& it) {
    it.Season.Subscribe(
        [this](const AbilityTestData* season) {
            Details->SetActive(season);
            NoSeason->SetActive(!season);
            if (!season) return;
            TextSeasonName->SetKey(season->Name);
            TextExplain->SetKey(season->Explain);
            ImageTheme->ShowIcon(TestAtlas, season->IconSprite);
        },
        it.Life);
    it.RemainTime.Subscribe([this](const std::string& time) { TextRemainTime->Set(time); }, it.Life);
    it.GradeCell.Subscribe(
        [this](const std::optional<GradeCellInfo>& grade) {
            Grade->SetActive(grade.has_value());
            if (grade) ShowGrade(*grade);
        },
        it.Life);
    ShowStages(it);
}

// The lowest grade can't be lost, and the highest has none above it.
void UIAbilityTestView::ShowGrade(const GradeCellInfo& grade) {
    TextGrade->Set(GradeText("UI_AbilityTest_Grade_Current", grade.CurrentGrade));
    TextCurrentScore->Set(Format(TextTable::Get("UI_AbilityTest_Score_Current"),
                                 Format("<color=#F2AC5D>{0:N0}</color>", grade.CurrentScore)));
    // Measured against the grade's full score, of which the keep score is about 0.25 and the
    // grade-up score about 0.75.
    GradeFill->Fill = ShareOfScore(grade.CurrentScore, grade.GradeMaxScore);
    KeepMark->SetActive(grade.CurrentGrade != eAbilityTestGrade::Rookie);
    GradeUpMark->SetActive(grade.CurrentGrade != eAbilityTestGrade::Elite);
    TextKeepScore->Set(GetCommaText(grade.GradeKeepScore));
    TextGradeUpScore->Set(GetCommaText(grade.GradeUpScore));
}

void UIAbilityTestView::ShowStages(UIAbilityTestModel::Showing& it) {
    constexpr float scrollSeconds = 0.35f;
    ShowRows(it.StageCellInfos, *ScrollView, it.Life, {.Step = 0});
    // Zero seconds, so the tab opens at the chosen stage instead of scrolling to it.
    ScrollView->SelectCell(it.SelectedIndex, 0);
    // Needed both when the rows change and when the middle changes, since either can make the text
    // stale. The index may lie past the rows, as when there are none, and then the old text stays.
    const auto showPower = [this, &it] {
        const auto middle = size_t(it.SelectedIndex.Value());
        if (middle < it.StageCellInfos.size())
            TextRecommendBattlePoint->Set(AdvisedPowerText(it.StageCellInfos[middle].RecommendBP));
    };
    it.StageCellInfos.Subscribe([showPower](eRows) { showPower(); }, it.Life);
    ScrollView->Selected.Subscribe(
        [this, &it, showPower](int middle) {
            it.SelectedIndex = middle;
            showPower();
            LetTheMiddleMove();
        },
        it.Life);
    ScrollView->WhenMoved.Subscribe([this](float) { LetTheMiddleMove(); }, it.Life);
    // Answers a tap on a side stage: the model sends the row without touching SelectedIndex, which
    // is left to the handler of Selected above.
    it.WhenScrollSelect.Subscribe([this](int row) { ScrollView->SelectCell(row, scrollSeconds); }, it.Life);
}

void UIAbilityTestView::LetTheMiddleMove() {
    // The position is fractional during a scroll: at 1.4 no index equals it and all bosses stand
    // still, while at 2 just the cell with index 2 moves.
    for (auto* cell : ScrollView->Cells<UIAbilityTestSlotCell>())
        cell->SetMoving(float(cell->Index()) == ScrollView->Position());
}

void UIAbilityTestRewardInfoSlotCell::Show(UIAbilityTestRewardInfoModel::CellInfo& row) {
    TextName->Set(EnumName(row.Grade));
    // Icon names are made from the enumerators, such as GradeRookie, so a renamed grade needs a
    // renamed sprite.
    ImageGrade->ShowIcon("UIModes", Format("Grade{0}", EnumName(row.Grade)));
    ItemSlotCell->Setup(*row.Reward);
    CurrentGrade->SetActive(row.IsCurrentGrade);
}

void UIAbilityTestRewardInfoView::Initialize(UIAbilityTestRewardInfoModel::Showing& it) {
    // This is the grade that the caller passed in, the same one that marks the current row in the
    // list.
    TextGrade->Set(GradeText("UI_AbilityTest_Grade_Next", it.ExpectationAbilityGrade));
    ShowRows(it.CellInfos, *Container, it.Life, Appearing());
}

void UIAbilityTestFieldSkillSlotCell::Show(const SkillData*& skill) {
    ImageSkill->ShowIcon("SkillIconAtlas", skill->IconSprite);
    TextName->SetKey(skill->Name);
    TextExplain->Set(Service<ExplainGetter>().Get(*skill));
}
