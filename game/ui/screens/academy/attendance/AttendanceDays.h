#pragma once

#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/cells/Rows.h"
#include "game/ui/framework/popups/Claiming.h"

// A day of any of the three boards, or a board's bonus.
struct AttendanceDay {
    std::string Day;  // none for a bonus, whose template says it
    const ItemInfo* Info = nullptr;
    eClaim Claim = eClaim::Open;
};

// Days are taken in order; the next one waits from the record's time on, but not on a board that is only looked
// at.
std::vector<AttendanceDay> DaysOf(const std::vector<ItemInfo>& rewards, const Attendance28Info& record,
                                  int64_t now);
// A day of the student ID's track waits with the same day of the main one, and from then on.
std::vector<AttendanceDay> ExDaysOf(const std::vector<ItemInfo>& rewards, const Attendance5Info& record,
                                    int64_t now, bool hasStudentID);

// When the next day begins to wait; never when it does already.
DateTime NextDayOf(const Attendance28Info& record, const PlayerDataManager& player);

// A tap on the day that waits sends the board's request, which names no day. Any other one tells of its reward.
template <class CS>
void ClaimByTap(Rows<AttendanceDay>& days, CallUIEvent& it, MainServerHandler& server) {
    days.WhenTapped = [&it, &server](const AttendanceDay& day) {
        if (TapClaims(day.Info, day.Claim)) it.Life.Start(ClaimAsync(it, server, CS()));
    };
}

// A bonus comes with the last day: a tap only tells what it is.
void TellByTap(Rows<AttendanceDay>& bonus);
