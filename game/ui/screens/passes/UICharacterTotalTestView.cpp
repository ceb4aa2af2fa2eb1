/*
 * Binds the report card to its widgets. The portrait is set once, while the standing, tabs and
 * missions are subscribed for the life of the screen. The tabs switch between the mission content
 * and the reward panel.
 */
#include "game/ui/screens/passes/UICharacterTotalTestView.h"

#include "game/data/ActorTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/player/records/CharacterInfo.h"

void UICharacterTotalTestView::Initialize(UICharacterTotalTestModel::Showing& it) {
    using enum UICharacterTotalTestModel::eTab;
    // Reads the hero without a check, so the model must have found it by now.
    ImagePortrait->ShowIcon("ActorPortraitAtlas", it.Hero->Data->Portrait);
    it.Report.Subscribe([this](const auto& report) { ShowReport(report); }, it.Life);
    ShowRows(it.TabCellInfos, *ContainerTab, it.Life);
    ShowRows(it.Missions, *ScrollView1, it.Life);
    TabConttents2->Setup(it.Tracks, it.Life);
    const auto showTab = [this, &it](eRows) {
        TabConttents1->SetActive(it.TabCellInfos[Tab_Mission].IsSelect);
        TabConttents2->Object().SetActive(it.TabCellInfos[Tab_Reward].IsSelect);
        // The mission tab's red dot means that something can be claimed, so the button goes off
        // together with it.
        ButtonGetAllMission->Off = !it.TabCellInfos[Tab_Mission].IsRedDot;
    };
    it.TabCellInfos.Subscribe(showTab, it.Life);
}

void UICharacterTotalTestView::ShowReport(const UICharacterTotalTestModel::Standing& report) {
    // The grade is the index and must lie between 0 and 6: 0 reads F and 6 reads A+.
    static constexpr const char* marks[] = {"F", "D", "C", "B", "B+", "A", "A+"};
    TextGrade->Set(marks[report.Grade]);
    TextLevel->Set(
        Format(TextTable::Get("UI_Actorpass_Level"), report.Level, PlayerMissions::GetCharacterPassMaxLevel()));
    TextExp->Set(Format("{0}/{1}", report.Exp, report.ExpPerLevel));
    SliderExp->Fill = Ratio(float(report.Exp), float(report.ExpPerLevel));
}
