/*
 * Puts a penalty skill on the field owner when the enemies reach the upper limit and takes it off
 * when they have thinned to the lower one, at most once in five seconds of game time.
 */
#include "game/battle/flow/growth/MonsterLimiter.h"

#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/data/CommonTable.h"

void MonsterLimiter::Check() {
    constexpr double secondsBetweenChanges = 5;
    const auto crowd = std::ssize(_battle.EnemyInfos);
    const CommonData& limits = CommonTable::Data();
    // Between the two limits nothing changes, so a crowd that hovers around one number doesn't
    // switch the penalty back and forth.
    const bool changes =
        _isActive ? crowd <= limits.BattleMonsterLimiterMin : crowd >= limits.BattleMonsterLimiterMax;
    if (!changes || !HasCome(_coolTime, Clock::Game)) return;

    // State and cool time change even when the penalty skill isn't found.
    _isActive = !_isActive;
    _coolTime = FrameLoop::Current().Now(Clock::Game) + secondsBetweenChanges;
    if (const SkillData* penalty = _battle.Game.Skills.Find(PenaltySkill))
        _isActive ? Punish(*penalty) : Relent(*penalty);
}

void MonsterLimiter::Punish(const SkillData& penalty) {
    _battle.Screens.ShowMonsterLimiter("UI_Battle_Penalty_Start_01", 1, _battle.Fight);
    _battle.AttachSkill(*_battle.FieldOwner, penalty);
    _battle.FieldOwner->StartLaunchers();
    const auto explain = [this] {
        _battle.Screens.ShowMonsterLimiter("UI_Battle_Penalty_Start_02", 1, _battle.Fight);
    };
    After(2, Clock::Game, explain, _battle.Fight);
}

void MonsterLimiter::Relent(const SkillData& penalty) {
    _battle.DetachSkill(*_battle.FieldOwner, penalty);
    _battle.Screens.ShowMonsterLimiter("UI_Battle_Penalty_End", 2, _battle.Fight);
}
