/*
 * Carries out what players ask of courses, comics, the intensive major and the dormitory. A
 * handler looks up the row, checks it against the account, and then spends and grants through the
 * Change while it writes the new state into the account. Study and dormitory both earn by time:
 * they keep a start, are paid by PeriodsSince for the whole periods since then, and start again at
 * the moment of payment. The table at the end ties the handlers to their requests, some of them
 * under a type of content.
 */
#include <algorithm>
#include <set>

#include "engine/base/Services.h"
#include "game/core/CRandom.h"
#include "game/data/AcademyTables.h"
#include "game/data/DormitoryTables.h"
#include "game/data/ItemTable.h"
#include "game/data/PricesAndLimits.h"
#include "game/data/ProgressTables.h"
#include "game/data/TeacherTables.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/player/records/DormitoryItemBatchInfo.h"
#include "game/player/records/ProgressRecords.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

namespace {

// Whole periods only: if one lasted ten minutes, 25 minutes would give 2. The time is held between
// 0 and the longest, so a clock set back earns nothing and a long absence no more than the limit.
// A start of 0 means not started and gives 0.
int32_t PeriodsSince(const Change& change, double start, int64_t longest) {
    const int64_t gathered = std::clamp<int64_t>(change.Now - int64_t(start), 0, longest);
    return start > 0 ? int32_t(gathered / GatheringPeriod) : 0;
}

// --- Courses ---

int32_t LevelOf(const Change& change, int32_t curriculum) {
    return ValueOf(change.Account.CurriculumInfos, curriculum).Level;
}

void CurriculumOpen(Change& change, const CS_CurriculumOpen& request, SC_CurriculumOpen&) {
    const CurriculumData& row = Change::Need(Service<CurriculumTable>().Find(request.DataIndex));
    const int32_t before = row.ReqUnlockCurriculumIndex;
    // Level 0 is a course that isn't open, so none is opened twice. A predecessor of 0 means that
    // the course has none; otherwise that one must be open, at whatever level.
    Change::Require(LevelOf(change, request.DataIndex) == 0 && (before == 0 || LevelOf(change, before) > 0));
    // One item is spent, whatever count the row's item has.
    change.Spend(row.ReqOpenItem.DataIndex, 1);
    change.Account.CurriculumInfos[request.DataIndex].Level = 1;
}

void CurriculumLevelUp(Change& change, const CS_CurriculumLevelUp& request, SC_CurriculumLevelUp&) {
    const int32_t index = request.DataIndex;
    const CurriculumData& row = Change::Need(Service<CurriculumTable>().Find(index));
    // The lower bound keeps this from opening a course without its price and its predecessor.
    Change::Require(LevelOf(change, index) > 0 && LevelOf(change, index) < row.MaxLevel);
    change.Spend(row.ReqLevelUpItem);
    change.Account.CurriculumInfos[index].Level++;
    change.Count(eAchievementMissionType::CurriculumLevelUpCount);
}

void ComicsBuy(Change& change, const CS_ComicsBuy& request, SC_ComicsBuy&) {
    const ComicsData& row = Change::Need(Service<ComicsTable>().Find(request.Index));
    // One number for each type of comics: the highest index bought so far, 0 at first. After 5,
    // both 5 and 3 are refused.
    int32_t& bought = change.Account.ComicsInfos[row.ComicsTypeValue];
    Change::Require(row.ComicsOpenType == eComicsOpenType::BuyComics && bought < row.Index);
    // A comic that asks for an earlier one needs the number to have got that far: with 5 bought,
    // one that requires 6 is refused.
    Change::Require(row.ReqDataIndex == 0 || bought >= row.ReqDataIndex);
    change.Spend(ItemTable::COMICSTOKEN_INDEX, row.ComicsOpenValue);
    bought = row.Index;
    change.Grant(row.RewardInfo);
}

// --- The intensive major: a study brings material, research turns it into mastery of weapons ---

void MajorStart(Change& change, const CS_IntensiveMajorStart&, SC_IntensiveMajorStart&) {
    auto& major = change.Account.IntensiveMajorInfo;
    const auto& teachers = Service<TeacherTable>();
    // Whoever begins gets the first teacher in the table who asks for no level. The check below
    // has to come before the row is used, as there may be none; it also refuses a second start.
    const auto first = std::ranges::find_if(teachers, [](const TeacherData& it) {
        return it.IsIntensiveMajorTeacher && it.RequiredIntensiveMajorLevel == 0;
    });
    Change::Require(major.Teacher == 0 && first != teachers.end());
    major.Teacher = first->Index;
    major.StartTime = double(change.Now);
}

// The new start of the study; 0 when it has earned nothing yet and goes on.
int64_t TakeStudy(Change& change) {
    auto& major = change.Account.IntensiveMajorInfo;
    const TeacherData& teacher = Change::Need(Service<TeacherTable>().Find(major.Teacher));
    const int32_t periods = PeriodsSince(change, major.StartTime, teacher.MaxIntensiveMajorTime * OneHour);
    // Leaving before the start is touched keeps the time gathered so far, which would otherwise be
    // lost at each early try.
    if (periods == 0) return 0;
    // The bonus applies to the sum and the fraction is cut off: 3 periods at a rate of 0.5 make
    // 4.5, so 4 of each material.
    const auto count = int32_t(float(periods) * (1 + teacher.IncreaseIntensiveMajorRewardRate));
    for (const eWeaponType weapon : IntensiveMajorInfo::Weapons)
        change.Grant(PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(weapon), count);
    major.StartTime = double(change.Now);
    change.Count(eAchievementMissionType::IntensiveMajorGetRewardCount);
    return change.Now;
}

void MajorGetReward(Change& change, const CS_IntensiveMajorGetReward&, SC_IntensiveMajorGetReward& reply) {
    reply.StartTime = TakeStudy(change);
    // Asking for the reward too early is refused here, while a change of teacher accepts the 0.
    Change::Require(reply.StartTime > 0);
}

void MajorChangeTeacher(Change& change, const CS_IntensiveMajorChangeTeacher& request,
                        SC_IntensiveMajorChangeTeacher& reply) {
    const TeacherData& teacher = Change::Need(Service<TeacherTable>().Find(request.Index));
    const int32_t level = PlayerView(change.Account, change.Now).Data.IntensiveMajor.GetTotalLevel();
    Change::Require(teacher.IsIntensiveMajorTeacher && level >= teacher.RequiredIntensiveMajorLevel);
    // The study is paid before the new teacher is written, so the old one's rate and time limit
    // apply to it. With less than a period gathered, the old start runs on under the new teacher.
    reply.StartTime = TakeStudy(change);
    reply.Teacher = change.Account.IntensiveMajorInfo.Teacher = teacher.Index;
}

// As many tries as the material pays for, each on one of the slots that can still rise.
void MajorEnchant(Change& change, const CS_IntensiveMajorEnchant& request, SC_IntensiveMajorEnchant& reply) {
    constexpr size_t slots = IntensiveMajorInfo::SlotCount;
    // The weapon comes from the request and becomes a key of the account below, so it has to be
    // one of those known.
    Change::Require(std::ranges::count(IntensiveMajorInfo::Weapons, request.Weapon));
    const int32_t material = PlayerProgress::GetIntensiveMajorEnchantMaterialItemIndex(request.Weapon);
    auto open = PlayerProgress::GetIntensiveMajorDatas(request.Weapon);
    reply.Weapon = int32_t(request.Weapon);
    auto& levels = change.Account.IntensiveMajorInfo.Levels[reply.Weapon];
    // A weapon's first research finds no levels yet; this fills them with zeros and makes every
    // slot valid as an index.
    levels.resize(slots);
    reply.Try.resize(slots);
    reply.Success.resize(slots);

    int32_t tries = 0;
    for (; tries < MostResearchTries && change.CountOf(material) >= ResearchCost; tries++) {
        // Done anew for each try, since the last success may have filled a slot. What can't rise
        // or has no place among the slots goes, so nothing is spent on it.
        std::erase_if(open, [&](const IntensiveMajorData* it) {
            return size_t(it->SaveIndex) >= slots || levels[size_t(it->SaveIndex)] >= it->MaxLevel;
        });
        if (open.empty()) break;
        change.Spend(material, ResearchCost);
        const auto slot = size_t(CRandom.GetRandom(open)->SaveIndex);
        reply.Try[slot]++;
        // The chance goes by the level the slot has now, so a success changes the odds of later
        // tries in the same request.
        if (CRandom.Chance(IntensiveMajorInfo::GetEnchantChance(levels[slot]))) {
            levels[slot]++;
            reply.Success[slot]++;
        }
    }
    // No try was possible, as the material was short or every slot was full. The player gets a
    // refusal, not an empty result.
    Change::Require(tries > 0);
    change.Count(eAchievementMissionType::IntensiveMajorEnchantTryCount, tries);
}

// --- Dormitory ---

// The first visit finds more than a day's charge, so that there is something to furnish the room with.
void DormitoryGet(Change& change, const CS_DormitoryGet&, SC_DormitoryGet& reply) {
    double& start = change.Account.DormitoryMainInfos.StartTime;
    // Must happen before a reward is asked for, because PeriodsSince gives nothing for a start of
    // 0.
    if (start == 0) start = double(change.Now - OneDay - OneHour);
    reply.DormitoryItemInfos = change.Account.DormitoryItemInfos;
    reply.DormitoryBatchInfos = change.Account.DormitoryBatchInfos;
    reply.DormitoryShopInfos = change.Account.DormitoryShopInfos;
}

// A room holds no more than its owner has, and each of a few students once.
void DormitoryBatch(Change& change, const CS_DormitoryBatch& request, SC_DormitoryBatch&) {
    // A copy to count down, so that the account's own numbers stay. With two chairs owned, the
    // third one placed finds 0 and is refused. Furniture marked as base is free of this.
    auto left = change.Account.DormitoryItemInfos;
    std::set<int32_t> students;
    for (const int32_t placed : request.Infos) {
        // An empty place in the layout.
        if (placed == 0) continue;
        const DormitoryItemData& row = Change::Need(DormitoryItemBatchInfo(placed).Data);
        if (row.DormitoryItemType == eDormitoryItemType::Actor) {
            // Called for its check alone; the hero it returns isn't needed.
            change.Character(row.DormitoryItemTypeValue);
            // The insert comes first, so the size already includes this student when it is
            // compared with the limit.
            Change::Require(students.insert(row.Index).second && students.size() <= MostStudentsInDormitory);
        } else {
            Change::Require(row.IsBase || left[row.Index]-- > 0);
        }
    }
    // The new layout replaces the old one as a whole, after every place in it has been checked.
    change.Account.DormitoryBatchInfos = request.Infos;
}

// A coin for each period, and one more for each level of comfort, which only furniture gives.
void DormitoryGetReward(Change& change, const CS_DormitoryGetReward&, SC_DormitoryGetReward&) {
    double& start = change.Account.DormitoryMainInfos.StartTime;
    const int32_t periods = PeriodsSince(change, start, LongestDormitoryCharge);
    Change::Require(periods > 0);
    int32_t comfort = 0;
    // The room as it is now counts for all the time gathered, even if it was furnished a moment
    // ago.
    for (const int32_t placed : change.Account.DormitoryBatchInfos) {
        const DormitoryItemData* row = DormitoryItemBatchInfo(placed).Data;
        if (row && row->DormitoryItemType == eDormitoryItemType::Item)
            comfort += GetComfortValue(row->DormitoryItemGrade);
    }
    // With 4 periods and a comfort level of 2 this is 4 * (1 + 2) = 12 coins.
    change.Grant(ItemTable::DORMITORYCOIN_INDEX, periods * (1 + int32_t(GetComportLevel(comfort))));
    start = double(change.Now);
}

void DormitoryShopBuy(Change& change, const CS_DormitoryShopBuy& request, SC_DormitoryShopBuy&) {
    const DormitoryShopData& row = Change::Need(Service<DormitoryShopTable>().Find(request.Index));
    int32_t& bought = change.Account.DormitoryShopInfos[row.Index];
    // Checked before the count goes up, as it is the purchases made so far that decide.
    Change::Require(!row.IsSoldOut(bought));
    change.Spend(row.ReqItemInfo);
    bought++;
    change.Grant(row.ShopItemInfo);
}

}  // namespace

// The table is built at the first call, and every later call returns the same one.
const RequestTable& AcademyRequests() {
    static const RequestTable table = {
        On<CurriculumOpen>(eContentsType::Curriculum),
        On<CurriculumLevelUp>(eContentsType::Curriculum),
        On<ComicsBuy>(),
        On<MajorStart>(eContentsType::IntensiveMajor),
        On<MajorGetReward>(eContentsType::IntensiveMajor),
        On<MajorChangeTeacher>(eContentsType::IntensiveMajor),
        On<MajorEnchant>(eContentsType::IntensiveMajor),
        On<DormitoryGet>(),
        On<DormitoryBatch>(),
        On<DormitoryGetReward>(),
        On<DormitoryShopBuy>(),
    };
    return table;
}
