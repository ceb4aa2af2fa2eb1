/*
 * Turns an ability into a sprite name by looking its value up in a table, so the entries must
 * stand in the order of eAbilityType.
 */
#pragma once

#include "game/data/ActorTypes.h"
#include "game/data/base/EntryOf.h"

// The icon of an ability in the SkillIconAtlas; "ERROR" for pace and mana, which have none.
inline std::string GetSprite(eAbilityType type) {
    // AttackPhysics and AttackMagical each stand twice because the least and the most attack are
    // separate abilities that share an icon.
    const char* const icons[] = {"",
                                 "MaxHp",
                                 "",
                                 "AttackPhysics",
                                 "AttackPhysics",
                                 "AttackMagical",
                                 "AttackMagical",
                                 "CriticalChance",
                                 "CriticalDamage",
                                 "Penetration",
                                 "DefensePhysicsRate",
                                 "DefenseMagicalRate",
                                 "ElementLevel"};
    // An empty entry ends as "ERROR" instead of a bare prefix.
    const std::string_view icon = EntryOf(icons, type, "");
    return icon.empty() ? "ERROR" : "AbilityType_" + std::string(icon);
}
