/*
 * Draws the level control screen: rows of options, chests on a bar of scores, and a popup with a
 * chest's items. Initialize binds the Showing once, and later changes reach the widgets through
 * subscriptions tied to its Life. An option row passes itself down to its sub-cells, which work
 * out their own look from it.
 */
#include "game/ui/screens/stages/lessons/UIStoryStageLevelControlView.h"

#include "engine/base/Text.h"
#include "game/data/StageTables.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"

void UIStoryStageLevelControlSubSlotCell::Setup(const UIStoryStageLevelControlModel::CellInfo& row,
                                                std::optional<int32_t> option) {
    // A place without an option is switched off, and the return below keeps the empty optional
    // from being read.
    Object().SetActive(option.has_value());
    if (!option) return;
    const bool isLocked = row.IsLocked(*option);
    // Locked wins over selected, so exactly one of the three looks is on, even if the selected
    // option is locked.
    RectTNormal->SetActive(!isLocked && row.Select != *option);
    RectTActive->SetActive(!isLocked && row.Select == *option);
    RectTDisable->SetActive(isLocked);
    for (UIText* text : Object().GetAllBelow<UIText>()) text->Set(row.OptionValues[size_t(*option)]);
}

void UIStoryStageLevelControlSlotCell::Show(UIStoryStageLevelControlModel::CellInfo& row) {
    ImageIcon->ShowIcon("ItemIconAtlas", row.Data->IconSprite);
    TextTitle->SetKey(row.Data->Name);
    // Sub-cells take their options by their order below this cell, counted from 0.
    for (size_t place = 0; auto* cell : Object().GetAllBelow<UIStoryStageLevelControlSubSlotCell>())
        cell->Setup(row, row.OptionAt(place++));
}

void UIScoreChestSlotCell::Show(ScoreRewardRow& row) {
    RectTNormal->SetActive(row.Claim == eClaim::Open);
    RectTGetable->SetActive(row.Claim == eClaim::Getable);
    RectTGeted->SetActive(row.Claim == eClaim::Geted);
    TextScore->Set(GetCommaText(row.Info->Score));
}

void UIStoryStageLevelControlView::Initialize(UIStoryStageLevelControlModel::Showing& it) {
    ShowRows(it.CellInfos, *RectTSlotCellContainer, *Empty, it.Life);
    ShowRows(it.ScoreRewardCellInfos, *RewardSlotCells, it.Life);
    it.CorrectValue.Subscribe([this](const std::string& text) { TextCorrectValue->Set(text); }, it.Life);
    it.CorrectRate.Subscribe([this](const std::string& text) { TextCorrectRate->Set(text); }, it.Life);
    it.ScorePercent.Subscribe([this](float share) { RectTProgressFront->Fill = share; }, it.Life);
    it.PopupItemInfo.Subscribe([this, &it](std::optional<size_t> reward) { ShowBubble(it.Lesson, reward); },
                               it.Life);
}

// Over the end of the reward's part of the bar, and no further out than the bar reaches.
void UIStoryStageLevelControlView::ShowBubble(const StageData& lesson, std::optional<size_t> reward) {
    // The test of reward comes first, since its value is used as an index. A chest without items
    // shows no bubble.
    const bool isShown = reward && !lesson.StageFixRewards[*reward].Rewards.empty();
    PopupItemContainer->Object().SetActive(isShown);
    if (!isShown) return;
    // With four rewards, index 1 gives 2/4 = 0.5 and the last one, index 3, gives 1.
    const float along = float(*reward + 1) / float(lesson.StageFixRewards.size());
    PopupItemContainer->Anchor = {{along, 1}, {along, 1}};
    // The pivot uses the same share as the anchor, so at 1 the bubble ends where the bar ends
    // instead of being centred there.
    PopupItemContainer->Pivot = Vec2{along, 0};
    BindCells<UIItemSlotCell>(lesson.StageFixRewards[*reward].Rewards, *PopupItemSlotCells,
                              [](UIItemSlotCell& cell, const ItemInfo& item) { cell.Setup(item); });
}
