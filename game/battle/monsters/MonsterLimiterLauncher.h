#pragma once

#include "engine/animation/Animator.h"
#include "game/battle/core/bases/SkillLauncher.h"

// The penalty for a crowded field: it sticks to the main hero and strikes, through any shield, whenever its clip
// says "Attack".
class MonsterLimiterLauncher final : public SkillLauncher {
public:
    Ref<Animator> MainAnimator;  // gets the trigger "Attack", and the first hero's "ClassIndex"
    float AttackDelayTime = 2;
    float AttackPercent = 0.1f;  // of the hero's maximum HP
    FIELDS(MainAnimator, AttackDelayTime, AttackPercent)

private:
    void Setup(const SkillContext&) override;
    void StartLauncher(const SkillContext& it) override;

    BattleUnitInfo* Victim() const;
    void FollowHero();
    Task<> MonsterLimiterAttackAsync();
    void Strike();
};
