#pragma once

#include <cstdint>
#include <string>

#include "engine/base/fields/Enum.h"
#include "engine/base/math/Math.h"

// What heroes, monsters, their gear and their skills are described with.

ENUM(eAbilityType, int32_t, None = 0, MaxHp, MovePower, AttackPhysicsMin, AttackPhysicsMax, AttackMagicalMin,
     AttackMagicalMax, CriticalChance, CriticalDamage, Penetration, DefensePhysicsRate, DefenseMagicalRate,
     ElementLevel, MaxMana, GetMana, Last)

ENUM(eWeaponType, uint8_t, None = 0, Sword, Spear, Bow, Gun, Staff)
ENUM(eActorGrade, int32_t, None = 0, Elite, Boss)
ENUM(eActorGradeFlag, int32_t, None = 0, Normal = 1, Elite = 2, Boss = 4)
ENUM(eActorRarity, int32_t, Common = 0, Noble, Royal)
ENUM(eAttackType, int32_t, Physics = 0, Magical)
ENUM(eActorElement, int32_t, Fire = 0, Water, Wind, Earth)
ENUM(eActorPosition, int32_t, Leader = 0, Follower)
ENUM(eActorRole, int32_t, BossDealer = 0, WideDealer, HybridDealer, SurvivalSupporter, BuffSupporter)

// Text keys, colours and icons. A value without one gives an empty text or white.
std::string GetTextKey(eActorElement element);
std::string GetTextKey(eActorPosition position);
std::string GetTextKey(eActorRole role);
std::string GetTextKey(eAttackType type);
std::string GetTextKey(eWeaponType type);
std::string GetTextKey(eAbilityType type);
std::string GetIconAddress(eWeaponType type);
Color GetColor(eActorRarity rarity);
Color GetColor(eWeaponType type);

// Shown as a percentage.
bool IsRateAbility(eAbilityType type);

bool IsContainFlag(eActorGradeFlag flags, eActorGrade grade);
