/*
 * Brings an account up to the present moment. CatchUp first cuts back stored times that lie ahead
 * of the clock, then compares the account's stored day with today on the game's clock; only when
 * today is later do the daily resets run, and the weekly ones if a Monday has passed. After that
 * it begins the boards, seasons and events whose time has come and drops old mail. The steps share
 * nothing but the Change and its account, and the stored day is what tells whether a reset is
 * still due, so a second call on the same day resets nothing.
 */
#include "server/Calendar.h"

#include <algorithm>
#include <set>

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/base/DateWindow.h"
#include "game/player/records/ProgressRecords.h"
#include "server/Events.h"

namespace {

constexpr int64_t LongAbsence = 14 * OneDay;  // who comes back after it is welcomed with a week of gifts

// The row whose days it is; nothing between two seasons.
template <class Table>
const typename Table::RowType* RunningSeason(const Change& change) {
    // The first row in table order wins if the days of two seasons overlap.
    for (const auto& row : Service<Table>())
        if (change.IsRunning(row.StartTime, row.EndTime)) return &row;
    return nullptr;
}

// A new season begins with the grade that the scores of the last one have earned.
void BeginAbilityTest(Change& change) {
    auto& test = change.Account.AbilityTestInfo;
    const auto* season = RunningSeason<AbilityTestTable>(change);
    if (!season || season->Index == test.Season) return;

    constexpr int32_t lowest = 1, highest = 5;
    const int32_t held = std::clamp(test.CurrentGrade, lowest, highest);
    // The score of all stages is measured against the entry of the held grade. With 800 as the
    // most, 600 or more goes up (600 * 4 = 800 * 3), 200 to 599 stays, and 199 or less goes down.
    // If the stored season has no row, or its list has no entry for the grade, the grade is kept.
    int32_t grade = held;
    const auto* last = Service<AbilityTestTable>().Find(test.Season);
    if (last && size_t(grade) < last->GradeMaxScoreList.size()) {
        int64_t score = 0;
        for (const auto& [index, stage] : test.StageInfos) score += stage.BestScore;
        const int64_t most = last->GradeMaxScoreList[size_t(grade)];
        if (score * 4 >= most * 3)
            grade++;
        else if (score * 4 < most)
            grade--;
        grade = std::clamp(grade, lowest, highest);
    }
    // Has to come before the next assignment, which empties StageInfos and everything else that
    // isn't named there.
    change.Account.SatAbilityTest = test.StageInfos.empty() ? 0 : test.Season;
    test = {.Season = season->Index, .CurrentGrade = grade, .LastSeasonGrade = last ? held : 0};
    test.IsLastSeasonGeted = !last;
    // The comparison becomes an amount of 1 or 0, and Count ignores 0.
    change.Count(eAchievementMissionType::AbilityTestGradeElite, grade == highest);
}

void BeginBattlePass(Change& change) {
    const auto* pass = RunningSeason<BattlePassTable>(change);
    // Assigning a record with nothing but its season clears all progress of the last pass. Between
    // two passes the old record stays as it is.
    if (pass && pass->Season != change.Account.BattlePassInfos.Season)
        change.Account.BattlePassInfos = {.Season = pass->Season};
}

// --- Attendance ---

void BeginBoard(Attendance28ServerInfo& board, eAttendanceType type) {
    const auto& boards = Service<AttendanceTable>();
    const auto row = std::ranges::find(boards, type, &AttendanceData::AttendanceType);
    if (row != boards.end()) board = {.DataIndex = row->Index};
}

bool IsOver(const Attendance28ServerInfo& board) {
    const AttendanceData* row = Service<AttendanceTable>().Find(board.DataIndex);
    // A board whose row can't be found also counts as over, so that a new one can take its place.
    return !row || size_t(board.Geted) >= row->RewardInfos.size();
}

// The long board goes round for ever; the short one is for newcomers and for those who come back.
void BeginBoards(Change& change, int64_t absence) {
    Account& account = change.Account;
    // The wait until GetableTime keeps a finished board for the rest of its last day. Without it
    // the first gift of the next round could be taken right after the last gift of this one.
    if (IsOver(account.Attendance28) && change.Now >= account.Attendance28.GetableTime)
        BeginBoard(account.Attendance28, eAttendanceType::Day14);
    if (account.Attendance7.DataIndex == 0)
        BeginBoard(account.Attendance7, eAttendanceType::Day7Newbie);
    else if (IsOver(account.Attendance7) && absence >= LongAbsence)
        BeginBoard(account.Attendance7, eAttendanceType::Day7Welcome);
}

// --- Days and weeks ---

void ResetMissions(Account& account, eAchievementResetType reset, int32_t points) {
    // Several rows may share a group; erasing it again does nothing.
    for (const AchievementData& row : Service<AchievementTable>())
        if (row.ResetType == reset) account.AchievementInfos.erase(row.Group);
    account.ItemInfos.erase(points);
}

void ResetShops(Change& change, eShopResetTiming timing) {
    auto& products = change.Account.IAPShopPurchaseInfos;
    // Asking contains first keeps the brackets from creating a record for each product that was
    // never bought.
    for (const ShopData& row : Service<ShopTable>())
        if (row.ResetTiming == timing && products.contains(row.ShopIndex)) products[row.ShopIndex].CountR = 0;
    for (auto& [index, bought] : change.Account.ShopTreasureInfos)
        if (const auto* row = Service<ShopTreasureTable>().Find(index); row && row->ResetTiming == timing) {
            bought.CountR = 0;
            bought.ExpireTime = NextReset(change, timing);
        }
}

// A limit that lasts for the days of a sale begins anew when the product is sold again, by the same row or by that
// of the next season.
void ResetEndedSales(Change& change) {
    // A count is kept only if one and the same row runs now and also covered the day stored in the
    // account. That day must therefore still be the last one played, which is why CatchUp writes
    // today's date after BeginDay and not before.
    std::set<int32_t> goOn;
    for (const ShopData& row : Service<ShopTable>())
        if (change.IsRunning(row.StartTime, row.EndTime) &&
            DateWindow{row.StartTime, row.EndTime}.Contains({change.Account.Day}))
            goOn.insert(row.ShopIndex);
    auto& products = change.Account.IAPShopPurchaseInfos;
    for (const ShopData& row : Service<ShopTable>())
        if (row.ResetTiming == eShopResetTiming::EndTime && products.contains(row.ShopIndex) &&
            !goOn.contains(row.ShopIndex))
            products[row.ShopIndex].CountR = 0;
}

void BeginWeek(Change& change) {
    Account& account = change.Account;
    account.AchievementWeeklyInfos.clear();
    ResetMissions(account, eAchievementResetType::Weekly, ItemTable::ACHIEVEMENT_WEEKLYPOINT_INDEX);
    ResetShops(change, eShopResetTiming::Weekly);
    account.Attendance5 = {};  // the teacher of the week is chosen anew
}

void BeginDay(Change& change) {
    Account& account = change.Account;
    account.AchievementDailyInfos.clear();
    ResetMissions(account, eAchievementResetType::Daily, ItemTable::ACHIEVEMENT_DAILYPOINT_INDEX);
    ResetShops(change, eShopResetTiming::Daily);
    ResetEndedSales(change);
    for (auto& [index, gacha] : account.GachaInfos) gacha.DailyAdGacha = 0;
    BeginEventDay(change);
}

void DropExpiredMail(Change& change) {
    std::erase_if(change.Account.MailInfos,
                  [&](const auto& mail) { return mail.second.ExpireTime <= double(change.Now); });
}

// Weeks begin on Monday; 1 January 1970 was a Thursday.
int64_t WeekOf(DateTime day) { return (day.Milliseconds / OneDay + 3) / 7; }

// What was noted while the server's clock was ahead would keep the player waiting until then.
void ForgetTheFuture(Change& change, DateTime today) {
    Account& account = change.Account;
    // With a day in the future no day would be new until then. Cut back to today, it brings no
    // reset now, but the next midnight does.
    account.Day = std::min(account.Day, today.Milliseconds);
    account.StaminaRecoveryStartTime = std::min(account.StaminaRecoveryStartTime, change.Now);
    for (double* start : {&account.IntensiveMajorInfo.StartTime, &account.DormitoryMainInfos.StartTime})
        *start = std::min(*start, double(change.Now));
    // The bound is the next midnight and not the present, because a gift rightly taken today waits
    // until then.
    for (int64_t* getable :
         {&account.Attendance28.GetableTime, &account.Attendance7.GetableTime, &account.Attendance5.GetableTime})
        *getable = std::min(*getable, change.NextDay());
    for (auto& [product, bought] : account.IAPShopPurchaseInfos)
        if (bought.Value1.To<int64_t>() > change.Now) bought.Value1 = change.Now;
    // Only products with a cool time are bounded here. Those without one keep their ExpireTime,
    // however far ahead it lies.
    for (const ShopData& row : Service<ShopTable>()) {
        const auto bought = account.IAPShopPurchaseInfos.find(row.ShopIndex);
        if (row.CoolTime() > 0 && bought != account.IAPShopPurchaseInfos.end())
            bought->second.ExpireTime = std::min(bought->second.ExpireTime, change.Now + row.CoolTime());
    }
    // The longest refresh of all rows is the bound, so that a menu rightly made for one of them
    // isn't cut short.
    int64_t longestMenu = 0;
    for (const PointShopData& level : Service<PointShopTable>())
        longestMenu = std::max(longestMenu, level.RefreshTime * OneHour);
    double& menuEnds = account.PointShopInfo.ExpireTime;
    menuEnds = std::min(menuEnds, double(change.Now + longestMenu));
}

}  // namespace

void CatchUp(Change& change) {
    const DateTime today = DateTime{change.Now}.ToGameClock().Date();
    ForgetTheFuture(change, today);
    CompleteEvents(change.Account);
    // A copy, since the stored day is overwritten below while the boards still need the length of
    // the absence.
    const DateTime last{change.Account.Day};
    const bool isNewDay = today > last;
    if (isNewDay) {
        // However many days or weeks were missed, each reset runs once. A change of week is also a
        // change of day, so it needs no test of its own outside.
        if (WeekOf(today) != WeekOf(last)) BeginWeek(change);
        BeginDay(change);
        change.Account.Day = today.Milliseconds;
    }
    BeginBoards(change, today - last);
    BeginAbilityTest(change);
    BeginBattlePass(change);
    BeginEvents(change);
    DropExpiredMail(change);
    // Counted before BeginDay, this would be wiped from the daily counters at once.
    if (isNewDay) change.Count(eAchievementMissionType::AttendanceCount);  // also for what has just begun
}

int64_t NextReset(const Change& change, eShopResetTiming timing) {
    const DateTime next = NextReset(DateTime{change.Now}, timing);
    return next.IsReal() ? next.Milliseconds : 0;
}
