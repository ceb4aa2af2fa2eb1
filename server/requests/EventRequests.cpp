/*
 * Answers the requests of the timed events and keeps an account's progress in them. An event's
 * record holds its season number and a flat list of integer slots, and the constants, HeroEvent
 * and the Begin functions here lay down which slot means what. BeginEvents puts the records in
 * step with the calendar, CountForEvents and BeginEventDay move the counters, and CompleteEvents
 * lengthens lists that were begun with fewer slots. The seasonal handlers then check the season
 * with Running, judge by the record or by PlayerView what is due, mark it as taken and grant it.
 */
#include <algorithm>

#include "engine/base/Services.h"
#include "engine/base/math/Numbers.h"
#include "game/core/CRandom.h"
#include "game/data/ActorTables.h"
#include "game/data/EventTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SevenMissionDay.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/records/Records.h"
#include "server/EventGames.h"
#include "server/Events.h"
#include "server/PlayerView.h"
#include "server/Requests.h"

namespace {

// The settings of an event are one row under index 1. It can be null, so callers either test it or
// pass it to Change::Need.
template <class Table>
const typename Table::RowType* RowOf() {
    return Service<Table>().Find(1);
}

// The slots of the season that the request names, which has to run.
std::vector<int32_t>& Running(Change& change, EventServerInfo& event, int32_t season) {
    // A season's number is also the index of its row in the table, because Follow stores it that
    // way.
    const EventMainData& row = Change::Need(Service<EventMainTable>().Find(season));
    // Both tests are needed: the record keeps its season until BeginEvents runs again, so the
    // number can still match after the end time has passed.
    Change::Require(event.Season == season && change.IsRunning(row.StartTime, row.EndTime));
    return event.Params;
}

// Turns a view that the player may not have into one that is there. The dereference relies on
// Require not returning when its condition is false.
template <class View>
View Need(std::optional<View> view) {
    Change::Require(view.has_value());
    return *view;
}

// The cast makes a negative index a huge one, so the single comparison refuses both ends of the
// range. A reward list that is shorter than its list of goals is refused here too.
const ItemInfo& Entry(const std::vector<ItemInfo>& rewards, int32_t index) {
    Change::Require(size_t(index) < rewards.size());
    return rewards[size_t(index)];
}

// Where a mission of an event begins to count. One that looks at the account as it is has no counter: 0.
int32_t BaselineOf(const Account& account, eAchievementMissionType mission) {
    return int32_t(ValueOf(account.AchievementAggregateInfos, int32_t(mission)));
}
// An achievement without a row counts from 0 instead of stopping the caller, since this also runs
// while whole accounts are brought up to date.
int32_t BaselineOf(const Account& account, int32_t achievement) {
    const AchievementData* row = Service<AchievementTable>().Find(achievement);
    return row ? BaselineOf(account, row->MissionType) : 0;
}

// --- Events of heroes: two missions for each day, five for the season; each a slot to count in and one for its
// reward being taken ---

constexpr size_t DailyMissions = 2, SeasonMissions = 5;
// Seven missions of two slots each take 14. Davudu puts its own two slots in front, so its
// missions fill 2 to 15 and the list has 16. Vavi puts its mask of taken rewards behind, at 14, so
// its list has 15. EachEvent has to make lists of these lengths.
constexpr size_t DavuduSaved = 0, DavuduTaken = 1, VaviTaken = 14;

// Joins an account's record with the table row of its event and hides where the missions begin.
// Record is a reference: copies of a HeroEvent write to the same account and must not outlive it.
struct HeroEvent {
    EventServerInfo& Record;
    const CharacterEventData* Row;
    size_t FirstDaily;

