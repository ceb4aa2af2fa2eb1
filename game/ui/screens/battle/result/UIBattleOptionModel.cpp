/*
 * Halts the battle's time while the options are open and edits a copy of the damage switch.
 * Closing carries the copy and the effect alpha over to the battle.
 */
#include "game/ui/screens/battle/result/UIBattleOptionModel.h"

#include "game/battle/core/CommonBattleController.h"
#include "game/core/OptionController.h"
#include "game/core/TimeController.h"

void UIBattleOptionModel::WhenOpenView(Showing& it) {
    const BattleServices& game = it.Battle->Game;
    // Life holds the zero scale, so time runs on when the screen ends.
    it.Life.Hold(game.Time.AddScale(0));
    it.Options.Edit(game.Settings, game.Sound, _options, it.Life);
    it.IsShowDamage = it.Battle->IsShowDamage.Value();
}

void UIBattleOptionModel::WhenCloseView(Showing& it) {
    CommonBattleController& battle = *it.Battle;
    battle.EffectAlpha = it.Options.EffectAlpha;
    // An unchanged switch is neither saved nor assigned.
    if (it.IsShowDamage.Value() == battle.IsShowDamage.Value()) return;
    battle.Game.Settings.Save(eLocalSettingType::ShowBattleDamage, it.IsShowDamage.Value());
    battle.IsShowDamage = it.IsShowDamage.Value();
    // Numbers already on the board have to go too, not just new ones.
    if (!it.IsShowDamage) battle.ReleaseAllDamageUI();
}

void UIBattleOptionModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Damage) it.IsShowDamage = !it.IsShowDamage;
}

void UIBattleOptionView::Initialize(UIBattleOptionModel::Showing& it) {
    PlayOptions->Setup(it.Options, it.Life);
    it.IsShowDamage.Subscribe([this](bool isOn) { StateDamage->Set(isOn); }, it.Life);
}
