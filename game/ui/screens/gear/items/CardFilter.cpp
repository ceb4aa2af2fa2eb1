/*
 * Keeps the player's filter for cards in the local settings and tests cards against it. Read and
 * Save use the same three settings, and Keeps lets a card through if it passes all three
 * conditions.
 */
#include "game/ui/screens/gear/items/CardFilter.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/GearTables.h"
#include "game/player/records/ItemRecords.h"

CardFilter CardFilter::Read(const LocalSettingsController& settings) {
    // The default of 0 means no condition, so without saved settings each card is kept.
    return {settings.GetValue(eLocalSettingType::RandomCardSelectFilterCardType, 0),
            settings.GetValue(eLocalSettingType::RandomCardSelectFilterGet, 0),
            settings.GetValue(eLocalSettingType::RandomCardSelectFilterFullGrade, 0)};
}

void CardFilter::Save(LocalSettingsController& settings) const {
    settings.Save(eLocalSettingType::RandomCardSelectFilterCardType, CardType);
    settings.Save(eLocalSettingType::RandomCardSelectFilterGet, Get);
    settings.Save(eLocalSettingType::RandomCardSelectFilterFullGrade, FullGrade);
}

bool CardFilter::Keeps(const CardData& card, const CardInfo* owned) const {
    // 0 accepts both cases, Yes wants the condition to be true, and any other number wants it to
    // be false.
    const auto fits = [](int32_t wanted, bool is) { return wanted == 0 || (wanted == Yes) == is; };
    // A card that the player does not own counts as not fully graded, and the null check also
    // guards the call behind it.
    return (CardType == 0 || CardType == int32_t(card.CardType)) && fits(Get, owned != nullptr) &&
           fits(FullGrade, owned && owned->GetAllGradeUpReqCount() < 1);
}
