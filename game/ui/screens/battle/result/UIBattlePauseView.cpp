/*
 * Draws the pause screen from lists that the model has already filled.
 */
#include "game/ui/screens/battle/result/UIBattlePauseView.h"

#include "game/data/TeacherTables.h"

void UIBattlePauseCombineTeacherSlotCell::Show(const CombineTeacherSkillInfo*& teacher) {
    ImagePortrait->ShowIcon("TeacherPortraitAtlas", teacher->Data->GetPortrait(0));
    // A teacher without a skill still gets a cell, with an empty icon name.
    ImageSkillIcon->ShowIcon("SkillIconAtlas",
                             teacher->CombineSkillData ? teacher->CombineSkillData->IconSprite : "");
}

void UIBattlePauseView::Initialize(UIBattlePauseModel::Showing& it) {
    it.Party.Show(*Container, it.Life);
    // Without a complete teacher the whole section is hidden.
    CombineTeacherRoot->SetActive(!it.Teachers.empty());
    ShowRows(it.Teachers, *ContainerCombineTeacher, it.Life);
    DamageShares->Setup(it.Shares, it.Life);
}
