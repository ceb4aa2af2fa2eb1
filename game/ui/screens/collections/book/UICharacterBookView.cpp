/*
 * Fills the album's cells from the model's rows, where each row's cell in turn lays out a list of
 * its own cards.
 */
#include "game/ui/screens/collections/book/UICharacterBookView.h"

#include "engine/base/Services.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/framework/stack/UIController.h"

void UICharacterBookCardSlotCell::Show(UICharacterBookModel::CardCellInfo& card) {
    // Set on each call, so that a cell hidden for a missing card comes back when it is given one.
    CardSlotCell->Object().SetActive(card.Data);
    if (!card.Data) return;
    CardSlotCell->Setup(*card.Data);
    CardSlotCell->ImageIcon->Grey = CardSlotCell->ImageFrame->Grey = card.IsHaveCard ? 0 : 1;
}

void UICharacterBookSlotCell::Show(UICharacterBookModel::CellInfo& row) {
    TextName->SetKey(row.Data->Name);
    TextExplain->SetKey(row.Data->Explain);
    Reward->Setup(&row.Data->RewardInfo, row.Claim);
    CellUIState->Setup(StateOf(row.Claim));
    _cards = row.CardCellInfos;
    // Cards without data are skipped, as there is nothing to tell of them.
    _cards.WhenTapped = [](const UICharacterBookModel::CardCellInfo& card) {
        if (card.Data) Service<UIController>().Open<UITooltipModel>(Thing(card.Data));
    };
    ShowRows(_cards, *RectTCardContainer, Shown());
}

void UICharacterBookView::Initialize(UICharacterBookModel::Showing& it) {
    ShowRows(it.CellInfos, *Content, it.Life, Appearing());
    // Only a change of section moves the list back to its start; new rows alone leave it where the
    // player scrolled.
    it.BookType.Subscribe([this](eCharacterBookType) { Scrolling->SetPosition({}); }, it.Life);
}
