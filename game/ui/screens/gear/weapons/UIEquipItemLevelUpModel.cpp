/*
 * Gives the shared level-up model what is particular to weapons: the range of levels to choose
 * from, the offer for a chosen number, and the request itself. The range and the offer read the
 * player's holdings through the same material index, so they agree on what can be paid for. Once
 * the request succeeds, the workshop plays and the result opens with the levels before and after.
 */
#include "game/ui/screens/gear/weapons/UIEquipItemLevelUpModel.h"

#include "game/data/ItemTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"

// One level is on offer even when it can't be paid for: the player sees what is missing.
void UIEquipItemLevelUpModel::SetupCount(Showing& it) const {
    it.Count.SetRange(1, AffordableLevels(*it.Info, HeldFor(_player, ItemTable::EQUIP_EXPUP_INDEX)));
}

// For a weapon at level 10 and 5 levels, NextLevel is 15, and the option and cost cover those five
// steps. When none can be paid for, a single level still makes an offer, but CanLevelUp is false
// because 1 exceeds 0.
LevelUpOffer UIEquipItemLevelUpModel::OfferOf(const EquipInfo& weapon, int32_t levels) const {
    const LevelUpCost held = HeldFor(_player, ItemTable::EQUIP_EXPUP_INDEX);
    return {.What = weapon.Data,
            .Level = weapon.Level,
            .NextLevel = weapon.Level + levels,
            .Option = OptionAfter(*weapon.Data, weapon.Level, levels),
            .MaterialItem = ItemTable::EQUIP_EXPUP_INDEX,
            .Held = held,
            .Cost = weapon.GetLevelUpRequirements(levels),
            .IsMaxLevel = weapon.Level >= EquipInfo::GetMaxLevel(),
            .CanLevelUp = levels <= AffordableLevels(weapon, held)};
}

Task<> UIEquipItemLevelUpModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_Goto) LeaveFor(eContentsType::Farming, it);
    // The offer is tested here as well, so a press on the button sends nothing when the levels
    // can't be paid for.
    if (event == eEventType::Button_LevelUp && it.Offer.CanLevelUp) co_await LevelUpAsync(it);
}

Task<> UIEquipItemLevelUpModel::LevelUpAsync(Showing& it) {
    const EquipInfo& weapon = *it.Info;
    // Copied before the request, because `weapon` is a reference and its Level is read again
    // afterwards as the new level.
    const int32_t prevLevel = weapon.Level;
    // Lives as long as this coroutine, so it covers both the request and the workshop, and ends on
    // an early return too.
    const Guard undisturbed = _onBoarding.AddEventOnBoardingObserverBlocker();
    if (!co_await RequestAsync(it, _server, CS_EquipLevelUp{.UId = weapon.UniqueIndex, .Count = it.Count.Take()}))
        co_return;
    co_await UIWorkshop::PlayAsync(it, weapon.Data, "Show", [&] {
        _ui.Open<UIEquipItemLevelUpResultModel>(LevelUpResult{
            weapon.Data, prevLevel, weapon.Level, _explains.GetDiff(*weapon.Data, prevLevel, weapon.Level)});
    });
}
