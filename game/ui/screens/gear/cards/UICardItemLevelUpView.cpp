/*
 * Fills both level-up popups with the card and its options, each compared across the levels
 * gained.
 */
#include "game/ui/screens/gear/cards/UICardItemLevelUpView.h"

#include "game/ui/screens/gear/cards/CardOptions.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

void UICardItemLevelUpView::ShowSubject(const LevelUpOffer& offer) {
    const CardData& card = *offer.What.As<CardData>();
    CardSlotCell->Setup(card);
    // At the last level there is no next one to compare with, so the plain texts are shown.
    ShowOptions(offer.IsMaxLevel ? OptionsOf(card, offer.Level) : OptionsOf(card, offer.Level, offer.NextLevel),
                *ContainerOptions);
}

void UICardItemLevelUpResultView::Initialize(UICardItemLevelUpResultModel::Showing& it) {
    const CardInfo& card = *it.Info;
    CardSlotCell->Setup(*card.Data);
    TextLevelUp->Set(GainedLevelText(card.Level, it.PrevLevel));
    // Compares the old level with the present one, then masks the locked options, which a result
    // doesn't explain.
    ShowOptions(WithoutLocked(OptionsOf(*card.Data, it.PrevLevel, card.Level)), *ContainerOptions);
}
