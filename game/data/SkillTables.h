#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/data/SkillKinds.h"
#include "game/data/base/GroupTable.h"

// One level of a skill: the launcher that runs it and the effects that it applies. What a battle builds from other
// sources derives from it (SkillSources.h).
struct SkillData {
    virtual ~SkillData() = default;

    int32_t Index = 0;
    int32_t Group = 0;
    int32_t Level = 0;
    std::string Name;
    std::string Explain;
    std::string IconSprite;
    eSkillLauncherType LauncherType{};
    float LauncherValue1 = 0;
    std::string StringValue1;
    std::string Address;
    std::vector<int32_t> Effects;
    std::vector<int32_t> ExtraEffects;  // applied by some launchers, on their own terms
    bool IsSupportSkill = false;
    bool IsAttackSkill = false;
    bool IsSpecialSkill = false;
    int32_t LevelUpMaterialCount = 0;

    FIELDS(Index, Group, Level, Name, Explain, IconSprite, LauncherType, LauncherValue1, StringValue1, Address,
           Effects, ExtraEffects, IsSupportSkill, IsAttackSkill, IsSpecialSkill, LevelUpMaterialCount)
};
class SkillTable : public GroupTable<SkillData> {};

// How the launcher of a skill changes while a battle raises it; Level is the battle level.
class SkillWrapTable : public GroupTable<SkillData> {};
