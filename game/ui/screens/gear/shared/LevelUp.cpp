/*
 * Shows an offer of levels and its price, and redraws both whenever the count changes. The slider
 * moves the count, the model puts a new offer into the showing, and then the view reads it from
 * there. The gear itself is left to ShowSubject, which each derived view fills in its own way.
 */
#include "game/ui/screens/gear/shared/LevelUp.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ItemTable.h"
#include "game/ui/screens/gear/shared/GearTexts.h"

// The model has subscribed to the count first, so the offer is the new one.
void UILevelUpViewBase::Initialize(LevelUpShowing& it) {
    LevelUpSlider->Setup(it.Count, it.Life);
    it.Count.Current.Subscribe(
        [this, &it](int32_t count) {
            TextSliderCount->Set(Format("{0}/{1}", count, it.Count.Max()));
            // The template may go without this button. A maximum of 0 means that there is no level
            // to choose, so there is nothing to jump to.
            if (ButtonLevelUpMax) ButtonLevelUpMax->Off = it.Count.Max() == 0;
            ShowOffer(it.Offer);
            ShowPrice(it.Offer);
        },
        it.Life);
}

void UILevelUpViewBase::ShowOffer(const LevelUpOffer& offer) {
    ShowSubject(offer);
    TextLevel->Set(LevelText(offer.Level));
    TextNextLevel->Set(NextLevelText(offer.NextLevel));
    // At the last level nothing is to come, so the next level and its arrow disappear together.
    TextNextLevel->Object().SetActive(!offer.IsMaxLevel);
    ImageLevelArrow->SetActive(!offer.IsMaxLevel);
    TextNote->Set(offer.Note);
    UIStateMaxLevel->Setup(offer.IsMaxLevel);
    ButtonLevelUpActive->Off = !offer.CanLevelUp;
}

void UILevelUpViewBase::ShowPrice(const LevelUpOffer& offer) {
    const ItemTable& items = Service<ItemTable>();
    const ItemData* gold = items.Find(ItemTable::GOLD_INDEX);
    constexpr auto brief = UIReqItemSlotCell::eCount::Short;
    LevelUpMaterialSlotCell->Setup(items.Find(offer.MaterialItem), offer.Held.Material, offer.Cost.Material,
                                   brief);
    // The flag is a field of the template, so each popup settles for itself how gold is shown.
    // Both forms are given what is held as well as the cost.
    if (ShowsGoldHeld)
        LevelUpGoldSlotCell->Setup(gold, offer.Held.Gold, offer.Cost.Gold, brief);
    else
        LevelUpGoldSlotCell->SetupPrice(gold, offer.Held.Gold, offer.Cost.Gold);
}

void UILevelUpView::ShowSubject(const LevelUpOffer& offer) {
    ItemSlotCell->Setup(offer.What);
    TextOption->Set(offer.Option);
}
