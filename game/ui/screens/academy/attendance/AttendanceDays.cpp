/*
 * Turns a board's reward list and the player's record into rows of days, each with its claim
 * state. The main and the extra track differ only in how many days count as taken and how many as
 * reached.
 */
#include "game/ui/screens/academy/attendance/AttendanceDays.h"

#include "engine/base/Text.h"
#include "game/player/records/ProgressRecords.h"

namespace {

std::vector<AttendanceDay> DaysUpTo(const std::vector<ItemInfo>& rewards, int32_t taken, int32_t reached) {
    std::vector<AttendanceDay> days;
    for (const ItemInfo& reward : rewards) {
        // The size before the push is the count of earlier days, so the first reward is day 1.
        const auto day = int32_t(days.size() + 1);
        days.push_back({Format("Day{0}", day), &reward, PassTrack{.Taken = taken}.ClaimOf(day, day <= reached)});
    }
    return days;
}

// With 3 days taken the result is 4 once GetableTime has passed, and 3 before that. An index of 0
// means no board, so no day is reached.
int32_t DaysReached(const Attendance28Info& record, int64_t now) {
    if (record.DataIndex == 0) return 0;
    return record.GetableTime <= now ? record.Geted + 1 : record.Geted;
}

}  // namespace

std::vector<AttendanceDay> DaysOf(const std::vector<ItemInfo>& rewards, const Attendance28Info& record,
                                  int64_t now) {
    return DaysUpTo(rewards, record.Geted, DaysReached(record, now));
}

std::vector<AttendanceDay> ExDaysOf(const std::vector<ItemInfo>& rewards, const Attendance5Info& record,
                                    int64_t now, bool hasStudentID) {
    // Reached days come from the main track and taken ones from Geted2: with 2 main days taken and
    // the third waiting, days 1 to 3 are reached here even if Geted2 is 0.
    return DaysUpTo(rewards, record.Geted2, hasStudentID ? DaysReached(record, now) : 0);
}

DateTime NextDayOf(const Attendance28Info& record, const PlayerDataManager& player) {
    const DateTime next{int64_t(record.GetableTime)};
    return next > player.GetCurrentServerUTCTime() ? next : DateTime::Largest();
}

void TellByTap(Rows<AttendanceDay>& bonus) {
    // The row's own claim is left out and the result is dropped, so no request starts from here.
    bonus.WhenTapped = [](const AttendanceDay& row) { TapClaims(row.Info, eClaim::Open); };
}
