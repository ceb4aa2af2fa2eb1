#pragma once

#include <array>
#include <cstdint>

struct CardData;
struct CostumeData;
struct EffectData;
struct EquipData;
struct GemData;
struct SkillData;

struct EquipInfo {
    uint32_t UniqueIndex = 0;
    int32_t DataIndex = 0;
    int32_t Level = 1;
    std::array<int32_t, 3> Gems{};  // the gem row in each socket, below 1 when empty
    bool IsLock = false;            // the player keeps it from being used up
    int32_t RandomSkillGroup = 0;
    int32_t EquipActorGroup = 0;  // who wears it, 0 for nobody
    const EquipData* Data = nullptr;
    const SkillData* SpecialSkillData2 = nullptr;
};

struct GemInfo {
    int32_t DataIndex = 0;
    int32_t Level = 1;
    uint32_t EquipUniqueIndex = 0;  // the equipment that it sits in
    const GemData* Data = nullptr;
};

struct CardInfo {
    int32_t DataIndex = 0;  // the row of the present grade
    int32_t Level = 1;
    int32_t Count = 0;  // copies held for the next grade
    const CardData* Data = nullptr;
};

struct CostumeInfo {
    uint32_t UniqueIndex = 0;
    int32_t DataIndex = 0;
    int32_t Option = 0;
    const CostumeData* Data = nullptr;
    const EffectData* CostumeEffectData = nullptr;
};
