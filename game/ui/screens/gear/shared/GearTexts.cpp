/*
 * Builds the shared wording for levels, power, gems and weapon options. Colours are written into
 * the text as tags, so it must go to a text that reads them.
 */
#include "game/ui/screens/gear/shared/GearTexts.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ExplainGetter.h"
#include "game/data/GearTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TextTable.h"
#include "game/ui/screens/gear/shared/GearRules.h"

std::string LevelText(int32_t level) { return Format("Lv.{0}", level); }
std::string NextLevelText(int32_t level) { return Format("<color=#3a51ff>Lv.{0}</color>", level); }

std::string GainedLevelText(int32_t level, int32_t prevLevel) {
    return Format("Lv.{0}<color=#f7186c>(+{1})</color>", level, level - prevLevel);
}

std::string PowerText(int32_t battlePoint) {
    // The table's text is itself the format, so each language needs its own {0} for the number.
    return Format(TextTable::Get("UI_EquipView_IndividualPower"), battlePoint);
}

std::string GemNameText(const GemInfo& gem) {
    return Format("Lv.{0} {1}", gem.Level, TextTable::Get(gem.Data->Name));
}

std::string WeaponOptionText(const EquipInfo& weapon, const EquipData& grade) {
    // A skill group in the grade's row goes before the weapon's own RandomSkillGroup; 0 means that
    // the row has none.
    const int32_t group = grade.SpecialSkillGroup ? grade.SpecialSkillGroup : weapon.RandomSkillGroup;
    const SkillTable& skills = Service<SkillTable>();
    // Skill levels are one ahead of the grade's number: grade 2 reads level 3.
    const SkillData* skill = skills.OfLevel(group, int32_t(grade.Grade) + 1);
    // Options need no level beyond the last grade that can be reached.
    if (!skill && IsMaxGrade(grade)) skill = skills.OfLevel(group, int32_t(eEquipGrade::Epic) + 1);
    return Service<ExplainGetter>().Get(skill);
}
