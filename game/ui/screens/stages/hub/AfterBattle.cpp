#include "game/ui/screens/stages/hub/AfterBattle.h"

#include "game/battle/flow/Battles.h"
#include "game/data/ShopTables.h"
#include "game/ui/framework/stack/UIController.h"
#include "game/ui/screens/shop/ShopHelper.h"

Task<> AfterBattle::ProcessStageAfterActionAsync(CallUIEvent& it) {
    if (std::exchange(_battles.StageAfterAction, eStageAfterAction::None) != eStageAfterAction::Giveup) co_return;
    const Guard busy = it.Busy("StageAfterAction");
    co_await NextFrame(it.Life);
    co_await _shop.CheckShopPackageTrigger(ePackageTrigger::BattleFail);
    if (it.Closed() || !_ui.Has(ScreenId::UIBattleFailGuide)) co_return;
    if (const auto guide = _ui.Open(ScreenId::UIBattleFailGuide)) co_await guide->WhenEnded(it.Life);
}

void AfterBattle::Forget() { _battles.StageAfterAction = eStageAfterAction::None; }
