#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ActorTypes.h"
#include "game/data/base/GroupTable.h"

ENUM(eEquipPart, uint8_t, None = 0, Weapon, Helmet, Armor, Cloak, Shoes, Accessories)
ENUM(eEquipGrade, uint8_t, Normal = 0, Magic, Rare, Unique, Epic, Legendary)
ENUM(eCardType, uint8_t, None = 0, Boss, Elite, Normal, Teacher, Student)
ENUM(eGemColor, uint8_t, Red = 0, Purple, Yellow, Green, Blue)

// Text keys and colours. A value without one gives an empty text or white.
std::string GetTextKey(eEquipGrade grade);
std::string GetTextKey(eCardType type);
Color GetColor(eEquipGrade grade);
Color GetColor(eGemColor color);
Color GetTextColor(eGemColor color);

// Weapons and armour.
struct EquipData {
    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    eEquipPart EquipPart = eEquipPart::None;
    eWeaponType WeaponType = eWeaponType::None;
    int32_t Group = 0;
    eEquipGrade Grade = eEquipGrade::Normal;
    int32_t BaseEffect = 0;
    float BaseEffectLevelFactor = 0;
    float BaseEffectLevelFactor2 = 0;
    int32_t SpecialSkillGroup = 0;
    int32_t SpecialSkillGroup2 = 0;  // its skill is the row whose level is the grade + 1
    int32_t SpecialActorGroup = 0;   // the hero whose own weapon it is
    std::string IconSprite;
    std::string Address;
    int32_t GradeUpGoldCount = 0;
    int32_t LevelUpGoldFactor = 0;
    int32_t LevelUpMaterialFactor = 0;
    std::vector<float> EquipPositionFactors{0, 0};
    std::vector<float> EquipScaleFactors{1, 1};
    int32_t BattlePointFactor = 0;

    FIELDS(Index, Name, Explain, EquipPart, WeaponType, Group, Grade, BaseEffect, BaseEffectLevelFactor,
           BaseEffectLevelFactor2, SpecialSkillGroup, SpecialSkillGroup2, SpecialActorGroup, IconSprite, Address,
           GradeUpGoldCount, LevelUpGoldFactor, LevelUpMaterialFactor, EquipPositionFactors, EquipScaleFactors,
           BattlePointFactor)
};
class EquipTable : public GroupTable<EquipData> {};

struct CardData {
    int32_t Index = 0;
    std::string Name;
    std::string Explain;
    int32_t Group = 0;
    eEquipGrade Grade = eEquipGrade::Normal;
    eCardType CardType = eCardType::None;
    // Options of the card; entry by entry what each grows by with a level.
    std::vector<int32_t> Effects = std::vector<int32_t>(5);
    std::vector<float> EffectLevelFactors = std::vector<float>(5);
    std::vector<float> EffectLevelFactor2s = std::vector<float>(5);
    std::string IconSprite;
    int32_t GradeUpGold = 0;
    int32_t LevelUpGoldFactor = 0;
    int32_t LevelUpMagicStoneFactor = 0;
    int32_t ConvertCount = 0;
    std::vector<float> CardPositionFactors{0, 0};
    std::vector<float> CardScaleFactors{1, 1};
    int32_t BattlePointFactor = 0;
    std::vector<int32_t> Recommends;  // groups of heroes
    bool IsBanRandomSelect = false;

    FIELDS(Index, Name, Explain, Group, Grade, CardType, Effects, Column(EffectLevelFactors, "EF1-[0]"),
           Column(EffectLevelFactor2s, "EF2-[0]"), IconSprite, GradeUpGold, LevelUpGoldFactor,
           LevelUpMagicStoneFactor, ConvertCount, CardPositionFactors, CardScaleFactors, BattlePointFactor,
           Recommends, IsBanRandomSelect)
};
class CardTable : public GroupTable<CardData> {};

// Set into equipment.
struct GemData {
    int32_t Index = 0;
    std::string Name;
    int32_t SkillGroup = 0;  // this and the next are keys of skill rows
    float EffectLevelFactor = 0;
    float EffectLevelFactor2 = 0;
    int32_t SkillGroup2 = 0;
    int32_t WeaponGroup = 0;
    float Effect2LevelFactor = 0;
    float Effect2LevelFactor2 = 0;
    std::string IconSprite;
    int32_t LevelUpGoldFactor = 0;
    eGemColor GemColor = eGemColor::Red;
    std::string Explain;
    int32_t BattlePointFactor = 0;

    // The row as it works in that weapon, if it is in any: in the one that the gem was cut for, the second skill
    // takes the place of the first.
    GemData In(const EquipData* weapon) const;

    FIELDS(Index, Name, SkillGroup, EffectLevelFactor, EffectLevelFactor2, SkillGroup2, WeaponGroup,
           Effect2LevelFactor, Effect2LevelFactor2, IconSprite, LevelUpGoldFactor, GemColor, Explain,
           BattlePointFactor)
};
class GemTable : public BaseTable<GemData> {};

// What a forged weapon may be given, by weight.
struct ForgeData {
    int32_t Index = 0;
    int32_t SkillGroup = 0;
    int32_t Chance = 0;
    eWeaponType WeaponType = eWeaponType::None;

    FIELDS(Index, SkillGroup, Chance, WeaponType)
};
class ForgeTable : public BaseTable<ForgeData> {};