    // Does not look at the clock. It trusts the season in the record, which Follow sets to 0 once
    // no row of the calendar runs.
    bool Runs() const { return Row && Record.Season > 0; }
    // Points at the counter, with the taken mark right behind it. Davudu's second daily mission
    // has its counter at 2 + 2 * 1 = 4 and its mark at 5. A list that is too short makes at()
    // throw.
    int32_t* Daily(size_t mission) const { return &Record.Params.at(FirstDaily + 2 * mission); }
    // Missions of the season follow the daily ones without a gap: for Vavi the first of them is at
    // 0 + 2 * 2 = 4.
    int32_t* OfSeason(size_t mission) const { return Daily(DailyMissions + mission); }
    // The table may list more missions than there are slots; those beyond the limit are neither
    // counted nor paid.
    size_t DailyCount() const { return std::min(Row->DailyAchievementTypes.size(), DailyMissions); }
    size_t SeasonCount() const { return std::min(Row->AggregateAchievementTypes.size(), SeasonMissions); }
};
HeroEvent Davudu(Account& account) { return {account.EventDavudu, RowOf<EventDavuduTable>(), 2}; }
HeroEvent Vavi(Account& account) { return {account.EventVavi, RowOf<EventVaviTable>(), 0}; }
HeroEvent Zozovu(Account& account) { return {account.EventZozovu, RowOf<EventZozovuTable>(), 0}; }

// Each event in the result has a row, so callers may use Row without testing it. The list holds
// copies, but they still write to the account through Record.
std::vector<HeroEvent> RunningHeroEvents(Account& account) {
    std::vector<HeroEvent> events;
    for (const HeroEvent& event : {Davudu(account), Vavi(account), Zozovu(account)})
        if (event.Runs()) events.push_back(event);
    return events;
}

// Pays every mission that has reached its goal and is not yet marked. Progress comes from the
// view, while the marks are set in the record. Running is called for its checks alone, as
// HeroEvent finds the slots itself.
void TakeMissions(Change& change, int32_t season, const HeroEvent& event, const CharacterEventInfo& view) {
    Running(change, event.Record, season);
    const auto take = [&](int32_t* slots, AchievementProgress progress, const auto& rewards, size_t mission) {
        // The order of the two conditions matters: exchange sets the mark as it reads it, so it
        // may run only once the goal is reached. With 5 of 5 and a mark of 0 it returns 0, leaves
        // 1 and the reward is granted; a second request reads 1 and gets nothing.
        if (progress.Current >= progress.Goal && !std::exchange(slots[1], 1))
            change.Grant(Entry(rewards, int32_t(mission)));
    };
    for (size_t i = 0; i < event.DailyCount(); i++)
        take(event.Daily(i), view.GetDaliyAchievementProcressValue(i), event.Row->DailyAchievementItemInfos, i);
    for (size_t i = 0; i < event.SeasonCount(); i++)
        take(event.OfSeason(i), view.GetAccAchievementProcressValue(i), event.Row->AggregateAchievementItemInfos,
             i);
    // A request that finds nothing to take is refused rather than answered with an empty reply.
    Change::Require(!change.Rewards.empty());
}
void DavuduMissions(Change& change, const CS_EventDavuduGetAllEventAchievement& request,
                    SC_EventDavuduGetAllEventAchievement&) {
    const PlayerView player(change.Account, change.Now);
    TakeMissions(change, request.Season, Davudu(change.Account), Need(player.GetEventDavuduInfo()));
}
void VaviMissions(Change& change, const CS_EventVaviGetAllEventAchievement& request,
                  SC_EventVaviGetAllEventAchievement&) {
    const PlayerView player(change.Account, change.Now);
    TakeMissions(change, request.Season, Vavi(change.Account), Need(player.GetEventVaviInfo()));
}
void ZozovuMissions(Change& change, const CS_EventZozovuGetAllEventAchievement& request,
                    SC_EventZozovuGetAllEventAchievement&) {
    const PlayerView player(change.Account, change.Now);
    TakeMissions(change, request.Season, Zozovu(change.Account), Need(player.GetEventZozovuInfo()));
}

// All that is held goes in, up to the last goal.
void DavuduAddMaterial(Change& change, const CS_EventDavuduAddMaterial& request, SC_EventDavuduAddMaterial&) {
    // A reference into the record, so that adding to it below is what saves the progress.
    int32_t& saved = Running(change, change.Account.EventDavudu, request.Season)[DavuduSaved];
    const EventDavuduData& row = Change::Need(RowOf<EventDavuduTable>());
    const int32_t material = row.StageReward.DataIndex;
    // With a last goal of 100, 70 saved and 50 held, 30 go in and 20 stay with the player. Without
    // goals nothing is taken.
    const int32_t count =
        row.RewardGoals.empty() ? 0 : std::min(change.CountOf(material), row.RewardGoals.back() - saved);
    // Refuses both a player who holds none and one who has already reached the last goal.
    Change::Require(count > 0);
    change.Spend(material, count);
    saved += count;
}

// What is reached of the rewards of one teacher: the screen shows the next one before it takes his.
void DavuduGetReward(Change& change, const CS_EventDavuduGetReward& request, SC_EventDavuduGetReward&) {
    auto& slots = Running(change, change.Account.EventDavudu, request.Season);
    const EventDavuduData& row = Change::Need(RowOf<EventDavuduTable>());
    // The number of rewards taken so far, which is also the index of the next one. They can
    // therefore be taken only in order.
    int32_t& taken = slots[DavuduTaken];
    // Goals are compared with the total that was saved, not with what is left since the last
    // reward. With goals of 10, 20 and 40 and 25 saved, the first two are granted and the third
    // stops the loop.
    while (size_t(taken) < row.RewardGoals.size() && slots[DavuduSaved] >= row.RewardGoals[size_t(taken)]) {
        change.Grant(Entry(row.Rewards, taken));
        // Stops at each multiple of RewardsOfTeacher. If that were 4 and 2 had been taken, this
        // request would grant at most two more, and the next teacher's would need another request.
        if (++taken % EventDavuduInfo::RewardsOfTeacher == 0) break;
    }
    Change::Require(!change.Rewards.empty());
}

// Unlike Davudu, nothing is saved up: the goal of a slot is its price, paid when the reward is
// taken. Slots can be taken in any order, which is why the record keeps a bit for each instead of
// a count.
void VaviGetSlotReward(Change& change, const CS_EventVaviGetSlotReward& request, SC_EventVaviGetSlotReward&) {
    int32_t& taken = Running(change, change.Account.EventVavi, request.Season)[VaviTaken];
    const EventVaviData& row = Change::Need(RowOf<EventVaviTable>());
    const int32_t slot = request.SlotIndex;
    // A negative slot passes the first comparison and is stopped by the second, where the cast
    // makes it huge. This has to come before the slot is used as a bit number.
    Change::Require(slot < EventVaviInfo::SlotCount && size_t(slot) < row.RewardGoals.size());
    Change::Require(!CheckBit(taken, slot));
    change.Spend(row.StageReward.DataIndex, row.RewardGoals[size_t(slot)]);
    // Taking slot 0 and then slot 2 leaves 1 + 4 = 5 in the mask.
    taken = SetBit(taken, slot);
    change.Grant(Entry(row.Rewards, slot));
}

// --- Seven days of missions ---

constexpr size_t SevenTaken = 16, SevenActiveDay = 23;

// Makes the slots as they are on the first day: the sum of all hero levels at 0, where each
// counter stands from 1 on, a mask of taken rewards for each day from 16, and the number of the
// active day at 23.
std::vector<int32_t> BeginSevenMissions(const Account& account) {
    // The active day has the last slot, so the size is 24. Everything that is not filled in below
    // starts at 0.
    std::vector<int32_t> slots(SevenActiveDay + 1);
    for (const auto& [group, hero] : account.CharacterInfos)
        slots[0] += Service<ActorExpTable>().GetLevel(hero.Exp);
    // Counters of the account go on from before the event, so their present values are kept to be
    // compared with later.
    for (size_t i = 0; i < std::size(EventSevenMissionInfo::Counters); i++)
        slots[i + 1] = BaselineOf(account, EventSevenMissionInfo::Counters[i]);
    return slots;
}

// Those of the day's rewards that the player's own view allows; the one after the missions is for all of them.
// What is met before its day begins can be taken at once.
void TakeSevenMissions(Change& change, const auto& request, auto isGetable) {
    auto& slots = Running(change, change.Account.Event7, request.Season);
    const PlayerView player(change.Account, change.Now);
    const auto view = Need(player.GetEventSevenMissionInfo());
    const int32_t day = request.Day;
    // The range has to hold before the day becomes an index: the masks begin at 16, so a day of 7
    // would land on the active day at 23.
    Change::Require(day >= 0 && day < EventSevenMissionInfo::DayCount);
    int32_t& taken = slots[SevenTaken + size_t(day)];
    // The bound is included on purpose: slots below MISSION_COUNT are missions, and the one equal
    // to it is the reward after them.
    for (int32_t slot = 0; slot <= EventSevenMissionData::MISSION_COUNT; slot++) {
        if (!isGetable(view, day, slot)) continue;
        taken = SetBit(taken, slot);
        change.Grant(Change::Need(SevenMissionDay::Of(view.EventData, day).Reward(size_t(slot))));
    }
    Change::Require(!change.Rewards.empty());
}
void SevenMissionGetReward(Change& change, const CS_EventSevenMissionGetReward& request,
                           SC_EventSevenMissionGetReward&) {
    TakeSevenMissions(change, request,
                      [](const auto& view, int32_t day, int32_t slot) { return view.IsGetable(day, slot); });
}
void SevenMissionGetFinal(Change& change, const CS_EventSevenMissionGetReward2& request,
                          SC_EventSevenMissionGetReward2&) {
    // Uses the same loop as the daily rewards, but lets through nothing except the slot behind the
    // last mission.
    TakeSevenMissions(change, request, [](const auto& view, int32_t day, int32_t slot) {
        return slot == EventSevenMissionData::MISSION_COUNT && view.IsGetableFinal(day);
    });
}

// --- The wheel ---

// A spin with a full gauge pays twice and empties it; any other one fills it a little.
void RoulletSpin(Change& change, const CS_EventRoulletSpin& request, SC_EventRoulletSpin& reply) {
    // The gauge is the single slot of this record and stays between spins.
    int32_t& fever = Running(change, change.Account.EventRoullet, request.Season)[0];
    const EventRoulletData& row = Change::Need(RowOf<EventRoulletTable>());
    const RandomBoxData& prize = Change::Need(Service<RandomBoxTable>().OpenBoxData(row.RandomBoxGroup));
    // Decided before the gauge is changed, so the spin that fills it still pays once and the
    // following one pays twice. A FeverFull of 0 turns this off.
    const bool isFever = row.FeverFull > 0 && fever >= row.FeverFull;
    change.Spend(ItemTable::EVENT_ROULLETITEM_DEFINE_INDEX, 1);
    change.Grant(prize.BoxItemInfo, isFever ? 2 : 1);
    // With FeverFull at 100, a gauge of 95 and a gain of 10, it stops at 100. The spin after that
    // pays twice and sets it to 0.
    fever = isFever ? 0 : std::min(fever + CRandom.Range(row.FeverMin, row.FeverMax + 1), row.FeverFull);
    reply.Index = prize.Index;
}

// --- Missions for a skin ---

std::vector<int32_t> BeginSkinMissions(const Account& account) {
    // First one starting value for each achievement, in the order of the table. Without a row the
    // list stays empty here.
    std::vector<int32_t> slots;
    if (const auto* row = RowOf<EventSkinTable>())
        for (const int32_t achievement : row->Achievements) slots.push_back(BaselineOf(account, achievement));
    // Adds as many taken marks as there are missions and one slot for the final reward, all 0.
    // Three missions make 7 slots: 0 to 2 for the starts, 3 to 5 for the marks and 6 for the final
    // reward. Even without missions the last slot is there.
    slots.resize(2 * slots.size() + 1);
    return slots;
}

// Three lists in one: where each mission begins to count, which rewards are taken, and the last one. A mission
// that comes while the event runs needs its place in each.
std::vector<int32_t> CompleteSkinMissions(const std::vector<int32_t>& slots, std::vector<int32_t> whole) {
    // A record without slots has no final slot to carry over, so the fresh list is used as it is.
    if (slots.empty()) return whole;
    // Halving drops the final slot: 5 slots are 2 missions and 7 are 3. Taking the smaller number
    // keeps both copies inside their lists when missions are removed.
    const size_t before = slots.size() / 2, now = whole.size() / 2, kept = std::min(before, now);
    std::copy_n(slots.begin(), kept, whole.begin());
    // The marks move because the list of starts before them has grown. From 2 to 3 missions, the
    // marks at 2 and 3 go to 3 and 4. The new mission keeps the fresh start at 2 and the fresh
    // mark of 0 at 5.
    std::copy_n(slots.begin() + ptrdiff_t(before), kept, whole.begin() + ptrdiff_t(now));
    whole.back() = slots.back();
    return whole;
}

void SkinGetReward(Change& change, const CS_EventSkinGetReward& request, SC_EventSkinGetReward&) {
    auto& slots = Running(change, change.Account.EventSkin, request.Season);
    const PlayerView player(change.Account, change.Now);
    const auto view = Need(player.GetEventSkinInfo());
    const auto& missions = view.EventData.Achievements;
    const auto slot = size_t(request.Slot);
    // The slot comes from the request, so this check has to pass before it is used to index the
    // missions and the marks.
    Change::Require(view.IsGetable(slot));
    // The marks lie behind the starting values, so the record must have been brought to the
    // present number of missions by CompleteEvents.
    slots[missions.size() + slot] = 1;
    change.Grant(Change::Need(Service<AchievementTable>().Find(missions[slot])).RewardInfos);
}

void SkinGetFinalReward(Change& change, const CS_EventSkinGetFinalReward& request, SC_EventSkinGetFinalReward&) {
    auto& slots = Running(change, change.Account.EventSkin, request.Season);
    const PlayerView player(change.Account, change.Now);
    const auto view = Need(player.GetEventSkinInfo());
    Change::Require(view.IsGetableFinal());
    const ActorSkinData* skin = view.GetFinalSkin();
    // The last slot keeps which reward was given: the skin's index, or SpareTaken when there is no
    // skin left to give and the spare reward takes its place.
    slots.back() = skin ? skin->Index : EventSkinInfo::SpareTaken;
    if (skin)
        change.Grant(ItemTable::ACTORSKIN_INDEX, 1, skin->Index);
    else
        change.Grant(Change::Need(EventSkinInfo::GetSpare()));
}

// --- A newcomer's steps: the number of the next one, and from where its mission counts, which is the start ---

void OnBoardingGetReward(Change& change, const CS_EventOnBoardingGetReward& request,
                         SC_EventOnBoardingGetReward&) {
    const PlayerView player(change.Account, change.Now);
    const auto view = Need(player.GetEventOnBoardingInfo());
    const int32_t day = view.GetActiveDay(true), slot = view.GetActiveMissionIndex();
    // The request has to name the step the account is at. Since a granted step moves the account
    // on, the same request sent twice is refused the second time.
    Change::Require(request.RewardIndex == view.GetBaseIndex());
    const AchievementData& row =
        Change::Need(Service<AchievementTable>().Find(view.EventData.GetAchievementIndex(day, slot)));
    // The two ways of asking for the active day have to agree before anything is paid.
    Change::Require(view.GetActiveDay(false) == day);
    // The last alternative lets a mission through without either check of the view.
    Change::Require(view.IsGetable(day, slot) || view.IsGetableFinal(day) || IsKnownToTheDeviceOnly(row));
    change.Grant(row.RewardInfos);
    // Moves on by one and starts the next mission's count at 0. This is what keeps the step from
    // being paid again.
    BeginOnBoardingStep(change.Account, view.GetBaseIndex() + 1);
}

// --- Seasons ---

// Hands over each one's record, with what makes a fresh one.
void EachEvent(Account& account, const auto& take) {
    // Makes a function that makes the record, so that a list is built only when a record is really
    // begun.
    const auto empty = [](size_t slots) {
        return [slots] { return EventServerInfo{.Params = std::vector<int32_t>(slots)}; };
    };
    // The first lengths must match the layouts above: 2 + 14 for Davudu and 14 + 1 for Vavi. The
    // event's type, its record and the recipe for a fresh one stay together here, so an event that
    // is added needs just one more line.
    take(eEventType::Davudu, account.EventDavudu, empty(16));
    take(eEventType::Vavi, account.EventVavi, empty(15));
    take(eEventType::Zozovu, account.EventZozovu, NewZozovuRecord);
    take(eEventType::SevenMission, account.Event7,
         [&account] { return EventServerInfo{.Params = BeginSevenMissions(account)}; });
    take(eEventType::Skin, account.EventSkin,
         [&account] { return EventServerInfo{.Params = BeginSkinMissions(account)}; });
    take(eEventType::FarmingBonus, account.EventFarmingBonus, empty(3));
    take(eEventType::Roullet, account.EventRoullet, empty(1));
    take(eEventType::Marble, account.EventMarble, [] { return EventMarbleServerInfo(); });
    take(eEventType::GachaBoard, account.EventGachaBoard, [] { return NewGachaBoard(0); });
}

// What is gathered for an event that has an end. It goes with the season: the next one would be over as soon as it
// begins. 0 for none.
int32_t GatheredFor(eEventType type) {
    // Takes the rows through their common base. An event that has no row gathers nothing.
    const auto of = [](const CharacterEventData* row) { return row ? row->StageReward.DataIndex : 0; };
    switch (type) {
    case eEventType::Davudu: return of(RowOf<EventDavuduTable>());
    case eEventType::Vavi: return of(RowOf<EventVaviTable>());
    case eEventType::Zozovu: return of(RowOf<EventZozovuTable>());
    case eEventType::GachaBoard: return ItemTable::EVENT_GACHABOARDITEM_DEFINE_INDEX;
    default: return 0;
    }
}

// Begins with the fresh record when its season is another one than the account's.
template <class Record>
void Follow(Change& change, eEventType type, Record& record, const auto& fresh) {
    // Stays 0 when no row of this type runs, which ends the event below. If several run at once,
    // the last one in the table wins.
    int32_t season = 0;
    for (const EventMainData& row : Service<EventMainTable>())
        if (row.EventType == type && change.IsRunning(row.StartTime, row.EndTime)) season = row.Index;
    // Within the same season nothing is touched. Otherwise each call would wipe the player's
    // progress.
    if (season == record.Season) return;
    // This has to come before the record is replaced, as the old season tells whether there was an
    // event to gather for. An account that enters its first season keeps what it holds.
    if (record.Season != 0) change.Account.ItemInfos.erase(GatheredFor(type));
    // The starting values are read from the account at this moment, so only what is done from now
    // on counts. Without a season the record becomes an empty one.
    record = season ? fresh() : Record();
    record.Season = season;
}

}  // namespace

