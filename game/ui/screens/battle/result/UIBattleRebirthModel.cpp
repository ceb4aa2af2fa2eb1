/*
 * Settles the offer to revive a hero: a confirmation first pays in the way its type asks, and only
 * a success marks the showing and closes it.
 */
#include "game/ui/screens/battle/result/UIBattleRebirthModel.h"

#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/Purchases.h"

Task<> UIBattleRebirthModel::On(Showing& it, eEventType event) {
    // The event is tested first, so no other event can start a payment.
    if (event != eEventType::Confirm || !co_await PayAsync(it)) co_return;
    // Set before closing, since a close without it counts as declined.
    it.IsConfirmed = true;
    it.Close();
}

// After a failure the offer still stands.
Task<bool> UIBattleRebirthModel::PayAsync(Showing& it) {
    if (it.RebirthType == eBattleRebirthType::BattleRebirthItem)
        co_return (co_await RequestAsync(it, _server, CS_StageBattleRebirthItem())).has_value();
    if (it.RebirthType == eBattleRebirthType::Ad && !_player.Shop->IsActiveStudentIDPackage())
        co_return (co_await _purchases.RequestForAdAsync(it, CS_StageBattleRebirthItem{.Ad = 1})).has_value();
    // Reached by the student card, and by an ad offer when its package is active. Neither sends a
    // request.
    co_return true;
}

void UIBattleRebirthView::Initialize(UIBattleRebirthModel::Showing& it) {
    StudentIdRoot->SetActive(it.RebirthType == eBattleRebirthType::StudentID);
    BattleRebirthItemRoot->SetActive(it.RebirthType == eBattleRebirthType::BattleRebirthItem);
    AdRoot->SetActive(it.RebirthType == eBattleRebirthType::Ad);
}
