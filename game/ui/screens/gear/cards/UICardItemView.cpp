/*
 * Draws one card and keeps it current. Initialize subscribes to the showing's cell, and each
 * notice from it redraws the card's texts and options, the recommended heroes and the buttons
 * together. The card record is read again each time, so a change to the card needs no notice of
 * its own.
 */
#include "game/ui/screens/gear/cards/UICardItemView.h"

#include "game/ui/framework/cells/SlotCell.h"
#include "game/ui/framework/cells/UIItemSlotCell.h"
#include "game/ui/screens/gear/cards/CardOptions.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UICardItemView::Initialize(UICardItemModel::Showing& it) {
    ButtonLayout->SetActive(!it.IsDummy);
    // The handler holds a reference to the showing, so the subscription is tied to that showing's
    // Life.
    it.CardItemCell.Subscribe(
        [this, &it](const UICardItemModel::CardItemCellInfo& cell) {
            ShowCard(*it.Info);
            ShowRecommended(cell.RecommendDatas);
            ShowButtons(*it.Info, cell);
        },
        it.Life);
}

void UICardItemView::ShowCard(const CardInfo& card) {
    const CardData& row = *card.Data;
    CardSlotCell->Setup(row);
    TextName->SetKey(row.Name);
    TextType->SetKey(GetTextKey(row.CardType));
    TextGrade->SetKey(GetTextKey(row.Grade));
    ImageGrade->Tint = GetColor(row.Grade);
    TextLevel->Set(LevelText(card.Level));
    TextBP->Set(PowerText(card.GetBattlePoint()));
    ShowOptions(OptionsOf(row, card.Level), *ContainerOptions);
}

void UICardItemView::ShowRecommended(const std::vector<const ActorData*>& heroes) {
    Recommend->SetActive(!heroes.empty());
    BindCells<UIItemSlotCell>(heroes, *Recommend, [](auto& cell, const ActorData* hero) { cell.Setup(hero); });
}

void UICardItemView::ShowButtons(const CardInfo& card, const UICardItemModel::CardItemCellInfo& cell) {
    const eUIStateType unworn = cell.CanEquipCard ? eUIStateType::Normal : eUIStateType::Disable;
    // A card this hero wears is Active even when no slot is free. Otherwise a free slot decides
    // between Normal and Disable.
    UIState_EquipButton->Setup(cell.IsEquipedSelf ? eUIStateType::Active : unworn);
    UIState_ConvertButton->Setup(IsMaxGrade(*card.Data));
    ButtonLevelUpActive->SetActive(card.Level < CardInfo::GetMaxLevel());
    ButtonExceed->SetActive(IsExceedAble(card));
}
