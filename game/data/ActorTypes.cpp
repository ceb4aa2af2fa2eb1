/*
 * Turns enumeration values into text keys, icon addresses and colors, and answers two questions
 * about abilities and grades. The arrays are read by the number of the value, so their order must
 * follow the enumeration, and a new value needs its entry at the same place.
 */
#include "game/data/ActorTypes.h"

#include "game/data/base/EntryOf.h"

std::string GetTextKey(eActorElement element) { return "UI_CharacterView_Element_" + EnumName(element); }

std::string GetTextKey(eActorPosition position) {
    const char* const keys[] = {"UI_CharacterView_Position_Leader", "UI_CharacterView_Position_Follower"};
    return EntryOf(keys, position, "ERROR");
}

std::string GetTextKey(eActorRole role) {
    // Asks first whether the value is a known one, so that no key is built for a role without a
    // name.
    return EnumOf<eActorRole>().Find(int64_t(role)) ? "UI_CharacterView_Role_" + EnumName(role) : "ERROR";
}

std::string GetTextKey(eAttackType type) {
    const char* const keys[] = {"AttackType_Physics", "AttackType_Magical"};
    return EntryOf(keys, type, "");
}

std::string GetTextKey(eWeaponType type) { return "WeaponType_" + EnumName(type); }

std::string GetTextKey(eAbilityType type) {
    // The entry at 0 is empty and ends as ERROR, the same as a value beyond the list.
    const char* const keys[] = {"", "HP", "Speed", "MinPhysics", "MaxPhysics", "MinMagical", "MaxMagical",
                                "CriRate", "CriDamage", "Penetration",
                                // These two hold each other's place in the text table.
                                "DEFMagical", "DEFPhysics", "Elemental", "MaxMana", "GetMana"};
    const std::string_view key = EntryOf(keys, type, "");
    return key.empty() ? "ERROR" : "UI_SkinView_Stat_" + std::string(key);
}

std::string GetIconAddress(eWeaponType type) {
    const char* const icons[] = {"", "Common_Sword", "Common_Spear", "Common_Bow", "Common_Gun", "Common_Staff"};
    return EntryOf(icons, type, "");
}

Color GetColor(eActorRarity rarity) {
    const Color colors[] = {{0.63f, 0.63f, 0.65f}, {0.49f, 0.61f, 0.41f}, {0.96f, 0.68f, 0.36f}};
    return EntryOf(colors, rarity);
}

Color GetColor(eWeaponType type) {
    const Color colors[] = {{},
                            Color::Hex(0xe07398),
                            Color::Hex(0xffbf6d),
                            Color::Hex(0x84b0b6),
                            Color::Hex(0xa18dd6),
                            Color::Hex(0x6e9fc7)};
    return EntryOf(colors, type);
}

bool IsRateAbility(eAbilityType type) {
    switch (type) {
    case eAbilityType::MovePower:
    case eAbilityType::CriticalChance:
    case eAbilityType::CriticalDamage:
    case eAbilityType::Penetration:
    case eAbilityType::DefensePhysicsRate:
    case eAbilityType::DefenseMagicalRate: return true;
    default: return false;
    }
}

bool IsContainFlag(eActorGradeFlag flags, eActorGrade grade) {
    // Bit n stands for grade n: flags of 10 hold the grades 1 and 3. Find comes first, since
    // shifting by a negative or too large number is undefined.
    return EnumOf<eActorGrade>().Find(int64_t(grade)) && (int32_t(flags) >> int32_t(grade) & 1);
}