// Overwrites the record as a whole. The fixed Season of 1 marks the steps as begun, which keeps
// BeginEvents from starting them over.
void BeginOnBoardingStep(Account& account, int32_t step) {
    constexpr int32_t countedBefore = 0;
    account.EventOnBoarding = {.Season = 1, .Params = {step, countedBefore}};
}

// Brings records of running events to the length that the present tables ask for, without losing
// what they hold. It has to run before handlers use slots that an older list lacks.
void CompleteEvents(Account& account) {
    EachEvent(account, [](eEventType type, auto& record, const auto& fresh) {
        // Record types without a Params list are left out when this is compiled.
        if constexpr (requires { record.Params; }) {
            // An event that is not running keeps its empty list; BeginEvents makes the slots when
            // a season starts.
            if (record.Season == 0) return;
            const std::vector<int32_t> whole = fresh().Params;
            // New skin missions belong in the middle of the list, so appending would shift the
            // meaning of the slots. After this call the lengths are equal and the loop below adds
            // nothing.
            if (type == eEventType::Skin) record.Params = CompleteSkinMissions(record.Params, whole);
            for (size_t slot = record.Params.size(); slot < whole.size(); slot++)
                record.Params.push_back(whole[slot]);
        }
    });
}

// Puts every record in step with the calendar: begins new seasons, clears ended ones and leaves
// the current ones alone.
void BeginEvents(Change& change) {
    EachEvent(change.Account, [&change](eEventType type, auto& record, const auto& fresh) {
        Follow(change, type, record, fresh);
    });
    // The newcomer's steps are not in the calendar. They begin once, at step 0, as soon as their
    // table has a row.
    if (change.Account.EventOnBoarding.Season == 0 && RowOf<EventOnBoardingTable>())
        BeginOnBoardingStep(change.Account, 0);
}

