/*
 * Runs the five-day board, on which a teacher is picked first and days are claimed afterwards.
 * ShowAccount rebuilds the teachers from the record, then the rewards of the selected one. While
 * the choice is open, a tap only previews a teacher, and the pick counts once the server accepts
 * the select request.
 */
#include "game/ui/screens/academy/attendance/UIAttendance5Model.h"

#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"

void UIAttendance5Model::WhenOpenView(Showing& it) {
    it.TopCellInfos.WhenTapped = [this, &it](const TopCellInfo& teacher) { LookAt(it, teacher); };
    // Both tracks send the same request, so a waiting day on either one claims through the same
    // path.
    for (Rows<AttendanceDay>* track : {&it.MainCellInfos, &it.MainExCellInfos})
        ClaimByTap<CS_Attendance5Get>(*track, it, _server);
    TellByTap(it.BonusCellInfo);
}

// A new week opens the choice again.
void UIAttendance5Model::ShowAccount(Showing& it) {
    const auto record = _player.Data.Attendance5;
    if (!record) return;
    // An index of 0 stands for a week without a chosen teacher.
    const bool isOpen = record->DataIndex == 0;
    const TopCellInfo* lookedAt = it.TopCellInfos.Selected();
    // A refresh during the choice keeps the teacher who is looked at. The index is read here
    // because Replace below drops the row that lookedAt points to.
    const int32_t shown = isOpen && lookedAt ? lookedAt->Data->Index : record->DataIndex;
    std::vector<TopCellInfo> teachers;
    // Relies on the order of the enum: the teacher boards start at Day5_1 and nothing of another
    // kind may follow it.
    for (const AttendanceData& row : Service<AttendanceTable>())
        if (row.AttendanceType >= eAttendanceType::Day5_1) teachers.push_back({&row, row.Index == shown, isOpen});
    it.TopCellInfos.Replace(std::move(teachers));

    // Reads the selection from the rows, so it has to come after Replace.
    SetupRewards(it);
    // While the choice is open a selected teacher is only a preview, so SelectInfo stays without
    // Data.
    const TopCellInfo* chosen = isOpen ? nullptr : it.TopCellInfos.Selected();
    const DateTime weekEnds = NextReset(_player.GetCurrentServerUTCTime(), eShopResetTiming::Weekly);
    it.SelectInfo = chosen ? SelectCellInfo{chosen->Data, weekEnds} : SelectCellInfo();
    it.ShowsUntil = NextDayOf(*record, _player);
}

void UIAttendance5Model::SetupRewards(Showing& it) {
    constexpr size_t days = 5;
    const auto record = _player.Data.Attendance5;
    const TopCellInfo* teacher = it.TopCellInfos.Selected();
    if (!record || !teacher) return;
    const AttendanceData& board = *teacher->Data;
    const int64_t now = _player.GetCurrentServerUTCTimeMilliseconds();

    it.MainCellInfos.Replace(DaysOf(board.RewardInfos, *record, now));
    it.IsActiveStudentIDPackage = _player.Shop->IsActiveStudentIDPackage();
    it.MainExCellInfos.Replace(ExDaysOf(board.ExRewardInfos, *record, now, it.IsActiveStudentIDPackage));

    std::vector<AttendanceDay> bonus;
    // The bonus takes the claim of day 5, at index 4. A shorter board shows none, and the empty
    // list also clears the bonus of a teacher looked at before.
    if (board.BonusRewardInfo.Data && it.MainCellInfos.size() >= days)
        bonus.push_back({.Info = &board.BonusRewardInfo, .Claim = it.MainCellInfos[days - 1].Claim});
    it.BonusCellInfo.Replace(std::move(bonus));
    it.BonusPortrait = board.MainIllust2;
}

void UIAttendance5Model::LookAt(Showing& it, const TopCellInfo& teacher) {
    if (!teacher.IsSelectable)
        return _boxes.Tell("UI_Attendance_Weekly_Chosen_Title", "UI_Attendance_Weekly_Chosen");
    // The selection moves first because SetupRewards builds the rows of whoever is selected.
    it.TopCellInfos.Select(teacher);
    SetupRewards(it);
}

Task<> UIAttendance5Model::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_SelectTeacher) co_await SelectTeacherAsync(it);
    if (event != eEventType::ButtonGotoShop) co_return;
    it.Close();
    _navigation.Goto(eContentsType::ShopNormal);
}

Task<> UIAttendance5Model::SelectTeacherAsync(Showing& it) {
    const TopCellInfo* teacher = it.TopCellInfos.Selected();
    // Without a selection no request goes out, and a failed one ends without the message. The row
    // is not touched after the wait, during which a refresh may have replaced it.
    if (!teacher || !co_await RequestAsync(it, _server, CS_Attendance5Select{.DataIndex = teacher->Data->Index}))
        co_return;
    _boxes.Tell("UI_Attendance_Weekly_Select_Title", "UI_Attendance_Weekly_Select_Content");
}
