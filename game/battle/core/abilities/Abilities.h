/*
 * Stores one Decimal per ability type in a fixed array, so a lookup needs no search and cannot
 * fail. Reading and writing go through the same mapping from type to slot, which sends numbers
 * outside the enum's range to slot 0. The build order is a separate list and has no influence on
 * the slots.
 */
#pragma once

#include <array>

#include "engine/base/math/Decimal.h"
#include "game/data/ActorTypes.h"

// Each maximum comes before the minimum that it limits.
inline constexpr eAbilityType AbilityBuildOrder[] = {eAbilityType::MaxHp,
                                                     eAbilityType::MovePower,
                                                     eAbilityType::AttackPhysicsMax,
                                                     eAbilityType::AttackPhysicsMin,
                                                     eAbilityType::AttackMagicalMax,
                                                     eAbilityType::AttackMagicalMin,
                                                     eAbilityType::CriticalChance,
                                                     eAbilityType::CriticalDamage,
                                                     eAbilityType::Penetration,
                                                     eAbilityType::DefensePhysicsRate,
                                                     eAbilityType::DefenseMagicalRate,
                                                     eAbilityType::ElementLevel,
                                                     eAbilityType::MaxMana,
                                                     eAbilityType::GetMana};

// Goes by the order of the enum, both ends included: a value inserted between these two would
// count as an attack ability as well.
constexpr bool IsAttackAbility(eAbilityType type) {
    return type >= eAbilityType::AttackPhysicsMin && type <= eAbilityType::AttackMagicalMax;
}

// A number for each ability. Rows name abilities by number: what names none is counted where nobody looks.
class Abilities {
public:
    Decimal& operator[](eAbilityType type) { return _values[PlaceOf(type)]; }
    const Decimal& operator[](eAbilityType type) const { return _values[PlaceOf(type)]; }

private:
    static constexpr size_t Count = size_t(eAbilityType::Last);
    // A negative number becomes a huge size_t and fails the same test as one that is too large.
    // Last itself is out of range too. All of these share slot 0, so what is written for one is
    // read back for another.
    static constexpr size_t PlaceOf(eAbilityType type) { return size_t(type) < Count ? size_t(type) : 0; }
    std::array<Decimal, Count> _values;
};
