#pragma once

#include <deque>

#include "engine/base/Reactive.h"
#include "engine/base/Task.h"
#include "game/battle/flow/growth/Choices.h"

struct CharacterInfo;

// The party's experience and what it pays for: a pick for each level, and the bonuses that effects have promised.
// Time stands from the first popup of a run to the last.
class LevelUps {
public:
    static constexpr int32_t BasicCards = 3;
    static constexpr int32_t GetMaxExpByLevel(int32_t level) { return level * 125 + 175; }

    explicit LevelUps(BattleController& battle) : _battle(battle) {}
    void Begin();  // with what the player's courses give

    void GainExp(int32_t gain);  // and the bonus on it
    float GetBattleLevelExpRate() const { return float(Exp) / float(GetMaxExpByLevel(ExpLevel)); }
    int32_t Exp = 0;              // towards the next level
    int32_t ExpLevel = 0;         // from 0; rises after each pick
    int32_t ExpCurrentLevel = 0;  // what screens show: it rises before the picks
    float IncreaseBattleExpRate = 0;

    ReactiveProperty<int32_t> SkillAttachRerollCount{0};
    int32_t SkillAttachExtra = 0;          // cards beyond the basic ones
    std::deque<int32_t> SkillBonusAttach;  // for each bonus, how many heroes get one

    void Check();  // begins a run when something is owed
    bool IsRunning() const { return _isRunning; }

    // --- For the popup ---

    SkillChoices DrawCards() const;
    // A hero who is picked joins when the popup has closed. False when nothing has come of it.
    bool Take(const SkillChoice& card);

private:
    bool OwesLevel() const { return Exp >= GetMaxExpByLevel(ExpLevel); }
    bool IsDue() const;
    int32_t ReachedLevel() const;
    Task<> RunAsync(Scope& fight);
    Task<> LevelUpAsync(Scope& fight);
    Task<> BonusAsync(Scope& fight);

    BattleController& _battle;
    std::shared_ptr<const CharacterInfo> _joining;
    bool _isRunning = false;
};
