/*
 * Sells a card several levels at once and shows the gain. ShowAccount sets the range of Count, and
 * each change of Count makes a new Offer, which is what the view draws and what On checks. After a
 * successful request the workshop scene starts ShowResultAsync, which runs in the model's own
 * scope and goes on to check the rolling offers.
 */
#include "game/ui/screens/gear/cards/UICardItemLevelUpModel.h"

#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ShopTables.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"

void UICardItemLevelUpModel::WhenOpenView(Showing& it) {
    // Offer depends on the chosen count, so it is worked out anew whenever the player changes it.
    it.Count.Current.Subscribe([this, &it](int32_t levels) { it.Offer = OfferOf(*it.Info, levels); }, it.Life);
}

// One level is on offer even when it can't be paid for: the player sees what is missing.
void UICardItemLevelUpModel::ShowAccount(Showing& it) {
    it.Count.SetRange(1, AffordableLevels(*it.Info, HeldFor(_player, ItemTable::MAGICSTONE_INDEX)));
}

LevelUpOffer UICardItemLevelUpModel::OfferOf(const CardInfo& card, int32_t levels) const {
    const LevelUpCost held = HeldFor(_player, ItemTable::MAGICSTONE_INDEX);
    // At level 10 with 3 levels chosen, NextLevel is 13 and Cost covers those 3. If the held gold
    // and stones pay for just 2, CanLevelUp is false, though the offer is still shown.
    return {.What = card.Data,
            .Level = card.Level,
            .NextLevel = card.Level + levels,
            .MaterialItem = ItemTable::MAGICSTONE_INDEX,
            .Held = held,
            .Cost = card.GetLevelUpRequirements(levels),
            .IsMaxLevel = card.Level >= CardInfo::GetMaxLevel(),
            .CanLevelUp = levels <= AffordableLevels(card, held)};
}

Task<> UICardItemLevelUpModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Goto) LeaveFor(eContentsType::Farming, it);
    if (event == eEventType::Button_LevelUp && it.Offer.CanLevelUp) co_await LevelUpAsync(it);
}

Task<> UICardItemLevelUpModel::LevelUpAsync(Showing& it) {
    const CardInfo& card = *it.Info;
    // Read before the request, since the card may hold its new level afterwards and the result
    // needs both.
    const int32_t prevLevel = card.Level;
    // Kept in a local, so the observer stays blocked through the request and the scene, and is
    // released on either way out.
    const Guard undisturbed = _onBoarding.AddEventOnBoardingObserverBlocker();
    if (!co_await RequestAsync(it, _server,
                               CS_CardLevelUp{.CardGroup = card.Data->Group, .Count = it.Count.Take()}))
        co_return;
    // Started in _life rather than awaited in the popup's own flow. It gets the card pointer and
    // the old level by value, so it needs nothing from the Showing.
    co_await UIWorkshop::PlayAsync(it, card.Data, "LevelUp",
                                   [&] { _life.Start(ShowResultAsync(it.Info, prevLevel)); });
}

Task<> UICardItemLevelUpModel::ShowResultAsync(Card card, int32_t prevLevel) {
    // The order matters: the result popup first, then the end of a running tutorial, and the
    // offers last.
    co_await _ui.OpenAsync<UICardItemLevelUpResultModel>(_life, card, prevLevel);
    co_await Until([this] { return !_tutorial.IsPlaying(); }, _life);  // whose reward comes first
    const std::vector triggers = {eRollingOfferTrigger::Gacha, eRollingOfferTrigger::CardLevelUpCount};
    co_await _offers.CheckTrigger(triggers);
}
