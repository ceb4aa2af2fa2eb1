/*
 * Draws the teacher screen and its skill cells. Initialize shows the teacher and the main skill as
 * they stand at that moment and ties the support skills to their rows, through which a turn of the
 * arrows reaches the cells.
 */
#include "game/ui/screens/academy/classes/UIClassTeacherView.h"

#include "game/data/AcademyTables.h"
#include "game/data/ActorTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/TeacherTables.h"

void UIClassTeacherSlotCell::Show(UIClassTeacherModel::SkillCellInfo& row) {
    Card->Setup(row.Skill);
    Card->ImageSkillIcon->Grey = row.IsLock ? 1 : 0;
    ImageSkillIconHeader->Tint = row.IsLock ? IconHeaderLockColor : IconHeaderNormalColor;
    Lock->SetActive(row.IsLock);
    // The arrows don't depend on the lock, so the levels of a locked skill can be looked through
    // too.
    ButtonLeft->SetActive(row.IsVisibleButtonLeft);
    ButtonRight->SetActive(row.IsVisibleButtonRight);
}

void UIClassTeacherView::Initialize(UIClassTeacherModel::Showing& it) {
    // Without a teacher record this block, emblem included, is left untouched.
    if (const TeacherData* teacher = it.MainTeacherData) {
        ImageClassEmblem->ShowIcon("ClassIconAtlas", it.Data.IconSprite);
        ImageTeacherPortrait->ShowIcon("TeacherPortraitAtlas", teacher->Portrait);
        TextTeacherName->SetKey(teacher->Name);
        TextTeacherMent->SetKey(teacher->BattleWaveStartMent);
    }
    MainSkill->Setup(it.MainSkillInfo);
    ShowRows(it.SkillCellInfos, *ScrollView, it.Life, {.Step = 0});
}
