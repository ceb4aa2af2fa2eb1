/*
 * Draws the grade-up popup and its result. The first redraws itself from each offer that the model
 * publishes; the second is filled once from texts and options that its model has already chosen.
 */
#include "game/ui/screens/gear/cards/UICardItemGradeUpView.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"

void UIGradedCard::Setup(const CardData& card) {
    CardSlotCell->Setup(card);
    ImageGrade->Tint = GetColor(card.Grade);
    TextGrade->SetKey(GetTextKey(card.Grade));
}

void UICardItemGradeUpView::Initialize(UICardItemGradeUpModel::Showing& it) {
    // The handler keeps a reference to the Showing, so its subscription is bound to that Showing's
    // Life.
    it.MainCellInfo.Subscribe([this, &it](const auto& offer) { ShowOffer(*it.Info, offer); }, it.Life);
}

void UICardItemGradeUpView::ShowOffer(const CardInfo& card, const UICardItemGradeUpModel::CellInfo& offer) {
    CurrentGrade->Setup(*card.Data);
    // These parts are set for both cases, so an offer that turns from a next grade to none also
    // hides the arrow and the next card.
    UIState_MaxGrade->Setup(offer.Next == nullptr);
    ImageArrow->SetActive(offer.Next);
    NextGrade->Object().SetActive(offer.Next);
    // Everything below needs a next grade; at the top the old texts stay as they were.
    if (!offer.Next) return;
    NextGrade->Setup(*offer.Next);
    TextExplainNextGrade->Set(offer.TextExplainNextGrade);
    TextCardCount->Set(Format(TextTable::Get("UI_EquipView_Card_Upgrade_CardCount"), card.Count));
    TextReqGradeUpCardCount->Set(Format(TextTable::Get("UI_EquipView_Card_Upgrade_MaterialInfo"),
                                        TextTable::Get(card.Data->Name), card.GetGradeUpReqCount()));
    // The held gold comes from the offer, so the price and IsCanGradeUp rest on the same amount.
    ReqGoldSlotCell->SetupPrice(Service<ItemTable>().Find(ItemTable::GOLD_INDEX), offer.CurrentHaveGold,
                                card.Data->GradeUpGold);
    ButtonGradeUpActive->Off = !offer.IsCanGradeUp;
}

void UICardItemGradeUpResultView::Initialize(UICardItemGradeUpResultModel::Showing& it) {
    const CardData& row = *it.Info->Data;
    CardSlotCell->Setup(row);
    TextTitle->SetKey(it.TitleKey);
    TextResultGrade->SetKey(GetTextKey(row.Grade));
    ImageResultGrade->Tint = GetColor(row.Grade);
    TextResultExplain->SetKey(it.ExplainKey);
    // Locked rows are already masked and new ones marked, so they go to the cells as they are.
    ShowOptions(it.Options, *ContainerOptions);
}
