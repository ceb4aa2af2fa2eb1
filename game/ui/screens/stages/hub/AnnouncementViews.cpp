/*
 * Fills the three announcement popups from the openings that their models have prepared. Texts and
 * pictures are set once, and the reward rows are handed over together with the opening's Life.
 */
#include "game/ui/screens/stages/hub/AnnouncementViews.h"

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"

void UIStoryStageOpenView::Initialize(UIStoryStageOpenModel::Showing& it) {
    TextName->Set(Format(TextTable::Get("OpenMent_Lesson_Index"), it.Lesson.Index));
    TextLevel->Set(Format("{0}", it.Lesson.Index));
    TextStageName->SetKey(it.Lesson.Name);
    ShowRows(it.RewardCellInfos, *Rewards, it.Life, Appearing());
}

void UIOlympiadOpenView::Initialize(UIOlympiadOpenModel::Showing& it) {
    ShowRows(it.RewardCellInfos, *Rewards, it.Life, Appearing());
    // The season's boss group may have no actor. The rewards are shown before this check, so they
    // appear either way.
    if (!it.Boss) return;
    TextBossName->SetKey(it.Boss->Name);
    ImageBossPortrait->ShowIcon("ActorPortraitAtlas", it.Boss->Portrait);
}

void UIAbilityTestOpenView::Initialize(UIAbilityTestOpenModel::Showing& it) {
    TextName->Set(it.TextTitle);
    TextExplain->Set(it.TextExplain);
    ImageGrade->ShowIcon("UIModes", Format("Grade{0}", EnumName(it.Record.CurrentGrade)));
    // Shown for a kept grade as well as for a better one; only a demotion hides it.
    Cheering->SetActive(it.Record.CurrentGrade >= it.Record.LastSeasonGrade);
    ShowRows(it.RewardCellInfos, *Rewards, *NotPlaying, it.Life);
    const AbilityTestData* next = it.Record.Data;
    // Without data for a season the fields about the next one stay untouched.
    if (!next) return;
    TextNextName->SetKey(next->Name);
    TextNextExplain->SetKey(next->Explain);
    ImageNextIcon->ShowIcon("AbilityTestPortrait_Atlas", next->IconSprite);
}
