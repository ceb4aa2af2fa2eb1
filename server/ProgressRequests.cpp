/*
 * Handles the requests for attendance, missions, tutorials, collections, courses, comics and the
 * dormitory. A handler reads its body, looks up a table row where it needs one, demands its
 * conditions and then changes the account through the Change it is given. A demand may fail when
 * part of the work is done; Carry in Requests.cpp then puts the old account back, so no handler
 * cleans up after itself. Only DormitoryGet fills in its reply, as Carry makes the others from
 * what has changed. ProgressRequests ties each path to its handler.
 */
#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/base/Services.h"
#include "game/data/AcademyTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/ItemTable.h"
#include "game/data/ProgressTables.h"
#include "game/data/StageTables.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

namespace {

// --- Attendance: a day of the board for each day of the game's clock ---

template <class Board>
const AttendanceData& TakeDay(Change& change, Board& board) {
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(board.DataIndex));
    // Geted is both the number of days taken and the index of the next reward. With 28 rewards, 27
    // still passes and takes the last one, while 28 is refused. A missed day is not lost, since
    // the count moves by one with each take.
    Change::Require(change.Now >= board.GetableTime && size_t(board.Geted) < row.RewardInfos.size());
    change.Grant(row.RewardInfos[size_t(board.Geted++)]);
    // Moving the time on is what refuses a second take on the same day.
    board.GetableTime = change.NextDay();
    return row;
}

void Attendance28Get(Change& change, const Body&, SC_Attendance28Get&) {
    TakeDay(change, change.Account.Attendance28);
}
void Attendance7Get(Change& change, const Body&, SC_Attendance7Get&) {
    auto& board = change.Account.Attendance7;
    const AttendanceData& row = TakeDay(change, board);
    // TakeDay has already raised the count, so this holds only in the request that took the last
    // day. After it TakeDay refuses, and so the bonus comes once.
    if (size_t(board.Geted) == row.RewardInfos.size()) change.Grant(row.BonusRewardInfo);
}
// One teacher a week.
void Attendance5Select(Change& change, const Body& body, SC_Attendance5Select&) {
    const int32_t index = body["DataIndex"];
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(index));
    // A DataIndex of 0 means that nobody is chosen yet. The first test relies on the order of the
    // enum: whatever stands from Day5_1 on is accepted.
    Change::Require(row.AttendanceType >= eAttendanceType::Day5_1 && change.Account.Attendance5.DataIndex == 0);
    change.Account.Attendance5.DataIndex = index;
}
void Attendance5Get(Change& change, const Body&, SC_Attendance5Get&) {
    TakeDay(change, change.Account.Attendance5);
}

// --- Missions ---

bool IsReached(const PlayerView& player, const AchievementData& row) {
    // Only the device knows these, by its calendar.
    if (row.MissionType >= eAchievementMissionType::Client_OnTimeOpenStageRankingView) return true;
    // A goal of 0 would be met by a value of 0 at once, so such a row never counts as reached.
    return row.GoalValue > 0 && int64_t(player.GetAchievementCurrentValue(row)) >= row.GoalValue;
}

// The next mission of a group, judged by the account as it was before the request.
bool TakeAchievement(Change& change, const PlayerView& player, int32_t group) {
    auto& completed = change.Account.AchievementInfos;
    // Holds the highest GroupIndex taken in each group. Asking with contains first keeps a group
    // that gives nothing from getting an entry, which the reply would show as a change.
    const int32_t last = completed.contains(group) ? completed[group] : 0;
    const AchievementData* next = nullptr;
    // Looks for the smallest GroupIndex above the last one, whatever order the rows come in: after
    // 2, rows 1, 4 and 3 give 3.
    for (const AchievementData* row : Service<AchievementTable>().OfGroup(group))
        if (row->GroupIndex > last && (!next || row->GroupIndex < next->GroupIndex)) next = row;
    if (!next || !IsReached(player, *next)) return false;
    completed[group] = next->GroupIndex;
    change.Grant(next->RewardInfos);
    return true;
}
void AchievementGet(Change& change, const Body& body, SC_AchievementGet&) {
    Change::Require(TakeAchievement(change, PlayerView(change.Account, change.Now), body["Group"]));
}
void AchievementGetAll(Change& change, const Body& body, SC_AchievementGetAll&) {
    const PlayerView player(change.Account, change.Now);
    int taken = 0;
    // One group may give several missions in a row. The loop ends because each take raises the
    // group's stored index, until no row is left or one isn't reached. A group named twice finds
    // nothing more the second time.
    for (const int32_t group : body["Groups"].As<std::vector<int32_t>>())
        while (TakeAchievement(change, player, group)) taken++;
    // Groups with nothing to give are passed over; only a request that brings nothing at all is
    // refused.
    Change::Require(taken > 0);
}

// Clearing one again gives nothing, but is no error: the device may have missed the first reply.
void TutorialClear(Change& change, const Body& body, SC_TutorialClear&) {
    const int32_t index = body["DataIndex"];
    const TutorialData& row = Change::Need(Service<TutorialTable>().Find(index));
    Account& account = change.Account;
    Change::Require(row.SaveSlot != TutorialData::SlotDevice);
    if (row.SaveSlot == TutorialData::SlotProgress) {
        // This slot keeps one number, the furthest tutorial cleared. With 9 stored, 7 returns here
        // without a reward.
        if (account.Tutorial >= index) return;
        account.Tutorial = index;
    } else {
        // Slots count from 1 and the vector from 0, so slot 2 is element 1 and needs a size of 2.
        // Any SaveSlot that gets here must be at least 1. The max keeps the resize from cutting
        // off later slots.
        const auto slot = size_t(row.SaveSlot) - 1;
        account.Tutorial2.resize(std::max(account.Tutorial2.size(), slot + 1));
        if (CheckBit(account.Tutorial2[slot], row.SaveIndex)) return;
        account.Tutorial2[slot] = SetBit(account.Tutorial2[slot], row.SaveIndex);
    }
    change.Grant(row.RewardInfos);
}

