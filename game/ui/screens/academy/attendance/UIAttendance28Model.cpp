/*
 * Shows the account's Day14 board and sends its claim when the waiting day is tapped.
 */
#include "game/ui/screens/academy/attendance/UIAttendance28Model.h"

#include "game/data/ProgressTables.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerData.h"

void UIAttendance28Model::WhenOpenView(Showing& it) { ClaimByTap<CS_Attendance28Get>(it.CellInfos, it, _server); }

void UIAttendance28Model::ShowAccount(Showing& it) {
    const auto record = _player.Data.Attendance28;
    // Without a record, or with one of another type, the rows stay as they were.
    if (!record || !record->Data || record->Data->AttendanceType != eAttendanceType::Day14) return;
    it.TeacherPortrait = record->Data->MainIllust;
    it.CellInfos.Replace(
        DaysOf(record->Data->RewardInfos, *record, _player.GetCurrentServerUTCTimeMilliseconds()));
    // Set to the time when the next day begins to wait.
    it.ShowsUntil = NextDayOf(*record, _player);
}
