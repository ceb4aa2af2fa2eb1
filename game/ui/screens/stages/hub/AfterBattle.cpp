/*
 * Follows up a lost battle on the screen that the player returns to, with the shop's offer first
 * and the guide second.
 */
#include "game/ui/screens/stages/hub/AfterBattle.h"

#include "game/battle/flow/Battles.h"
#include "game/data/ShopTables.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/shop/offers/UIBattleFailGuideModel.h"

Task<> AfterBattle::ProcessStageAfterActionAsync(CallUIEvent& it) {
    co_await _transition.LiftedAsync(it.Life);
    // The exchange clears the mark before the next wait, so a second call finds None and stops.
    if (std::exchange(_battles.StageAfterAction, eStageAfterAction::None) != eStageAfterAction::Giveup) co_return;
    const Guard busy = it.Busy("StageAfterAction");
    co_await NextFrame(it.Life);
    co_await _shop.CheckShopPackageTrigger(ePackageTrigger::BattleFail);
    // The screen may have closed during the waits.
    if (!it.Closed()) co_await _guide.OpenAsync(_battles.LastSquad, it.Life);
}

void AfterBattle::Forget() { _battles.StageAfterAction = eStageAfterAction::None; }
