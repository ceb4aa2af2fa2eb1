#include <algorithm>

#include "engine/base/Dates.h"
#include "engine/base/Numbers.h"
#include "engine/base/Services.h"
#include "game/data/AcademyExpTable.h"
#include "game/data/AcademyTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

namespace {

// --- Attendance: a day of the board for each day of the game's clock ---

int64_t NextDay(int64_t now) {
    constexpr int64_t ahead = 9 * OneHour;  // of the game's clock
    return DateTime{now}.ToGameClock().Date().Milliseconds + OneDay - ahead;
}

template <class Board>
const AttendanceData& TakeDay(Change& change, Board& board) {
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(board.DataIndex));
    Change::Require(change.Now >= board.GetableTime && size_t(board.Geted) < row.RewardInfos.size());
    change.Grant(row.RewardInfos[size_t(board.Geted++)]);
    board.GetableTime = NextDay(change.Now);
    return row;
}

void Attendance28Get(Change& change, const Body&, SC_Attendance28Get&) {
    TakeDay(change, change.Account.Attendance28);
}
void Attendance7Get(Change& change, const Body&, SC_Attendance7Get&) {
    auto& board = change.Account.Attendance7;
    const AttendanceData& row = TakeDay(change, board);
    if (size_t(board.Geted) == row.RewardInfos.size()) change.Grant(row.BonusRewardInfo);
}
// One teacher a week.
void Attendance5Select(Change& change, const Body& body, SC_Attendance5Select&) {
    const int32_t index = body["DataIndex"];
    const AttendanceData& row = Change::Need(Service<AttendanceTable>().Find(index));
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
    return row.GoalValue > 0 && int64_t(player.GetAchievementCurrentValue(row)) >= row.GoalValue;
}

// The next mission of a group, judged by the account as it was before the request.
bool TakeAchievement(Change& change, const PlayerView& player, int32_t group) {
    auto& completed = change.Account.AchievementInfos;
    const int32_t last = completed.contains(group) ? completed[group] : 0;
    const AchievementData* next = nullptr;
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
    for (const int32_t group : body["Groups"].As<std::vector<int32_t>>())
        while (TakeAchievement(change, player, group)) taken++;
    Change::Require(taken > 0);
}

