#pragma once

#include <memory>

#include "game/data/EffectTable.h"
#include "game/data/SkillTables.h"

struct CardInfo;
struct CharacterInfo;
struct ClassInfo;
struct CostumeInfo;
struct CostumeSetData;
struct EquipInfo;
struct GemInfo;
struct IntensiveMajorData;
struct ItemData;
struct TeacherData;

// Skills that a battle makes of what a unit brings along. They carry the effects that come from it and say by
// their class where these come from. What stands for a skill row repeats it; the others are empty. None is a
// special skill.

struct EquipSkillData : SkillData {
    EquipSkillData(std::shared_ptr<const EquipInfo> info, int effectIndex, const SkillData* base);
    std::shared_ptr<const EquipInfo> Info;
    int EquipEffectIndex;  // 0 its base effect, 1 its skill
    const SkillData* BaseSkillData;
};

struct GemSkillData : SkillData {
    GemSkillData(std::shared_ptr<const GemInfo> info, std::shared_ptr<const EffectData> effect,
                 const SkillData* base);
    std::shared_ptr<const GemInfo> Info;
    std::shared_ptr<const EffectData> BuildEffectData;  // at the gem's level, in place of the listed effects
    const SkillData* BaseSkillData;
};

struct CardSkillData : SkillData {
    std::shared_ptr<const CardInfo> Info;
    int EquipEffectIndex = 0;  // which of the card's effects
};

struct ClassSkillData : SkillData {
    std::shared_ptr<const ClassInfo> Info;
};

struct CostumeSkillData : SkillData {
    std::shared_ptr<const CostumeInfo> Info;
};

struct CostumeSetSkillData : SkillData {
    const CostumeSetData* Data = nullptr;
};

struct IntensiveMajorSkillData : SkillData {
    const IntensiveMajorData* Data = nullptr;
};

struct BattleDropItemSkillData : SkillData {
    const ItemData* Data = nullptr;
};

struct StudentIDBuffSkill : SkillData {};

// A skill that a hero is offered while fighting, at a level of this battle: what it does comes from the hero's own
// skill, how it is launched from the row of the battle level.
struct BattleLevelUpSkillData : SkillData {
    BattleLevelUpSkillData(const SkillData* base, const SkillData* wrap, int battleLevel,
                           const TeacherData* teacher);
    const SkillData* BaseSkillData;
    const SkillData* WrapSkillData;
    int BattleLevel;
    const TeacherData* CombineTeacherData;  // comes along with the skill
    int CombineTeacherStack;
};

// Offered when there is nothing to learn.
struct DefaultBattleSkillData : BattleLevelUpSkillData {
    explicit DefaultBattleSkillData(const SkillData* base) : BattleLevelUpSkillData(base, nullptr, 0, nullptr) {}
};

// Offers a hero who joins the battle.
struct AddHeroSkillData : BattleLevelUpSkillData {
    AddHeroSkillData(std::shared_ptr<const CharacterInfo> info, float chance)
        : BattleLevelUpSkillData(nullptr, nullptr, 0, nullptr),
          Info(std::move(info)),
          Chance(chance) {}
    std::shared_ptr<const CharacterInfo> Info;
    float Chance;
};