void CollectionGet(Change& change, const Body& body, SC_CollectionGet&) {
    const int32_t index = body["DataIndex"];
    const CharacterBookData& row = Change::Need(Service<CharacterBookTable>().Find(index));
    // An index stands in the list once, which is what makes its reward come once.
    Change::Require(!std::ranges::count(change.Account.Collections, index));
    for (const int32_t group : row.CardGroups) change.Card(group);
    change.Account.Collections.push_back(index);
    change.Grant(row.RewardInfo);
}

// --- Courses ---

int32_t LevelOf(const Change& change, int32_t curriculum) {
    const auto found = change.Account.CurriculumInfos.find(curriculum);
    // A course without an entry counts as level 0, that is, not open. Using find avoids making an
    // entry just by asking.
    return found == change.Account.CurriculumInfos.end() ? 0 : found->second.Level;
}

void CurriculumOpen(Change& change, const Body& body, SC_CurriculumOpen&) {
    const int32_t index = body["DataIndex"];
    const CurriculumData& row = Change::Need(Service<CurriculumTable>().Find(index));
    const int32_t before = row.ReqUnlockCurriculumIndex;
    // Opens a course once, and only after the one it builds on; 0 means that it builds on none.
    Change::Require(LevelOf(change, index) == 0 && (before == 0 || LevelOf(change, before) > 0));
    change.Spend(row.ReqOpenItem.DataIndex, 1);
    change.Account.CurriculumInfos[index].Level = 1;
}

void CurriculumLevelUp(Change& change, const Body& body, SC_CurriculumLevelUp&) {
    const int32_t index = body["DataIndex"];
    const CurriculumData& row = Change::Need(Service<CurriculumTable>().Find(index));
    // Level 0 has to be opened first. With a MaxLevel of 5, level 4 may still rise and level 5 may
    // not.
    Change::Require(LevelOf(change, index) > 0 && LevelOf(change, index) < row.MaxLevel);
    change.Spend(row.ReqLevelUpItem);
    change.Account.CurriculumInfos[index].Level++;
    change.Count(eAchievementMissionType::CurriculumLevelUpCount);
}

void ComicsBuy(Change& change, const Body& body, SC_ComicsBuy&) {
    const ComicsData& row = Change::Need(Service<ComicsTable>().Find(body["Index"]));
    // Keeps the highest Index bought of this type. The brackets make an entry of 0 at the first
    // request, even one refused below; Carry takes it away again.
    int32_t& bought = change.Account.ComicsInfos[row.ComicsTypeValue];
    // With 3 bought, 3 is refused as already owned and 4 may go on to the next check.
    Change::Require(row.ComicsOpenType == eComicsOpenType::BuyComics && bought < row.Index);
    Change::Require(row.ReqDataIndex == 0 || bought >= row.ReqDataIndex);
    change.Spend(ItemTable::COMICSTOKEN_INDEX, row.ComicsOpenValue);
    bought = row.Index;
    change.Grant(row.RewardInfo);
}

// --- Dormitory ---

void DormitoryGet(Change& change, const Body&, SC_DormitoryGet& reply) {
    // Filled in by hand so that they go out whole. Left empty, a map would be cut down by Carry to
    // its changed entries, and this request changes none.
    reply.DormitoryItemInfos = change.Account.DormitoryItemInfos;
    reply.DormitoryBatchInfos = change.Account.DormitoryBatchInfos;
    reply.DormitoryShopInfos = change.Account.DormitoryShopInfos;
}
void DormitoryBatch(Change& change, const Body& body, SC_DormitoryBatch&) {
    // The list replaces the stored one entirely, so the device has to send the full arrangement
    // and not just what moved.
    change.Account.DormitoryBatchInfos = body["Infos"].As<std::vector<int32_t>>();
}
void DormitoryShopBuy(Change& change, const Body& body, SC_DormitoryShopBuy&) {
    const DormitoryShopData& row = Change::Need(Service<DormitoryShopTable>().Find(body["Index"]));
    int32_t& bought = change.Account.DormitoryShopInfos[row.Index];
    // Counts purchases per row: with a BuyCount of 2, the counts 0 and 1 pass and 2 is refused.
    Change::Require(bought < row.BuyCount);
    change.Spend(row.ReqItemInfo);
    bought++;
    change.Grant(row.ShopItemInfo);
}

}  // namespace

const RequestTable& ProgressRequests() {
    // Built at the first call and kept until the program ends, so the reference stays valid.
    static const RequestTable table = {
        {"Attendance/Attendance28Get", On<Attendance28Get>()},
        {"Attendance/Attendance7Get", On<Attendance7Get>()},
        {"Attendance/Attendance5Select", On<Attendance5Select>()},
        {"Attendance/Attendance5Get", On<Attendance5Get>()},
        {"Achievement/Get", On<AchievementGet>()},
        {"Achievement/GetAll", On<AchievementGetAll>()},
        {"Tutorial/Clear", On<TutorialClear>()},
        {"Collection/Get", On<CollectionGet>()},
        {"Curriculum/Open", On<CurriculumOpen>()},
        {"Curriculum/LevelUp", On<CurriculumLevelUp>()},
        {"Comics/Buy", On<ComicsBuy>()},
        {"Dormitory/Get", On<DormitoryGet>()},
        {"Dormitory/Batch", On<DormitoryBatch>()},
        {"Dormitory/ShopBuy", On<DormitoryShopBuy>()},
    };
    return table;
}
