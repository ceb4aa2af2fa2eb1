/*
 * Decides which teachers the skill picks carry, counts those picks, and brings a teacher into the
 * party once the count is full. Draw names a teacher for an offer, AddCombineTeacherStack records
 * the pick that carried it, and WelcomeNextAsync later turns one full entry into a unit. They
 * share CombineTeacherCurrent, a deque that is only appended to here, so pointers and references
 * to its entries hold while picks go on.
 */
#include "game/battle/flow/growth/CombineTeachers.h"

#include "engine/base/Services.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/flow/BattleController.h"
#include "game/core/CRandom.h"
#include "game/data/CommonTable.h"
#include "game/data/TeacherTables.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"

namespace {

constexpr int32_t TeachersOfABattle = 3, HighestCombineLevel = 5;

std::vector<const TeacherData*> TeachersWhoJoin() {
    std::vector<const TeacherData*> teachers;
    for (const TeacherData& teacher : Service<TeacherTable>())
        if (teacher.CombineSkillGroup != 0) teachers.push_back(&teacher);
    return teachers;
}

}  // namespace

const CombineTeacherSkillInfo* CombineTeachers::Find(const TeacherData* teacher) const {
    const auto found = std::ranges::find(CombineTeacherCurrent, teacher, &CombineTeacherSkillInfo::Data);
    return found == CombineTeacherCurrent.end() ? nullptr : &*found;
}

const TeacherData* CombineTeachers::Draw() {
    const float bonus = _battle.Party.Support.IncreaseCombineTeacherStackRate;
    // The chance comes first, so the battle's three teachers are not chosen before a roll
    // succeeds.
    if (!CRandom.Chance(CommonTable::Data().BattleCombineTeacherChance + bonus)) return nullptr;
    if (_combineTeacherDatas.empty())
        _combineTeacherDatas = CRandom.GetRandom(TeachersWhoJoin(), TeachersOfABattle);

    // A copy is thinned out, so that a complete teacher leaves the draw but the battle's own
    // choice of three stays as it is.
    std::vector<const TeacherData*> open = _combineTeacherDatas;
    std::erase_if(open,
                  [this](const TeacherData* teacher) { return Find(teacher) && Find(teacher)->IsMaxStack(); });
    return CRandom.GetRandom(open);
}

// For a teacher already known, maxStack is ignored: one begun with 2 is full at its second pick,
// even if that pick says 3.
void CombineTeachers::AddCombineTeacherStack(const TeacherData& teacher, int32_t maxStack) {
    const auto known = std::ranges::find(CombineTeacherCurrent, &teacher, &CombineTeacherSkillInfo::Data);
    if (known != CombineTeacherCurrent.end()) {
        known->Stack++;
        return;
    }
    // The skill's level is settled at the first pick; later picks do not work it out again.
    const SkillData* skill = _battle.Game.Skills.OfLevel(teacher.CombineSkillGroup, GetTeacherCombineSkillLevel());
    CombineTeacherCurrent.push_back({.Data = &teacher, .CombineSkillData = skill, .MaxStack = maxStack});
}

float CombineTeachers::GaugeAfter(const SkillChoice& pick) const {
    const CombineTeacherSkillInfo* known = Find(pick.Teacher);
    // A throwaway entry, as it would stand after the pick: 1 of 2 becomes full and gives 1, an
    // unknown teacher with a maximum of 4 gives 0.25.
    const CombineTeacherSkillInfo after{.Stack = known ? known->Stack + 1 : 1,
                                        .MaxStack = known ? known->MaxStack : pick.TeacherStack};
    return after.Gauge();
}

int32_t CombineTeachers::GetTeacherCombineSkillLevel() const {
    int32_t trained = 0, possible = 0;
    for (const BattleUnitInfo* hero : _battle.HeroInfos) {
        for (const int32_t group : hero->Data->AllSkillGroups) {
            trained += _battle.Game.Player.Heroes->GetSkillLevel(group);
            possible += int32_t(_battle.Game.Skills.OfGroup(group).size());  // each level has a row
        }
    }
    if (possible == 0) return 1;
    // Adding possible - 1 makes the whole division round up: 7 of 30 levels give (35 + 29) / 30 =
    // 2. With nothing trained it gives 0, which the clamp lifts to 1.
    const int32_t roundedUp = (trained * HighestCombineLevel + possible - 1) / possible;
    return std::clamp(roundedUp, 1, HighestCombineLevel);
}

Task<> CombineTeachers::WelcomeNextAsync(Scope& scope) {
    const auto isReady = [](const CombineTeacherSkillInfo& it) { return it.IsMaxStack() && !it.IsActive; };
    const auto found = std::ranges::find_if(CombineTeacherCurrent, isReady);
    if (found == CombineTeacherCurrent.end()) co_return;

    CombineTeacherSkillInfo& teacher = *found;  // a pick meanwhile leaves it in its place
    co_await _battle.WaitForPause(scope);
    // Set before the unit is made, so an entry whose unit cannot be created is not chosen again at
    // the next pick.
    teacher.IsActive = true;
    teacher.UnitInfo = _battle.Party.CreateCombineTeacher(*teacher.Data, teacher.CombineSkillData);
    if (!teacher.UnitInfo) co_return;

    co_await _battle.Screens.ShowCombineTeacherAsync(_battle, teacher, scope);
    co_await _battle.Party.ShowArrivalAsync(*teacher.UnitInfo, teacher.UnitInfo->Data->SpecialFullMent, scope);
    WhenChangeCombineTeacherInfos.Execute();
    _battle.FieldOwner->RebuildAbility();
    for (BattleUnitInfo* hero : _battle.HeroInfos.Copy()) hero->RebuildAbility();
}
