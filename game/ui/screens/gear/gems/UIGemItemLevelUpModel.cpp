/*
 * Works out what a number of crafting tries costs and may bring, and carries them out. SetupCount
 * limits the tries to what the player can pay, and OfferOf turns the chosen number into the offer
 * on screen. On sends either that number or, after a question, a request for as many as possible.
 * Both ways meet in CraftAsync, which plays the scene and then shows the result by comparing the
 * gem's level before and after.
 */
#include "game/ui/screens/gear/gems/UIGemItemLevelUpModel.h"

#include <cmath>

#include "engine/base/Text.h"
#include "game/data/GearTables.h"
#include "game/data/ItemTable.h"
#include "game/data/TextTable.h"
#include "game/net/requests/GearRequests.h"
#include "game/player/EventOnBoardingObserver.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/ILobbyNavigation.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/gear/shared/GearRules.h"
#include "game/ui/screens/gear/shared/UIWorkshop.h"

void UIGemItemLevelUpModel::SetupCount(Showing& it) const {
    // The range starts at 0, so a player who can pay for nothing gets a maximum of 0 and an offer
    // that cannot be taken.
    it.Count.SetRange(0, AffordableLevels(*it.Info, HeldFor(_player, ItemTable::GEMLEVELUP_INDEX)));
}

LevelUpOffer UIGemItemLevelUpModel::OfferOf(const GemInfo& gem, int32_t tries) const {
    // The price never reads nothing: without a try it is that of one.
    LevelUpCost cost;
    // Each try is priced as if the one before had succeeded. For a gem of level 3 and two tries
    // that is the gold for levels 4 and 5, and the material twice.
    for (int32_t level = gem.Level + 1; level <= gem.Level + std::max(tries, 1); level++) {
        cost.Gold += gem.GetLevelUpGoldCount(level);
        cost.Material += GemInfo::GetLevelUpMaterialCount();
    }
    // The chance is a fraction. It is rounded because a plain cast would cut 28.99 down to 28.
    const auto percent = int32_t(std::lround(gem.GetLevelUpChance() * 100));
    return {.What = gem.Data,
            .Level = gem.Level,
            .NextLevel = gem.Level + tries,
            .Option = OptionAfter(RowOf(gem), gem.Level, tries),
            .Note = Format(TextTable::Get("UI_EquipView_Orb_SuccessRate"), percent),
            .MaterialItem = ItemTable::GEMLEVELUP_INDEX,
            .Held = HeldFor(_player, ItemTable::GEMLEVELUP_INDEX),
            .Cost = cost,
            .IsMaxLevel = gem.Level >= GemInfo::GetMaxLevel(),
            .CanLevelUp = tries > 0};
}

// As it works in the weapon that it sits in.
GemData UIGemItemLevelUpModel::RowOf(const GemInfo& gem) const {
    // A gem outside a weapon passes null, and the row is then read without one.
    const auto weapon = _player.Items->GetEquipInfo(gem.EquipUniqueIndex);
    return gem.Data->In(weapon ? weapon->Data : nullptr);
}

// The request is taken by value so that it lives in the coroutine while the server is awaited. The
// caller has also read the count into it before Take runs.
Task<> UIGemItemLevelUpModel::CraftAsync(Showing& it, auto request) {
    const GemInfo& gem = *it.Info;
    // The gem is a reference to the live record, so the old level must be copied before the
    // request. The comparison afterwards relies on the record having changed in place.
    const int32_t prevLevel = gem.Level;
    // Holds back the onboarding events until this coroutine ends, that is, through the request,
    // the scene and the result.
    const Guard undisturbed = _onBoarding.AddEventOnBoardingObserverBlocker();
    it.Count.Take();
    if (const auto reply = co_await RequestAsync(it, _server, request))
        co_await UIWorkshop::PlayAsync(it, gem.Data, gem.Level > prevLevel ? "Show" : "ShowFail",
                                       [&] { ShowResult(gem, prevLevel, reply->Success + reply->Fail); });
}

void UIGemItemLevelUpModel::ShowResult(const GemInfo& gem, int32_t prevLevel, int32_t tryCount) {
    // The level is unchanged when no try succeeded, and a message takes the place of the result
    // screen.
    if (gem.Level == prevLevel)
        return _boxes.Tell("UI_EquipView_Orb_Enchant_Title", "UI_EquipView_Orb_Enchant_Faile");
    // At the highest level the whole effect is told, below it the difference: from 3 to 5, what
    // those two levels add.
    const std::string option = gem.Level >= GemInfo::GetMaxLevel()
                                   ? _explains.Get(RowOf(gem), gem.Level)
                                   : _explains.GetDiff(RowOf(gem), prevLevel, gem.Level);
    _ui.Open<UIGemItemLevelUpResultModel>(LevelUpResult{gem.Data, prevLevel, gem.Level, option, tryCount});
}

// The server tries for as long as the player can pay.
Task<> UIGemItemLevelUpModel::CraftMostAsync(Showing& it) {
    // Nothing can be paid for, so the player is not even asked.
    if (it.Count.Max() == 0) co_return;
    if (co_await _boxes.AskAsync("UI_Orb_Craft_Maximum_Title", "UI_Orb_Craft_Maximum_Content", it.Life) ==
        eAnswer::Ok)
        co_await CraftAsync(it, CS_GemLevelUpMax{.DataIndex = it.Info->DataIndex});
}

Task<> UIGemItemLevelUpModel::On(Showing& it, eEventType event) {
    switch (event) {
    case eEventType::None: break;
    case eEventType::LevelUp:
        // The offer was made for the chosen count, so a count of 0 ends here without a request.
        if (it.Offer.CanLevelUp)
            co_await CraftAsync(it, CS_GemLevelUp{.DataIndex = it.Info->DataIndex, .Count = it.Count.Current});
        break;
    case eEventType::LevelUpMax: co_await CraftMostAsync(it); break;
    case eEventType::Button_Goto: LeaveFor(eContentsType::Farming, it); break;
    }
}
