/*
 * Shows the account's seven-day board with its title, illustration and days, plus the bonus if the
 * board has one. A tap on the waiting day sends the claim, while the bonus only tells what it is.
 */
#include "game/ui/screens/academy/attendance/UIAttendance7Model.h"

#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerData.h"

void UIAttendance7Model::WhenOpenView(Showing& it) {
    ClaimByTap<CS_Attendance7Get>(it.CellInfos, it, _server);
    TellByTap(it.BonusCellInfo);
}

void UIAttendance7Model::ShowAccount(Showing& it) {
    constexpr int32_t days = 7;
    const auto record = _player.Data.Attendance7;
    // Day14 records belong to the long board and are passed over here.
    if (!record || !record->Data || record->Data->AttendanceType == eAttendanceType::Day14) return;
    const AttendanceData& board = *record->Data;
    it.IllustAddress = board.MainIllust;
    // Types other than these two leave the title alone.
    if (board.AttendanceType == eAttendanceType::Day7Welcome) it.Title = TextTable::Get("UI_Attendance_Return");
    if (board.AttendanceType == eAttendanceType::Day7Newbie) it.Title = TextTable::Get("UI_Attendance_New");

    it.CellInfos.Replace(DaysOf(board.RewardInfos, *record, _player.GetCurrentServerUTCTimeMilliseconds()));
    it.ShowsUntil = NextDayOf(*record, _player);
    if (!board.BonusRewardInfo.Data) return;
    // The bonus is never shown as waiting: with 6 days taken it is open, with 7 it is taken.
    it.BonusCellInfo.Replace(
        {{.Info = &board.BonusRewardInfo, .Claim = record->Geted >= days ? eClaim::Geted : eClaim::Open}});
}
