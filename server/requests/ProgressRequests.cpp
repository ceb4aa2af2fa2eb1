/*
 * Hands out rewards for attendance, missions, tutorials and the character book. Each handler looks
 * up its data row, checks it against the account's record, moves that record on and grants the
 * reward. The attendance boards share TakeDay, and both mission requests go through
 * TakeAchievement, which takes one mission of a group at a time. The records in change.Account
 * decide what is still open, so they have to change together with each grant.
 */
#include <algorithm>

#include "engine/base/Services.h"
#include "game/data/ProgressTables.h"
#include "game/data/StageTables.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerShop.h"
#include "game/player/records/Records.h"
#include "server/Events.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

namespace {

// --- Attendance: a day of the board for each day of the game's clock ---

bool IsDue(const Change& change, const auto& board, const AttendanceData& row) {
    // A finished board stays finished, as its count has reached the number of rewards, whatever
    // the time.
    return change.Now >= board.GetableTime && size_t(board.Geted) < row.RewardInfos.size();
}

// The last day brings the bonus with it.
void TakeDay(Change& change, auto& board) {
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(board.DataIndex));
    Change::Require(IsDue(change, board, row));
    // The old count is the index and the raised one is compared below: on a board of seven, a
    // count of 6 grants index 6, becomes 7 and brings the bonus.
    change.Grant(row.RewardInfos[size_t(board.Geted++)]);
    if (size_t(board.Geted) == row.RewardInfos.size()) change.Grant(row.BonusRewardInfo);
    // Closes the board until the next day, so a second request on the same day fails in IsDue.
    board.GetableTime = change.NextDay();
}

void Attendance28Get(Change& change, const CS_Attendance28Get&, SC_Attendance28Get&) {
    TakeDay(change, change.Account.Attendance28);
}
void Attendance7Get(Change& change, const CS_Attendance7Get&, SC_Attendance7Get&) {
    TakeDay(change, change.Account.Attendance7);
}
// One teacher a week.
void Attendance5Select(Change& change, const CS_Attendance5Select& request, SC_Attendance5Select&) {
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(request.DataIndex));
    // The comparison relies on the order of the enum: Day5_1 and whatever follows it are accepted.
    // A DataIndex of 0 means that no choice has been made.
    Change::Require(row.AttendanceType >= eAttendanceType::Day5_1 && change.Account.Attendance5.DataIndex == 0);
    change.Account.Attendance5.DataIndex = request.DataIndex;
}
// A student ID opens a second track, also for the days that were taken without it.
void Attendance5Get(Change& change, const CS_Attendance5Get&, SC_Attendance5Get&) {
    auto& board = change.Account.Attendance5;
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(board.DataIndex));
    // Asked with an if, because the second track may have days to catch up on when none is due.
    // Taking the day first raises Geted, so today's extra reward is included: with Geted 3 and
    // Geted2 0, indexes 0 to 2 follow.
    if (IsDue(change, board, row)) TakeDay(change, board);
    if (PlayerView(change.Account, change.Now).Shop->IsActiveStudentIDPackage())
        while (board.Geted2 < std::min(board.Geted, int32_t(row.ExRewardInfos.size())))
            change.Grant(row.ExRewardInfos[size_t(board.Geted2++)]);
    Change::Require(!change.Rewards.empty());
}

// --- Missions ---

bool HasRequestOfItsOwn(const AchievementData& row) {
    // Battle pass missions pay points into the pass, through BattlePassMissions, and so must not
    // be granted here as items.
    return row.AchievementType == eAchievementType::BattlePass || IsEventMission(row.Index);
}

bool IsReached(const PlayerView& player, const AchievementData& row) {
    if (IsKnownToTheDeviceOnly(row)) return true;
    // A goal of 0 would otherwise be met by a value of 0.
    return row.GoalValue > 0 && int64_t(player.Missions->GetAchievementCurrentValue(row)) >= row.GoalValue;
}

// The next mission of a group, judged by the account as it was before the request.
bool TakeAchievement(Change& change, const PlayerView& player, int32_t group) {
    // Picks the smallest GroupIndex above the last completed one, so neither gaps nor the order of
    // rows matter: after 2, rows 5, 3 and 1 give 3. The refusals come before the first write, so
    // false leaves the account as it was.
    auto& completed = change.Account.AchievementInfos;
    const int32_t last = ValueOf(completed, group);
    const AchievementData* next = nullptr;
    for (const AchievementData* row : Service<AchievementTable>().OfGroup(group))
        if (row->GroupIndex > last && (!next || row->GroupIndex < next->GroupIndex)) next = row;
    if (!next || !IsReached(player, *next) || HasRequestOfItsOwn(*next)) return false;
    if (group == StudentCostumeMissions && !player.Shop->IsActiveStudentIDPackage()) return false;
    completed[group] = next->GroupIndex;
    change.Grant(next->RewardInfos);
    return true;
}
void AchievementGet(Change& change, const CS_AchievementGet& request, SC_AchievementGet&) {
    Change::Require(TakeAchievement(change, PlayerView(change.Account, change.Now), request.Group));
}
void AchievementGetAll(Change& change, const CS_AchievementGetAll& request, SC_AchievementGetAll&) {
    const PlayerView player(change.Account, change.Now);
    int taken = 0;
    // Each success raises the group's completed index, so the inner loop moves on and ends at the
    // first mission that can't be taken. A group named twice just resumes there.
    for (const int32_t group : request.Groups)
        while (TakeAchievement(change, player, group)) taken++;
    Change::Require(taken > 0);
}

// Clearing one again gives nothing, but is no error: the device may have missed the first reply.
void TutorialClear(Change& change, const CS_TutorialClear& request, SC_TutorialClear&) {
    const TutorialData& row = Change::Need(Service<TutorialTable>().Find(request.DataIndex));
    Change::Require(!row.IsKeptOnDevice());
    if (change.ClearTutorial(row)) change.Grant(row.RewardInfos);
}

void CollectionGet(Change& change, const CS_CollectionGet& request, SC_CollectionGet&) {
    const CharacterBookData& row = Change::Need(Service<CharacterBookTable>().Find(request.DataIndex));
    // The index is added to Collections below, where this test finds it on a repeat, so an entry
    // pays once.
    Change::Require(!std::ranges::count(change.Account.Collections, request.DataIndex));
    for (const int32_t group : row.CardGroups) change.Card(group);
    change.Account.Collections.push_back(request.DataIndex);
    change.Grant(row.RewardInfo);
}

}  // namespace

// The table is built on the first call and shared by later ones; a new handler has to be listed in
// it.
const RequestTable& ProgressRequests() {
    static const RequestTable table = {
        On<Attendance28Get>(),   On<Attendance7Get>(eContentsType::Attendance7),
        On<Attendance5Select>(), On<Attendance5Get>(),
        On<AchievementGet>(),    On<AchievementGetAll>(),
        On<TutorialClear>(),     On<CollectionGet>(),
    };
    return table;
}
