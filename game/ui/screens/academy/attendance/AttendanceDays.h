#pragma once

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

// A tap on the day that waits sends the board's request, which names no day. Any other one tells of its reward.
template <class SC>
void ClaimByTap(Rows<AttendanceDay>& days, CallUIEvent& it, const Request<SC>& request,
                std::function<void()> refresh) {
    days.WhenTapped = [&it, &request, refresh](const AttendanceDay& day) {
        const auto claim = [](CallUIEvent& it, const Request<SC>& request, auto refresh) -> Task<> {
            co_await ClaimAsync(it, refresh, request);
        };
        if (TapClaims(day.Info, day.Claim)) it.Life.Start(claim(it, request, refresh));
    };
}

// A bonus comes with the last day: a tap only tells what it is.
void TellByTap(Rows<AttendanceDay>& bonus);