// Clearing one again gives nothing, but is no error: the device may have missed the first reply.
void TutorialClear(Change& change, const Body& body, SC_TutorialClear&) {
    const int32_t index = body["DataIndex"];
    const TutorialData& row = Change::Need(Service<TutorialTable>().Find(index));
    Account& account = change.Account;
    Change::Require(row.SaveSlot != TutorialData::SlotDevice);
    if (row.SaveSlot == TutorialData::SlotProgress) {
        if (account.Tutorial >= index) return;
        account.Tutorial = index;
    } else {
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
    Change::Require(!std::ranges::count(change.Account.Collections, index));
    for (const int32_t group : row.CardGroups) change.Card(group);
    change.Account.Collections.push_back(index);
    change.Grant(row.RewardInfo);
}

// --- Courses ---

int32_t LevelOf(const Change& change, int32_t curriculum) {
    const auto found = change.Account.CurriculumInfos.find(curriculum);
    return found == change.Account.CurriculumInfos.end() ? 0 : found->second.Level;
}

void CurriculumOpen(Change& change, const Body& body, SC_CurriculumOpen&) {
    const int32_t index = body["DataIndex"];
    const CurriculumData& row = Change::Need(Service<CurriculumTable>().Find(index));
    const int32_t before = row.ReqUnlockCurriculumIndex;
    Change::Require(LevelOf(change, index) == 0 && (before == 0 || LevelOf(change, before) > 0));
    change.Spend(row.ReqOpenItem.DataIndex, 1);
    change.Account.CurriculumInfos[index].Level = 1;
}

void CurriculumLevelUp(Change& change, const Body& body, SC_CurriculumLevelUp&) {
    const int32_t index = body["DataIndex"];
    const CurriculumData& row = Change::Need(Service<CurriculumTable>().Find(index));
    Change::Require(LevelOf(change, index) > 0 && LevelOf(change, index) < row.MaxLevel);
    change.Spend(row.ReqLevelUpItem);
    change.Account.CurriculumInfos[index].Level++;
    change.Count(eAchievementMissionType::CurriculumLevelUpCount);
}

void ComicsBuy(Change& change, const Body& body, SC_ComicsBuy&) {
    const ComicsData& row = Change::Need(Service<ComicsTable>().Find(body["Index"]));
    int32_t& bought = change.Account.ComicsInfos[row.ComicsTypeValue];
    Change::Require(row.ComicsOpenType == eComicsOpenType::BuyComics && bought < row.Index);
    Change::Require(row.ReqDataIndex == 0 || bought >= row.ReqDataIndex);
    change.Spend(ItemTable::COMICSTOKEN_INDEX, row.ComicsOpenValue);
    bought = row.Index;
    change.Grant(row.RewardInfo);
}

// --- Passes: a reward for each step that is reached, a second one with the bought pass ---

// Marks of n mean that n - 1 rewards are taken; 0 that the track is not bought.
template <class Pass, class Marks>
void TakePass(Change& change, const Pass& pass, Marks& marks, auto isReached) {
    const auto end = std::ranges::find_if_not(pass.Rewards, isReached);
    const auto reached = int32_t(end - pass.Rewards.begin());
    const int32_t first = std::max(marks.Geted1 - 1, 0), second = marks.Geted2 > 0 ? marks.Geted2 - 1 : reached;
    Change::Require(first < reached || second < reached);
    for (int32_t i = first; i < reached; i++) change.Grant(pass.Rewards[size_t(i)].ItemInfo1);
    for (int32_t i = second; i < reached; i++) change.Grant(pass.Rewards[size_t(i)].ItemInfo2);
    marks.Geted1 = reached + 1;
    if (marks.Geted2 > 0) marks.Geted2 = reached + 1;
}

template <class Map>
auto& MarksOf(std::optional<Map>& passes, int32_t index) {
    if (!passes) passes.emplace();
    return (*passes)[index];
}

void StoryPass(Change& change, const Body& body, SC_StageStoryPassGetAllReward&) {
    const StoryStagePassData& pass = Change::Need(Service<StoryStagePassTable>().Find(body["Index"]));
    const auto& stages = change.Account.StageInfos;
    TakePass(change, pass, MarksOf(change.Account.StoryStagePassInfos, pass.Index), [&](const auto& reward) {
        const auto stage = stages.find(reward.StageIndex);
        return stage != stages.end() && stage->second.ClearCount > 0;
    });
}

void AcademyPass(Change& change, const Body& body, SC_AcademyPassGetAllReward&) {
    const AcademyPassData& pass = Change::Need(Service<AcademyPassTable>().Find(body["Index"]));
    const int32_t rank = Service<AcademyExpTable>().GetLevel(change.CountOf(ItemTable::ACADEMYPOINT_INDEX));
    TakePass(change, pass, MarksOf(change.Account.AcademyPassInfos, pass.Index),
             [&](const auto& reward) { return reward.AcademyIndex <= rank; });
}

// --- Dormitory and the treasure shop ---

void DormitoryGet(Change& change, const Body&, SC_DormitoryGet& reply) {
    reply.DormitoryItemInfos = change.Account.DormitoryItemInfos;
    reply.DormitoryBatchInfos = change.Account.DormitoryBatchInfos;
    reply.DormitoryShopInfos = change.Account.DormitoryShopInfos;
}
void DormitoryBatch(Change& change, const Body& body, SC_DormitoryBatch&) {
    change.Account.DormitoryBatchInfos = body["Infos"].As<std::vector<int32_t>>();
}
void DormitoryShopBuy(Change& change, const Body& body, SC_DormitoryShopBuy&) {
    const DormitoryShopData& row = Change::Need(Service<DormitoryShopTable>().Find(body["Index"]));
    int32_t& bought = change.Account.DormitoryShopInfos[row.Index];
    Change::Require(bought < row.BuyCount);
    change.Spend(row.ReqItemInfo);
    bought++;
    change.Grant(row.ShopItemInfo);
}

void BuyTreasure(Change& change, const Body& body, SC_BuyShopTreasure&) {
    const ShopTreasureData& row = Change::Need(Service<ShopTreasureTable>().Find(body["Index"]));
    ShopTreasureServerInfo& bought = change.Account.ShopTreasureInfos[row.Index];
    const int32_t count = row.ResetTiming == eShopResetTiming::None ? bought.Count : bought.CountR;
    Change::Require(row.LimitCount < 1 || count < row.LimitCount);
    change.Spend(row.ReqItemInfo);
    bought.Count++, bought.CountR++;
    bought.ExpireTime = NextDay(change.Now);
    change.Grant(row.ItemInfo);
}

}  // namespace

const RequestTable& ProgressRequests() {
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
        {"Stage/PassGetAllReward", On<StoryPass>()},
        {"Account/AcademyPassGetAllReward", On<AcademyPass>()},
        {"Dormitory/Get", On<DormitoryGet>()},
        {"Dormitory/Batch", On<DormitoryBatch>()},
        {"Dormitory/ShopBuy", On<DormitoryShopBuy>()},
        {"IAPPurchase/BuyShopTreasure", On<BuyTreasure>()},
    };
    return table;
}
