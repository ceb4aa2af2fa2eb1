/*
 * Holds one number per ability and hands them out paired with their eAbilityType, so that a caller
 * can loop over abilities instead of naming fields.
 */
#pragma once

#include <array>
#include <utility>

#include "game/data/ActorTypes.h"

// What owning a skin or a title adds to its hero, one number for each ability.
struct StatBonuses {
    float MaxHp = 0;
    float MovePower = 0;
    float AttackPhysicsMin = 0;
    float AttackPhysicsMax = 0;
    float AttackMagicalMin = 0;
    float AttackMagicalMax = 0;
    float CriticalChance = 0;
    float CriticalDamage = 0;
    float Penetration = 0;
    float DefensePhysicsRate = 0;
    float DefenseMagicalRate = 0;
    float ElementLevel = 0;
    float MaxMana = 0;
    float GetMana = 0;

    // All of them, in the order of the enumeration, zeros included.
    std::array<std::pair<eAbilityType, float>, 14> GetAbilities() const {
        // The outer braces are for the std::array and the next for the plain array inside it. A
        // new field needs its pair here and a larger size in the return type: with the size raised
        // but no pair added, the last element would silently be a zeroed pair, while one pair too
        // many does not compile.
        return {{{eAbilityType::MaxHp, MaxHp},
                 {eAbilityType::MovePower, MovePower},
                 {eAbilityType::AttackPhysicsMin, AttackPhysicsMin},
                 {eAbilityType::AttackPhysicsMax, AttackPhysicsMax},
                 {eAbilityType::AttackMagicalMin, AttackMagicalMin},
                 {eAbilityType::AttackMagicalMax, AttackMagicalMax},
                 {eAbilityType::CriticalChance, CriticalChance},
                 {eAbilityType::CriticalDamage, CriticalDamage},
                 {eAbilityType::Penetration, Penetration},
                 {eAbilityType::DefensePhysicsRate, DefensePhysicsRate},
                 {eAbilityType::DefenseMagicalRate, DefenseMagicalRate},
                 {eAbilityType::ElementLevel, ElementLevel},
                 {eAbilityType::MaxMana, MaxMana},
                 {eAbilityType::GetMana, GetMana}}};
    }
};
