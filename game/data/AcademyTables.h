#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/ActorTypes.h"
#include "game/data/ItemInfo.h"
#include "game/data/base/BaseTable.h"

// An enumeration that one table stores wider than the others.
template <NamedEnum Enum, class Number>
struct StoredAs {
    Number Value = 0;
    operator Enum() const { return Enum(Value); }
};
template <NamedEnum Enum, class Number>
struct TypeOfField<StoredAs<Enum, Number>> {
    static const FieldType& Get() {
        static const EnumField type(EnumOf<Enum>(), TypeOfField<Number>::Get());
        return type;
    }
};

// A class that heroes attend and raise together.
struct ClassData {
    int32_t Index = 0;
    std::string Name;
    std::string Ment;
    std::string Explain;
    int32_t BaseSkillIndex = 0;
    int32_t BaseEffect = 0;
    float BaseEffectLevelFactor = 0;
    float BaseEffectLevelFactor2 = 0;
    std::vector<int32_t> SupportGroups;  // skills offered in battle: five, a sixth from level 5, the rest from 10
    std::string IconSprite;
    int32_t LevelUpItemIndex = 0;
    int32_t LevelUpCurrencyFactor = 0;
    int32_t LevelUpGoldFactor = 0;
    int32_t Teacher = 0;

    FIELDS(Index, Name, Ment, Explain, BaseSkillIndex, BaseEffect, BaseEffectLevelFactor, BaseEffectLevelFactor2,
           SupportGroups, IconSprite, LevelUpItemIndex, LevelUpCurrencyFactor, LevelUpGoldFactor, Teacher)
};
class ClassTable : public BaseTable<ClassData> {};

ENUM(eCurriculumType, int32_t, None = 0, Battle, Support)

// A course of the academy. Index is also the group of its skill, whose level is that of the course.
struct CurriculumData {
    int32_t Index = 0;
    eCurriculumType CurriculumType = eCurriculumType::None;
    float BaseEffectLevelFactor = 0;
    float BaseEffectLevelFactor2 = 0;
    int32_t MaxLevel = 0;
    ItemInfo ReqOpenItem;
    ItemInfo ReqLevelUpItem;
    int32_t ReqUnlockCurriculumIndex = 0;
    int32_t OpenTalk = 0;

    FIELDS(Index, CurriculumType, BaseEffectLevelFactor, BaseEffectLevelFactor2, MaxLevel, ReqOpenItem,
           ReqLevelUpItem, ReqUnlockCurriculumIndex, OpenTalk)
};
class CurriculumTable : public BaseTable<CurriculumData> {};

// Mastery of one kind of weapon.
struct IntensiveMajorData {
    int32_t Index = 0;
    int32_t SaveIndex = 0;
    StoredAs<eWeaponType, int32_t> WeaponType;
    int32_t Effect = 0;
    float BaseEffectLevelFactor = 0;
    float BaseEffectLevelFactor2 = 0;
    int32_t MaxLevel = 0;

    static std::string GetIntensiveMajorName(eWeaponType type) {
        return "UI_Major_" + EnumName(type) + "Mastery_Content";
    }

    FIELDS(Index, SaveIndex, WeaponType, Effect, BaseEffectLevelFactor, BaseEffectLevelFactor2, MaxLevel)
};
class IntensiveMajorTable : public BaseTable<IntensiveMajorData> {};
