/*
 * Turns gained experience into one skill pick per level and pays out promised bonuses, one popup
 * after another. Check starts a run only when none is going; RunAsync then freezes game time and
 * asks IsDue again after every step, so debts added meanwhile join the same run. Levels are paid
 * from Exp before bonuses are taken from SkillBonusAttach.
 */
#include "game/battle/flow/growth/LevelUps.h"

#include "engine/base/math/Numbers.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/TimeController.h"

void LevelUps::Begin() {
    IncreaseBattleExpRate = _battle.Party.Support.IncreaseBattleExpRate;
    SkillAttachRerollCount = _battle.Party.Support.SkillAttachRerollCount;
}

void LevelUps::GainExp(int32_t gain) { Exp += gain + ToWhole(IncreaseBattleExpRate * float(gain)); }

// Counts through all levels that Exp could pay for, without spending it. With ExpLevel 0 and Exp
// 500, 175 and then 300 are taken, 25 is left, and the result is 2, though each pick pays for one
// level.
int32_t LevelUps::ReachedLevel() const {
    int32_t level = ExpLevel;
    for (int32_t left = Exp; left >= GetMaxExpByLevel(level); level++) left -= GetMaxExpByLevel(level);
    return level;
}

// --- A run ---

// What is owed waits for the end of a pause, of a special skill's show and of the offer of another chance.
bool LevelUps::IsDue() const {
    const bool isFree = _battle.IsInPlay() && !_battle.IsPauseBattle() && !_battle.Control.IsHideControls;
    return isFree && (OwesLevel() || !SkillBonusAttach.empty());
}

void LevelUps::Check() {
    if (!_isRunning && IsDue()) _battle.Run(RunAsync(_battle.Fight), _battle.Fight);
}

Task<> LevelUps::RunAsync(Scope& fight) {
    _isRunning = true;
    const Guard over([this] { _isRunning = false; });
    const Guard frozen = _battle.Game.Time.AddScale(0);
    while (IsDue()) co_await (OwesLevel() ? LevelUpAsync(fight) : BonusAsync(fight));
}

Task<> LevelUps::LevelUpAsync(Scope& fight) {
    ExpCurrentLevel = ReachedLevel();
    // The price is that of the old level, so this must come before ExpLevel rises below.
    Exp -= GetMaxExpByLevel(ExpLevel);
    co_await _battle.Screens.ShowSkillPickAsync(_battle, fight);
    co_await _battle.WaitForPause(fight);
    if (auto hero = std::exchange(_joining, nullptr))
        co_await _battle.Party.PlayJoinBattleHeroFxAsync(std::move(hero), fight);
    co_await _battle.CombineTeachers.WelcomeNextAsync(fight);
    ExpLevel++;
}

Task<> LevelUps::BonusAsync(Scope& fight) {
    co_await _battle.Screens.ShowBonusSkillAsync(_battle, SkillBonusAttach.front(), fight);
    SkillBonusAttach.pop_front();
    co_await NextFrame(fight);
    co_await _battle.CombineTeachers.WelcomeNextAsync(fight);
}

// --- For the popup ---

SkillChoices LevelUps::DrawCards() const { return _battle.Choices.DrawCards(BasicCards + SkillAttachExtra); }

bool LevelUps::Take(const SkillChoice& card) {
    if (!card.Joining) return _battle.Choices.AttachNewAbility(card);
    _joining = card.Joining;
    return true;
}
