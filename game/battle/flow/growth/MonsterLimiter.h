#pragma once

#include "engine/base/Task.h"

class BattleController;
struct SkillData;

// Punishes a party that lets the field fill up, until it has thinned the crowd.
class MonsterLimiter {
public:
    static constexpr int32_t PenaltySkill = 100001;

    explicit MonsterLimiter(BattleController& battle) : _battle(battle) {}
    void Check();
    bool IsActive() const { return _isActive; }

private:
    void Punish(const SkillData& penalty);
    void Relent(const SkillData& penalty);

    BattleController& _battle;
    bool _isActive = false;
    double _coolTime = 0;  // of game time: nothing changes before it
};
