#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "game/data/ItemInfo.h"

struct EffectData;
struct SkillData;
enum class eEquipGrade : uint8_t;

// Gold and the material of the kind, for one or more levels.
struct LevelUpCost {
    int32_t Gold = 0, Material = 0;
};

struct EquipInfo : IRewardInfo {
    uint32_t UniqueIndex = 0;
    int32_t DataIndex = 0;
    int32_t Level = 1;
    std::array<int32_t, 3> Gems{};  // the gem row in each socket; 0: empty, below: closed
    bool IsLock = false;            // the player keeps it from being used up
    int32_t RandomSkillGroup = 0;
    int32_t EquipActorGroup = 0;  // who wears it, 0 for nobody
    const EquipData* Data = nullptr;
    const SkillData* SpecialSkillData2 = nullptr;

    std::string NameKey() const override;
    int32_t GetLevel() const { return Level; }
    static constexpr int32_t GetMaxLevel() { return 100; }
    int32_t GetBattlePoint() const;
    int32_t GetEquipSkillEffectGroup() const;
    // For reaching a level, and for the next so many levels together.
    int32_t GetLevelUpGoldCount(int32_t level) const;
    int32_t GetLevelUpMaterialCount(int32_t level) const;
    LevelUpCost GetLevelUpRequirements(int32_t levelUpCount) const;
    bool IsGemEquipped() const;
};

struct GemInfo : IRewardInfo {
    int32_t DataIndex = 0;
    int32_t Level = 1;
    uint32_t EquipUniqueIndex = 0;  // the equipment that it sits in
    const GemData* Data = nullptr;

    std::string NameKey() const override;
    int32_t GetLevel() const { return Level; }
    static constexpr int32_t GetMaxLevel() { return 100; }
    int32_t GetBattlePoint() const;
    int32_t GetLevelUpGoldCount(int32_t level) const;
    static constexpr int32_t GetLevelUpMaterialCount() { return 1; }  // for each try
    float GetLevelUpChance() const;
};

struct CardInfo : IRewardInfo {
    int32_t DataIndex = 0;  // the row of the present grade
    int32_t Level = 1;
    int32_t Count = 0;  // copies held for the next grade
    const CardData* Data = nullptr;

    std::string NameKey() const override;
    int32_t GetLevel() const { return Level; }
    static constexpr int32_t GetMaxLevel() { return 100; }
    int32_t GetBattlePoint() const;
    int32_t GetLevelUpGoldCount(int32_t level) const;
    int32_t GetLevelUpMagicStoneCount(int32_t level) const;
    LevelUpCost GetLevelUpRequirements(int32_t levelUpCount) const;
    // Copies for the step from a grade to the next one.
    static int32_t GetGradeUpReqCount(eEquipGrade grade);
    int32_t GetGradeUpReqCount() const;
    // Copies that are still missing for the grade Epic.
    int32_t GetAllGradeUpReqCount() const;
};

struct CostumeInfo : IRewardInfo {
    uint32_t UniqueIndex = 0;
    int32_t DataIndex = 0;
    int32_t Option = 0;
    const CostumeData* Data = nullptr;
    const EffectData* CostumeEffectData = nullptr;

    std::string NameKey() const override;
};
