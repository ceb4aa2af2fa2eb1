/*
 * Draws the level-up screen and its result from the values in their Showing. Initialize sets what
 * stays fixed for the opening, such as name and emblem, and subscribes the rest for as long as
 * it.Life lasts, so a later change in the model redraws header or panel by itself. ShowLevels ties
 * the carousel to SelectedLevel, and ShowPanel redraws what depends on the selected level.
 */
#include "game/ui/screens/academy/classes/UIClassLevelUpView.h"

#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"

void UIClassLevelUpSlotCell::Show(UIClassLevelUpModel::CellInfo& row) {
    TextLevel->Set(Format("{0}", row.Level));
    TextLevel->Tint = row.IsReached ? ColorLevelActive : ColorLevelDisable;
    STextTitle->Tint = TextLevel->Tint;
}

void UIClassLevelUpView::Initialize(UIClassLevelUpModel::Showing& it) {
    TextClassName->SetKey(it.Data.Name);
    ImageClassEmblem->ShowIcon("ClassIconAtlas", it.Data.IconSprite);
    it.MainInfo.Subscribe(
        [this](const UIClassLevelUpModel::MainCellInfo& header) {
            TextTeacherName->Set(header.TeacherName);
            TextClassLevel->Set(header.LevelText);
        },
        it.Life);
    ShowLevels(it);
    it.SelectInfo.Subscribe([this](const auto& panel) { ShowPanel(panel); }, it.Life);
}

// The carousel and the selected level follow each other.
void UIClassLevelUpView::ShowLevels(UIClassLevelUpModel::Showing& it) {
    ShowRows(it.CellInfos, *ScrollView, it.Life, {.Step = 0});
    it.SelectedLevel.Subscribe(
        [this](int32_t level) {
            constexpr float seconds = 0.35f;
            // Level 3 is row 2. The comparison keeps a swipe, which has already brought the
            // carousel to its row, from being answered with another scroll.
            if (ScrollView->Selected != level - 1) ScrollView->SelectCell(level - 1, seconds);
        },
        it.Life);
    ScrollView->Selected.Subscribe([&it](int row) { it.SelectedLevel = row + 1; }, it.Life);
}

void UIClassLevelUpView::ShowPanel(const UIClassLevelUpModel::SelectCellInfo& panel) {
    BaseSkill->Setup(panel.Passive);
    NewSkill->Setup(panel.New);
    GetedObject->SetActive(panel.IsReached);
    MaterialObject->SetActive(!panel.IsReached);
    ButtonLevelUp->Object().SetActive(!panel.IsReached);
    // An unreached level that can't be bought keeps its button in sight, only switched off.
    ButtonLevelUp->Off = !panel.IsEnableButtonLevelUp;

    const auto &gold = panel.Gold, &material = panel.LevelUpMaterial;
    // Without an item there is nothing to draw a price from, and the cell keeps its former
    // content.
    if (gold.Item) Gold->SetupPrice(gold.Item, gold.CurrentCount, gold.ReqCount);
    if (material.Item) LevelUpMaterial->Setup(material.Item, material.CurrentCount, material.ReqCount);
}

void UIClassLevelUpResultView::Initialize(UIClassLevelUpResultModel::Showing& it) {
    ImageClassIcon->ShowIcon("ClassIconAtlas", it.Data.IconSprite);
    TextLevel->Set(Format("{0}", it.Level));
}
