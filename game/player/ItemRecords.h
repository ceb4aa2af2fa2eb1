#pragma once

#include <array>
#include <cstdint>

#include "game/data/ItemInfo.h"

struct EffectData;
struct SkillData;

struct EquipInfo : IRewardInfo {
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

struct GemInfo : IRewardInfo {
    int32_t DataIndex = 0;
    int32_t Level = 1;
    uint32_t EquipUniqueIndex = 0;  // the equipment that it sits in
    const GemData* Data = nullptr;
};

struct CardInfo : IRewardInfo {
    int32_t DataIndex = 0;  // the row of the present grade
    int32_t Level = 1;
    int32_t Count = 0;  // copies held for the next grade
    const CardData* Data = nullptr;
};

struct CostumeInfo : IRewardInfo {
    uint32_t UniqueIndex = 0;
    int32_t DataIndex = 0;
    int32_t Option = 0;
    const CostumeData* Data = nullptr;
    const EffectData* CostumeEffectData = nullptr;
};
