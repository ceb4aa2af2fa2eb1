#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "game/data/SkillTables.h"

class BattleHeroInfo;
struct BattleServices;
struct CharacterInfo;
struct TeacherData;

// One thing that a level-up or a bonus may give: a skill, something at once, or a hero who joins.
struct SkillChoice {
    BattleHeroInfo* Target = nullptr;       // nobody when a hero joins
    std::shared_ptr<const SkillData> Data;  // the copy that the target would have; nothing when a hero joins
    const TeacherData* Teacher = nullptr;   // comes along with the skill
    // So many picks until that teacher joins. Every choice draws it, with a teacher or without.
    int32_t TeacherStack = DrawTeacherStack();
    std::shared_ptr<const CharacterInfo> Joining;
    float Chance = 1;  // of that hero's card

    // For who has nothing left to learn.
    bool IsDefault() const { return Data && Data->BattleLevel == 0; }

private:
    static int32_t DrawTeacherStack();
};
using SkillChoices = std::vector<SkillChoice>;

// The skill at a level of this battle: what it does comes from the hero's own row, how it is launched and told
// from that of the battle level. Nothing when it has no such level.
std::optional<SkillChoice> ChooseSkill(const BattleServices& game, const SkillData* row, int32_t battleLevel);

// A unit takes each row once, but may wear two gems of a kind. No copy is a special skill.
std::shared_ptr<SkillData> CopyOfRow(const SkillData& row);
