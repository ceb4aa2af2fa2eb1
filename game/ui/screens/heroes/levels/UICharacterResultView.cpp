/*
 * Shows a level-up or a grade-up. Name, battle points and ability rows are common to both; the
 * growth then decides which objects are visible, and whether the grade's details or an
 * illustration is filled in.
 */
#include "game/ui/screens/heroes/levels/UICharacterResultView.h"

#include "game/data/ActorTables.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/cells/SlotCell.h"

void UICharacterResultView::Initialize(UICharacterResultModel::Showing& it) {
    const bool isGradeUp = it.Growth == eGrowth::Grade;
    TextTitle->SetKey(isGradeUp ? "UI_CharacterResult_GradeUp" : "UI_CharacterResult_LevelUp");
    TextName->SetKey(it.Hero->Data->Name);
    TextLevel->Set(it.TextLevel);
    TextBattlePoint->Set(it.TextBattlePoint);
    ShowRows(it.AbilityCellInfos, *RectTContainer, it.Life, {.Step = 0.08f, .Together = 2});

    // These are set for both kinds of growth, so nothing depends on how the objects were left
    // before.
    TextLevel->Object().SetActive(!isGradeUp);
    GradePicture->SetActive(isGradeUp);
    GradeTexts->SetActive(isGradeUp);
    if (isGradeUp)
        ShowGrade(*it.Hero->Data);
    else
        it.Life.Start(ShowIllustAsync(it.Hero->GetIllustDataAddress(), it.Life));
}

void UICharacterResultView::ShowGrade(const ActorData& grade) {
    ImageSkill->ShowIcon("ActorLevelPortrait", grade.LevelPortrait);
    UIGrade->Setup(grade);
    TextSkillName->SetKey(grade.LevelName);
    TextSkillExplain->SetKey(grade.LevelExplain);
}

// The address is taken by value, because the coroutine reads it on its own time and must not
// depend on the caller's string.
Task<> UICharacterResultView::ShowIllustAsync(std::string address, Scope& scope) {
    // Held over the load until the picture is set.
    const Guard coming = Await();
    SetIllustData->SetupActorNormalImage(co_await LoadIllustAsync(std::move(address), scope));
}