// Meant to be called once for each new day, since each call moves the seven days on by one.
void BeginEventDay(Change& change) {
    Account& account = change.Account;
    // The range ends where the missions of the season begin, so it clears four slots: the counters
    // and the taken marks of both daily missions. For Davudu these are 2 to 5.
    for (const HeroEvent& event : RunningHeroEvents(account)) std::fill(event.Daily(0), event.OfSeason(0), 0);
    std::ranges::fill(account.EventFarmingBonus.Params, 0);
    // The season has to be tested first, because a record that is not running has no slots to
    // index.
    if (account.Event7.Season > 0) account.Event7.Params[SevenActiveDay]++;
}

// The missions that both kinds know have the same names.
void CountForEvents(Account& account, eAchievementMissionType mission, int32_t amount) {
    // A mission type that stands in both lists of an event is counted in both. Counting goes on
    // after the goal is reached and after the reward is taken.
    const auto counted = EnumFromName<eEventAchievementType>(EnumName(mission));
    for (const HeroEvent& event : RunningHeroEvents(account)) {
        for (size_t i = 0; i < event.DailyCount(); i++)
            if (event.Row->DailyAchievementTypes[i] == counted) *event.Daily(i) += amount;
        for (size_t i = 0; i < event.SeasonCount(); i++)
            if (event.Row->AggregateAchievementTypes[i] == counted) *event.OfSeason(i) += amount;
    }
}

