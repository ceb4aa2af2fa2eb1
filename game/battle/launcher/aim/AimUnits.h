#pragma once

#include "game/battle/launcher/aim/Aiming.h"

// Whom a shot is aimed at. Each call chooses anew.
struct SkillLauncherSelectTargetUnit {
    ENUM_IN_CLASS(eSelectType, int32_t, Owner = 0, MainHero, ActorByOwnerDistanceInner,
                  ActorByMainHeroDistanceInner, ActorByOwnerNearest, ActorByMainHeroNearest,
                  ActorByOwnerStrongestEnemy, ActorByMainHeroStrongestEnemy, OwnerRandomPosition, Collider2D,
                  MainHeroTeam)
    eSelectType SelectType = eSelectType::Owner;
    float Distance = 0;              // how far it looks; of a random position: the least
    int32_t SelectCount = 1;         // of those inside a distance or the collider; below 0 all
    std::vector<float> ExtraValues;  // of a random position: the greatest distance, and a range of angles
    Ref<Collider> TargetCollider;
    FIELDS(SelectType, Distance, SelectCount, ExtraValues, TargetCollider)

    TargetList GetTargets(const SkillContext& it) const;
    BattleTarget GetFirstTarget(const SkillContext& it) const;
    // From the unit's centre to the first target, of length 1 or none; without a target, where the unit faces.
    Vec2 GetFirstTargetDir(const SkillContext& it, const BattleUnitInfo& mainUnit) const;

private:
    UnitList GetUnits(const SkillContext& it) const;
};

// Where a shot starts.
struct SkillLauncherFireStartPositionUnit {
    ENUM_IN_CLASS(eStartType, int32_t, Owner = 0, MainHero, ExtraWeapon, OwnerRandomPosition)
    eStartType StartType = eStartType::Owner;
    std::string ExtraWeaponAddress;
    std::string ExtraPosition;  // a point of the unit or weapon; none: its middle
    float Distance = 0;         // these two as for choosing targets
    std::vector<float> ExtraValues;
    FIELDS(StartType, ExtraWeaponAddress, ExtraPosition, Distance, ExtraValues)

    Vec2 GetStartPosition(const SkillContext& it) const;
};

// Lets the owner walk towards the main hero while it attacks.
struct SkillLauncherFollowTargetUnit {
    bool IsFollow = false;
    float FollowSpeed = 1;  // times its own
    FIELDS(IsFollow, FollowSpeed)

    void StartFollow(const SkillContext& it, Scope& attack) const;
};

// One volley of a repeated firing.
struct RepeatData {
    float Delay = 0;  // seconds after it
    float AngleOffset = 0;
    float AngleRandomCorrection = 0;  // to either side
    FIELDS(Delay, AngleOffset, AngleRandomCorrection)

    float GetAngle() const;
};
