#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/data/SkillKinds.h"
#include "game/data/base/GroupTable.h"

struct EffectData;

// One level of a skill: the launcher that runs it and the effects that it applies.
struct SkillData {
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

    // Only in a hero's own copy of a row, which is never stored.
    const SkillData* Row = nullptr;
    int32_t BattleLevel = 0;                  // from 1, of what it has learned in this battle
    std::shared_ptr<const EffectData> Grown;  // by a gem's level, in place of Effects

    FIELDS(Index, Group, Level, Name, Explain, IconSprite, LauncherType, LauncherValue1, StringValue1, Address,
           Effects, ExtraEffects, IsSupportSkill, IsAttackSkill, IsSpecialSkill, LevelUpMaterialCount)
};
class SkillTable : public GroupTable<SkillData> {};

// How the launcher of a skill changes while a battle raises it; Level is the battle level.
class SkillWrapTable : public GroupTable<SkillData> {};
