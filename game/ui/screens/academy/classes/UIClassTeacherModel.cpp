/*
 * Fills the teacher screen with the teacher's record, the main skill at the class's level and a
 * cell for each support skill that has a level 1. SupportCellAt settles lock and tip from the
 * place and the class level, then TurnTo adds the skill, its texts and the arrow flags. The arrows
 * use TurnTo again, which leaves lock and tip alone, so both survive a change of level.
 */
#include "game/ui/screens/academy/classes/UIClassTeacherModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/ProgressTables.h"
#include "game/data/SkillTables.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/ProgressRecords.h"

namespace {

using SupportCell = UIClassTeacherModel::SkillCellInfo;

std::string ClassSkillLevelText(int32_t level, bool isLast) {
    return Format(isLast ? "Lv.<color=#f7186c>{0}</color>" : "Lv.{0}", level);
}

// As a battle can raise it. Weapons have the same skills at higher levels, too.
const SkillData* SupportSkillAt(int32_t group, int32_t level) {
    // SkillWrapTable is the filter here: a level that only SkillTable knows gives null, and the
    // arrows stop before it.
    return Service<SkillWrapTable>().OfLevel(group, level) ? Service<SkillTable>().OfLevel(group, level) : nullptr;
}

// False when the skill has no such level.
bool TurnTo(SupportCell& cell, int32_t group, int32_t level) {
    const SkillData* skill = SupportSkillAt(group, level);
    // Nothing has been written yet, so after a false the cell still holds its former level.
    if (!skill) return false;
    cell.IsVisibleButtonLeft = SupportSkillAt(group, level - 1);
    cell.IsVisibleButtonRight = SupportSkillAt(group, level + 1);
    cell.Skill.Data = skill;
    // Needs the flag set above: with no level to the right, this one is the last.
    cell.Skill.LevelText = ClassSkillLevelText(level, !cell.IsVisibleButtonRight);
    cell.Skill.Explain = Service<ExplainGetter>().Get(*skill);
    return true;
}

SupportCell SupportCellAt(size_t place, int32_t classLevel) {
    const auto late = std::ranges::find(LateSupportSkills, place, &LateSupportSkill::Place);
    // A class level equal to late->ClassLevel already opens the place, which then falls through to
    // the general tip.
    if (late != std::end(LateSupportSkills) && classLevel < late->ClassLevel)
        return {.Skill = {.TipText = late->Tip}, .IsLock = true};
    // Places beyond the last entry open at MaxLevel and carry no tip. This takes that entry's
    // Place for the highest, so the entries' order matters.
    if (place > std::rbegin(LateSupportSkills)->Place) return {.IsLock = classLevel < ClassInfo::MaxLevel};
    return {.Skill = {.TipText = "UI_TeacherSkill_Guide_Support"}};
}

}  // namespace

void UIClassTeacherModel::WhenOpenView(Showing& it) {
    it.MainTeacherData = Service<TeacherTable>().Find(it.Data.Teacher);
    const auto info = _player.Progress->GetClassInfo(it.Data.Index);
    // Without a player record only the teacher is filled in; the main skill and the rows keep
    // their defaults.
    if (!info) return;
    const int32_t level = info->Level;
    it.MainSkillInfo = BaseSkillOf(it.Data, level, ClassSkillLevelText(level, level >= ClassInfo::MaxLevel));

    std::vector<SkillCellInfo> cells;
    for (size_t place = 0; place < it.Data.SupportGroups.size(); place++) {
        SkillCellInfo cell = SupportCellAt(place, level);
        // A group without a level 1 gets no cell, but place still counts on, so the locks of later
        // skills don't shift.
        if (TurnTo(cell, it.Data.SupportGroups[place], 1)) cells.push_back(std::move(cell));
    }
    it.SkillCellInfos = std::move(cells);
    it.SkillCellInfos.WhenPressed = [&it](SkillCellInfo& cell, std::string_view arrow) {
        const SkillData& shown = *cell.Skill.Data;
        // From level 3, "Left" asks for 2 and any other name for 4. A missing level changes
        // nothing and needs no redraw.
        if (TurnTo(cell, shown.Group, shown.Level + (arrow == "Left" ? -1 : 1))) it.SkillCellInfos.Refresh();
    };
}
