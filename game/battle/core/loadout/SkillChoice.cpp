/*
 * Builds the skill that a level-up may offer by joining two rows: the hero's own for what it does,
 * the battle level's for how it is launched. The result is a copy, so the tables stay as they are.
 */
#include "game/battle/core/loadout/SkillChoice.h"

#include "game/battle/core/BattleServices.h"
#include "game/core/CRandom.h"
#include "game/data/CommonTable.h"

int32_t SkillChoice::DrawTeacherStack() {
    const CommonData& rules = CommonTable::Data();
    return CRandom.Range(rules.BattleCombineTeacherStackMin, rules.BattleCombineTeacherStackMax);
}

std::optional<SkillChoice> ChooseSkill(const BattleServices& game, const SkillData* row, int32_t battleLevel) {
    const SkillData* launched = row ? game.SkillWraps.OfLevel(row->Group, battleLevel) : nullptr;
    if (!launched) return {};
    const std::shared_ptr<SkillData> skill = CopyOfRow(*row);
    skill->BattleLevel = battleLevel;
    // From here on Level is that of the battle level's row; the hero's own is still found through
    // Row.
    skill->Level = launched->Level;
    skill->Explain = launched->Explain;
    skill->LauncherType = launched->LauncherType;
    skill->LauncherValue1 = launched->LauncherValue1;
    skill->StringValue1 = launched->StringValue1;
    skill->Address = launched->Address;
    return SkillChoice{.Data = skill};
}

std::shared_ptr<SkillData> CopyOfRow(const SkillData& row) {
    auto copy = std::make_shared<SkillData>(row);
    // A bare pointer, so the row has to outlive its copy.
    copy->Row = &row;
    copy->Index = 0;
    copy->IsSpecialSkill = false;
    return copy;
}