// With several hero events at once, the material of each is granted.
void GrantEventMaterials(Change& change) {
    for (const HeroEvent& event : RunningHeroEvents(change.Account)) change.Grant(event.Row->StageReward);
}

// A few runs a day for each kind of stage.
int32_t UseFarmingBonus(Change& change, eStageFarmingType type) {
    const PlayerView player(change.Account, change.Now);
    const auto view = player.GetEventFarmingBonusInfo();
    // The types of stage count from 1 and the slots from 0.
    const int32_t slot = int32_t(type) - 1;
    // Returns the factor for the stage's reward. Without the event or without runs left it is 1,
    // and nothing is used up.
    if (!view || view->GetRemainCount(slot) <= 0) return 1;
    change.Account.EventFarmingBonus.Params[size_t(slot)]++;
    // The lower bound keeps a value of 0 in the table from taking the normal reward away.
    return std::max(view->EventData.BonusValue, 1);
}

// Tells whether an achievement belongs to the newcomer's steps or to the skin missions, whether or
// not the account has that event running. A table without a row has no missions.
bool IsEventMission(int32_t achievement) {
    const auto lists = [&](const auto* row) { return row && std::ranges::count(row->Achievements, achievement); };
    return lists(RowOf<EventOnBoardingTable>()) || lists(RowOf<EventSkinTable>());
}

// Built on the first call and shared afterwards. The handlers are local to this file, so a new one
// can be reached only once it is listed here.
const RequestTable& EventRequests() {
    static const RequestTable table = {
        On<DavuduAddMaterial>(), On<DavuduGetReward>(), On<DavuduMissions>(),        On<VaviGetSlotReward>(),
        On<VaviMissions>(),      On<ZozovuMissions>(),  On<SevenMissionGetReward>(), On<SevenMissionGetFinal>(),
        On<RoulletSpin>(),       On<SkinGetReward>(),   On<SkinGetFinalReward>(),    On<OnBoardingGetReward>(),
    };
    return table;
}
