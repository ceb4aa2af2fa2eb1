#pragma once

#include "engine/base/fields/Enum.h"
#include "engine/base/math/Math.h"
#include "game/battle/core/hits/DamageInfo.h"

class BattleUnitInfo;
struct SkillData;

// Templates name these, so the names stay.
ENUM(eBattleEvent, int32_t, None = 0, EmberBomb, ApplyUpkeepEffect, AttackSkillFire, OnFieldSkillFire,
     ChangeMainHero, DelayDie, Die, BattleReadyFlag, Kill, Damaged, NextWave, ChangeMainHeroByQTE,
     LockOnUpkeepEffect, AttackStart, UseSpecialSkill, BelethParrying)

// What has happened in a battle. The kinds fill these fields:
//
//     EmberBomb                              Owner, Target            after each hit of a bomb
//     ApplyUpkeepEffect                      Owner, Target, Skill     after any effect, instant ones too
//     AttackSkillFire, OnFieldSkillFire      Owner, Skill             a launcher begins to fire
//     ChangeMainHero, ChangeMainHeroByQTE    Old, Current
//     DelayDie                               Owner                    it lingers, hidden and without HP
//     BattleReadyFlag
//     AttackStart                            Owner, Target            before shields take their share
//     Kill                                   Owner, Target            before the Damaged of the same hit
//     Damaged                                Owner, Target, Damage    what the shields have left
//     NextWave                               CurrentWave              from 0
//     LockOnUpkeepEffect                     Owner, Target, Skill
//     UseSpecialSkill                        Owner, Skill
//     BelethParrying                         Owner (the attacker), Target, AttackerPosition, OriginDamage, IsHyper
//
// A hit or kill may have no Owner, an effect on a place no Target. Die is never told: see WhenDie.
struct BattleEvent {
    eBattleEvent Kind = eBattleEvent::None;
    BattleUnitInfo* Owner = nullptr;
    BattleUnitInfo* Target = nullptr;
    const SkillData* Skill = nullptr;
    DamageInfo Damage;
    BattleUnitInfo* Old = nullptr;
    BattleUnitInfo* Current = nullptr;
    int32_t CurrentWave = 0;
    Vec2 AttackerPosition;
    int64_t OriginDamage = 0;
    bool IsHyper = false;

    // A unit hits itself in the heat, for one. That is no attack: no skill answers it.
    bool IsSelfDealt() const { return Owner && Owner == Target; }
};
