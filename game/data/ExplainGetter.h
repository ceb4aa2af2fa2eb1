#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/EventTables.h"
#include "game/data/ItemInfo.h"
#include "game/data/ProgressTables.h"

class CostumeSetTable;
class EffectTable;
class SkillTable;
struct ClassData;
struct CostumeSetData;
struct CurriculumData;
struct EffectData;
struct SkillData;

// Writes what skills, equipment and rewards do, with the numbers of their effects filled into the texts. The N-th
// effect of a skill fills {EffectNFactor1} and the like, the only one of anything else those with 1. Whatever is
// missing gives a text that says so.
class ExplainGetter {
public:
    ExplainGetter(EffectTable& effects, SkillTable& skills);

    std::string Get(const SkillData& skill) const;
    std::string Get(const SkillData* skill) const;  // as a table found it
    std::string Get(std::string_view textKey, const std::vector<int32_t>& effects) const;
    std::string Get(const EffectData& effect) const;
    std::string Get(const CostumeSetData& set) const;

    // As it is at a level.
    std::string Get(const ClassData& attended, int level) const;
    std::string Get(const CurriculumData& curriculum, int level) const;
    std::string Get(const EquipData& equip, int level) const;
    std::string Get(const GemData& gem, int level) const;
    std::string Get(const CardData& card, int option, int level) const;

    // What changes from one level to another: the second fills {EffectDiff1Factor1} and the like.
    std::string GetDiff(const EffectData& before, const EffectData& after) const;
    std::string GetDiff(const EquipData& equip, int prevLevel, int afterLevel) const;
    std::string GetDiff(const GemData& gem, int prevLevel, int afterLevel) const;
    std::string GetDiff(const CardData& card, int option, int prevLevel, int afterLevel) const;

    static std::string GetName(const IRewardInfo& reward);
    static std::string GetName(const SkillData* skill);
    static std::string Get(eEventAchievementType type);
    static std::string Get(eAchievementMissionType type);  // empty for those that the missions' own names explain
    // Mails of the server may only name one of the usual texts.
    static std::string GetMailMessage(std::string_view message);

private:
    const EffectData* FirstEffect(const SkillData& skill) const;
    const EffectData* EffectOf(const GemData& gem) const;
    const EffectData* EffectOf(const CardData& card, int option) const;

    EffectTable& _effects;
    SkillTable& _skills;
};
