#pragma once

#include "engine/base/fields/Enum.h"
#include "engine/physics/LayerMask.h"
#include "game/data/ActorTypes.h"

ENUM(eUnitType, int32_t, None = 0, Hero, HeroSummon, Enemy, EnemyBoss, DropItem, FieldOwner)
ENUM(eUnitTypeFlag, int32_t, None = 0, Hero = 1, HeroSummon = 2, Enemy = 4, EnemyBoss = 8, DropItem = 16,
     FieldOwner = 32)

constexpr bool IsContainFlag(eUnitTypeFlag flags, eUnitType type) {
    return type != eUnitType::None && (int32_t(flags) >> (int32_t(type) - 1) & 1);
}

constexpr bool IsHeroSide(eUnitType type) { return type == eUnitType::Hero || type == eUnitType::HeroSummon; }
constexpr bool IsEnemySide(eUnitType type) { return type == eUnitType::Enemy || type == eUnitType::EnemyBoss; }

// Drops and the field owner belong to no team.
constexpr bool IsEqualTeam(eUnitType one, eUnitType other) {
    return (IsHeroSide(one) && IsHeroSide(other)) || (IsEnemySide(one) && IsEnemySide(other));
}

// Whether the skills of the one hit the other. Those of the field owner hit the heroes.
constexpr bool IsHostile(eUnitType owner, eUnitType target) {
    if (IsHeroSide(owner)) return IsEnemySide(target);
    return (IsEnemySide(owner) || owner == eUnitType::FieldOwner) && IsHeroSide(target);
}

// The layer that the collider of such a unit lies on, and the layers of those that it hits.
int UnitType2Layer(eUnitType type);
LayerMask GetEnemyLayerMask(eUnitType owner);
