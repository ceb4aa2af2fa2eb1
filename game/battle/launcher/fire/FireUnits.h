#pragma once

#include "game/battle/launcher/aim/Aiming.h"
#include "game/battle/launcher/fire/SkillLauncherMissileUnit.h"

// Patterns of shots. They choose no targets, and take their missiles from the source that they are handed. Who
// wants to know when the missiles are over awaits UntilOverAsync.

// One shot on each target, with one sound. Without missiles the targets are hit at once.
struct SkillLauncherFireUnit_Actor {
    std::string SFX;
    FIELDS(SFX)

    Volley ManualFire(const SkillContext& it, const SkillLauncherMissileUnit& source, const TargetList& targets,
                      const MissileBase::Hook& hook = {}) const;
    void ManualFire(const SkillContext& it, const TargetList& targets) const { ManualFire(it, {}, targets); }
};

// One shot: at a point of a unit or weapon, or wherever its launcher says.
struct SkillLauncherFireUnit_Position {
    ENUM_IN_CLASS(eUnitType, int32_t, Owner = 0, MainHero, ExtraWeapon, ByScript)
    eUnitType UnitType = eUnitType::Owner;
    std::string ExtraWeaponAddress, ExtraPosition, SFX;
    FIELDS(UnitType, ExtraWeaponAddress, ExtraPosition, SFX)

    Ref<MissileBase> Fire(const SkillContext& it, const SkillLauncherMissileUnit& source,
                          const MissileBase::Hook& hook = {}) const;
    // Without missiles the target is hit at once.
    Ref<MissileBase> ManualFire(const SkillContext& it, const SkillLauncherMissileUnit& source,
                                const Shot& shot) const;
    Vec2 GetStartPosition(const SkillContext& it) const;
};

struct Fan {
    Vec2 From, Direction;
    int32_t Count = 1;
    float AngleOffset = 0;
    MissileBase::Hook Hook;
    std::optional<eMissileSetType> SetType;  // in place of the source's
    bool IsPlaySfx = true;
};

// A fan of shots about a direction, with one sound.
struct SkillLauncherFireUnit_Angle {
    ENUM_IN_CLASS(eStartType, int32_t, Owner = 0, OwnerMainWeapon, ByScript)
    eStartType StartType = eStartType::Owner;
    std::string ExtraPosition;
    float Angle = 0;       // between two shots
    float MaxAngle = 360;  // of the whole fan
    std::string SFX;
    FIELDS(StartType, ExtraPosition, Angle, MaxAngle, SFX)

    Volley ManualFire(const SkillContext& it, const SkillLauncherMissileUnit& source, const Fan& fan) const;
    // A single one. It counts as going left by where its target stands, not by the target's centre.
    Ref<MissileBase> ManualFireMissile(const SkillContext& it, const SkillLauncherMissileUnit& source,
                                       Shot shot) const;
    Vec2 GetStartPosition(const SkillContext& it) const;
};

// A wave from one point to another.
struct SkillLauncherFireUnit_FieldWave {
    std::string SFX;
    FIELDS(SFX)

    Ref<MissileBase> ManualFire(const SkillContext& it, const SkillLauncherMissileUnit& source,
                                const Shot& shot) const;
};

// A slash where its owner faces, and a second missile along the same line. The next slash drops one that waits.
class SkillLauncherFireUnit_FrostSlash {
public:
    float Missile2Delay = 0;
    float FireDistance = 0;  // ahead of the owner's centre
    std::string SFX1, SFX2;
    FIELDS(Missile2Delay, FireDistance, SFX1, SFX2)

    void Fire(const SkillContext& it, const SkillLauncherMissileUnit& first,
              const SkillLauncherMissileUnit& second);

private:
    ScopeSlot _pending;
};

// A pattern of points about a unit, each fired after its own delay. The next firing drops those that wait.
class SkillLauncherFireUnit_MultiPosition {
public:
    struct PositionInfo {
        Vec2 Position;  // x runs where the pattern faces
        float Delay = 0;
        std::string SFX;
        FIELDS(Position, Delay, SFX)
    };
    ENUM_IN_CLASS(eUnitType, int32_t, Owner = 0, MainHero, ActorByOwnerNearest)
    eUnitType UnitType = eUnitType::Owner;
    std::vector<PositionInfo> PositionInfos;
    int32_t LineCount = 1;  // copies of the pattern
    float LineAngle = 30;   // between them
    float Distance = 0;     // within which it turns to the nearest enemy
    FIELDS(UnitType, PositionInfos, LineCount, LineAngle, Distance)

    void Fire(const SkillContext& it, const SkillLauncherMissileUnit& source);

private:
    ScopeSlot _pending;
};

void PlaySfx(const SkillContext& it, const std::string& address);  // nothing for an empty one

// One missile from a point along a way, with its sound. False when none is to be had.
bool FireAlong(const SkillContext& it, const SkillLauncherMissileUnit& source, Vec2 from, Vec2 way, bool isUpright,
               const std::string& sound);
