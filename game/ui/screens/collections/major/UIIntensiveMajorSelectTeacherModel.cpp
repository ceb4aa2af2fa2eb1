/*
 * Lets the player choose who leads the study, and asks the server for the change. ShowAccount
 * rebuilds the rows from the teacher table and the account and carries the choice over by the
 * teacher's index. A tap moves the choice and On confirms it, with a question first if a reward is
 * ready. The notification, the closing and the payout wait for a successful reply.
 */
#include "game/ui/screens/collections/major/UIIntensiveMajorSelectTeacherModel.h"

#include "engine/base/StableSort.h"
#include "engine/base/Text.h"
#include "game/data/TeacherTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/services/PushMessageService.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/collections/major/Study.h"

void UIIntensiveMajorSelectTeacherModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [&it](const CellInfo& row) {
        // A teacher who is still out of reach ignores the tap. When Select returns false the
        // choice is cleared, so there may be none at all.
        if (row.IsCanSelect && !it.CellInfos.Select(row)) it.CellInfos.SelectNone();
    };
    _player.Progress->SetLastIntensiveMajorTeacherOpenLevel();
}

// The choice begins with who teaches, and goes on with whom the player has tapped.
void UIIntensiveMajorSelectTeacherModel::ShowAccount(Showing& it) {
    const IntensiveMajorInfo& study = _player.Data.IntensiveMajor;
    const CellInfo* selected = it.CellInfos.Selected();
    // A chosen row keeps its teacher, and the first fill takes the one who teaches now. Rows
    // without a choice mean that the player cleared it, and 0 keeps it so.
    const int32_t chosen = selected ? selected->Data->Index : it.CellInfos.empty() ? study.Teacher : 0;
    std::vector<CellInfo> rows;
    for (const TeacherData& teacher : Service<TeacherTable>()) {
        if (!teacher.IsIntensiveMajorTeacher) continue;
        // The required level itself is enough: at 30, a total level of 30 opens the teacher and 29
        // doesn't.
        rows.push_back({.Data = &teacher,
                        .IsCanSelect = study.GetTotalLevel() >= teacher.RequiredIntensiveMajorLevel,
                        .IsStudying = teacher.Index == study.Teacher,
                        .IsSelect = teacher.Index == chosen});
    }
    // Teachers with the same required level keep the order of the table.
    StableSort(rows, [](const CellInfo& row) { return row.Data->RequiredIntensiveMajorLevel; });
    it.CellInfos.Replace(std::move(rows));
}

Task<> UIIntensiveMajorSelectTeacherModel::On(Showing& it, eEventType) {
    const CellInfo* chosen = it.CellInfos.Selected();
    if (!chosen) co_return;
    if (chosen->IsStudying) co_return it.Close();
    // Copied before the waits below, because ShowAccount may replace the rows meanwhile and the
    // pointer into them would no longer hold.
    const int32_t teacher = chosen->Data->Index;
    // Without a reward ready, the question is skipped and the request goes out at once.
    if (StudyTimeOf(_player).IsCanGetReward &&
        co_await _boxes.AskAsync("UI_Major_TeacherChanget_Title", "UI_Major_TeacherChanget_Content", it.Life) !=
            eAnswer::Ok)
        co_return;
    co_await ProcessChange(it, teacher);
}

Task<> UIIntensiveMajorSelectTeacherModel::ProcessChange(Showing& it, int32_t teacher) {
    const auto reply = co_await RequestAsync(it, _server, CS_IntensiveMajorChangeTeacher{.Index = teacher});
    if (!reply) co_return;
    _push.BuildLocalNotificationIntensiveMajor();  // also without a payout: the new teacher has other hours
    const RewardInfos earned = _player.Items->ToRewardInfos(reply->RewardInfos);
    // The popup after this needs only the rewards already converted, and nothing reads the Showing
    // any more.
    it.Close();
    if (!earned.empty()) _ui.Open<UICommonRewardModel>(earned);
}

void UIIntensiveMajorSelectTeacherSlotCell::Show(UIIntensiveMajorSelectTeacherModel::CellInfo& row) {
    const TeacherData& teacher = *row.Data;
    ImageTeacher->ShowIcon("TeacherPortraitAtlas", teacher.Portrait);
    ImageTeacher->Grey = row.IsCanSelect ? 0 : 1;
    TextTeacherName->SetKey(teacher.Name);
    TextMaxTime->Set(MaxTimeText(teacher));
    TextRewardRate->Set(RewardRateText(teacher));
    TextRequiredLevel->Set(Format(TextTable::Get("UI_Major_TeacherRelease"), teacher.RequiredIntensiveMajorLevel));
    ImageStudying->SetActive(row.IsStudying);
    ImageRequiredLevel->SetActive(!row.IsCanSelect);
    ImageSelected->SetActive(row.IsSelect);
}
