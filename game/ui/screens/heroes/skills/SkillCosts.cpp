/*
 * Works out level limits and costs from the skill table on each call and keeps nothing in between.
 */
#include "game/ui/screens/heroes/skills/SkillCosts.h"

#include "engine/base/Services.h"
#include "game/data/SkillTables.h"

int32_t MaxSkillLevel(int32_t skillGroup) {
    // Stays 0 for a group without rows.
    int32_t level = 0;
    for (const SkillData* row : Service<SkillTable>().OfGroup(skillGroup)) level = std::max(level, row->Level);
    return level;
}

int32_t CostOfSkillLevels(int32_t skillGroup, int32_t from, int32_t levels) {
    int32_t cost = 0;
    // The end is excluded: from 3 with 2 levels adds the rows of levels 3 and 4, which leads to
    // level 5.
    for (const SkillData* row : Service<SkillTable>().OfGroup(skillGroup))
        if (row->Level >= from && row->Level < from + levels) cost += row->LevelUpMaterialCount;
    return cost;
}

int32_t AffordableSkillLevels(int32_t skillGroup, int32_t from, int32_t material) {
    const auto& skills = Service<SkillTable>();
    int32_t levels = 0;
    // Stops at the first level that is missing or too dear. If the next levels cost 10, 20 and 30,
    // a material of 35 gives 2, as 30 fits and 60 doesn't.
    while (skills.OfLevel(skillGroup, from + levels + 1) &&
           CostOfSkillLevels(skillGroup, from, levels + 1) <= material)
        levels++;
    return levels;
}
