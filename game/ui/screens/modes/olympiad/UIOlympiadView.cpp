/*
 * Binds the olympiad tab's widgets to the model's state for as long as the showing lives. Each
 * subscription writes its own widgets, and ShowBoss picks between an animated figure and a flat
 * portrait.
 */
#include "game/ui/screens/modes/olympiad/UIOlympiadView.h"

#include "game/data/ActorTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/ui/screens/modes/Contests.h"

void UIOlympiadView::Initialize(UIOlympiadModel::Showing& it) {
    it.Season.Subscribe(
        [this](const OlympiadData* season) {
            Details->SetActive(season);
            if (season) ImageBackground->ShowIcon("AbilityTestPortrait_Atlas", season->BossBackgroundSprite);
        },
        it.Life);
    ShowRows(it.StageSkillCellInfos, *ContainerSkill, it.Life);
    ShowRows(it.DailyMissionCellInfos, *ContainerDaily, it.Life);
    ShowRows(it.WeeklyMissionCellInfos, *ContainerWeekly, it.Life);
    // The text counts the tries left today: a win turns "1/1" into a coloured 0 out of 1.
    it.IsDailyClearCompleted.Subscribe(
        [this](bool hasWon) { TextTryCount->Set(hasWon ? "<color=#f7186c>0</color>/1" : "1/1"); }, it.Life);
    it.OlympiadBossCellInfo.Subscribe(
        [this, &it](const UIOlympiadModel::BossCellInfo& info) {
            // Without actor data the name and picture stay as they are, while the texts are still
            // updated.
            if (info.Data) ShowBoss(*info.Data, it.Life);
            TextRemainTime->Set(info.TextRemainTime);
            TextPhase->Set(info.TextPhase);
            TextPhaseBattlePoint->Set(info.TextPhaseBattlePoint);
            Phase4Fxs->SetActive(info.Phase == 4);
        },
        it.Life);
}

void UIOlympiadView::ShowBoss(const ActorData& boss, Scope& scope) {
    TextBossName->SetKey(boss.Name);
    // A boss without a figure gets the portrait, and the figure slot is left untouched.
    if (FigureOf(&boss).empty()) return ImageBossPortrait->ShowIcon("ActorPortraitAtlas", boss.Portrait);
    BossViewPosition->SetMirrored(true);
    BossViewPosition->Show(FigureOf(&boss), scope);
}
