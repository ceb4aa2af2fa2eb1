/*
 * Builds the description of a class's base skill and draws such descriptions on a card.
 */
#include "game/ui/screens/academy/classes/ClassSkills.h"

#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"

ClassSkillInfo BaseSkillOf(const ClassData& attended, int32_t level, std::string levelText) {
    const SkillData* skill = Service<SkillTable>().Find(attended.BaseSkillIndex);
    // A missing skill gives an info without Data, which Setup turns into a hidden card.
    if (!skill) return {};
    return {skill, std::move(levelText), Service<ExplainGetter>().Get(attended, level),
            "UI_TeacherSkill_Guide_Passive"};
}

void UIClassSkillCard::Setup(const ClassSkillInfo& skill) {
    // Set in both directions, so a card that was hidden comes back with the next skill.
    Object().SetActive(skill.Data);
    if (!skill.Data) return;
    ImageSkillIcon->ShowIcon("SkillIconAtlas", skill.Data->IconSprite);
    TextLevel->Set(skill.LevelText);
    TextName->SetKey(skill.Data->Name);
    TextExplain->Set(skill.Explain);
    // An empty key clears the tip instead of being looked up.
    TextTip->Set(skill.TipText.empty() ? "" : TextTable::Get(skill.TipText));
}
