/*
 * Grants a bonus to the battle as the popup opens and then waits for the view to act out the race.
 * The view reports its end with FinishFx, upon which the result opens as a child, and the bonus
 * closes after it.
 */
#include "game/ui/screens/battle/picks/UIBattleBonusSkillModel.h"

#include "engine/base/Services.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/SoundController.h"
#include "game/data/TeacherTables.h"
#include "game/ui/screens/battle/picks/UIBattleBonusSkillResultModel.h"

void UIBattleBonusSkillModel::WhenOpenView(Showing& it) {
    BattleController& battle = *it.Battle;
    it.Life.Hold(battle.Game.Sound.Duck());
    const BattleWaveData* wave = battle.Waves.CurrentBattleWaveData;  // none where a script leads
    const std::vector<int32_t> waves = battle.GetBattleWaves();
    if (!wave && !waves.empty()) wave = Service<BattleWaveTable>().Find(waves.front());
    if (wave) it.Teacher = Service<TeacherTable>().Find(wave->Teacher);
    it.IsActiveAuto = IsPlayingByItself(battle);
    it.Board = BonusBoard::Grant(battle, it.HeroCount);
    SFX::Play(SFX::Gacha2);
}

Task<> UIBattleBonusSkillModel::On(Showing& it, eEventType event) {
    // Only a flag: the race in the view looks at it and comes to its end by itself.
    if (event == eEventType::ButtonSkip) it.IsSkipped = true;
    if (event != eEventType::FinishFx) co_return;

    const Guard finished = it.Busy("FinishFx");
    // The result must not open while the battle is paused.
    co_await it.Battle->WaitForPause(it.Life);
    const auto result = _ui.OpenChild<UIBattleBonusSkillResultModel>(it, it.Board.Prizes(), it.IsActiveAuto);
    co_await result->WhenEnded(it.Life);
    // The stacks were changed by the grant, but listeners hear of it only now that the prizes have
    // been seen.
    it.Battle->CombineTeachers.WhenChangeCombineTeacherInfos.Execute();
    it.Close();
}
