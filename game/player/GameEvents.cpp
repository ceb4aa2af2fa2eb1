/*
 * Turns the bare number slots stored for each event into progress, steps and rewards that can be
 * taken. The views combine these slots with the event's table row and the player's current
 * counters and items on each call, and change nothing themselves. Missions that count from the
 * start of an event subtract a stored start value, while the events of heroes let CurrentOf put a
 * live value in place of the stored progress. The seven missions and the skin event also check
 * that all their slots are there before they call a reward getable.
 */
#include "game/player/GameEvents.h"

#include <bit>

#include "engine/base/Services.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"
#include "game/data/SevenMissionDay.h"
#include "game/player/GrowthEnds.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"

namespace {

// An index past the end gives a default entry, 0 for numbers. A negative index cast to size_t is
// huge and ends up there too, so rows with short lists need no checks at the callers.
template <class List>
typename List::value_type EntryAt(const List& list, size_t index) {
    return index < list.size() ? list[index] : typename List::value_type();
}

// What was done since the event began, for counters that may also fall.
uint32_t Since(uint32_t now, int32_t start) { return uint32_t(std::max<int64_t>(int64_t(now) - start, 0)); }

}  // namespace

// --- Events of heroes ---

AchievementProgress CharacterEventInfo::ProgressOf(const std::vector<eEventAchievementType>& missions,
                                                   const std::vector<int32_t>& goals, size_t mission,
                                                   size_t slot) const {
    // Types and goals are separate lists of the table and may differ in length; a mission without
    // a goal has no progress.
    if (mission >= missions.size() || mission >= goals.size()) return {};
    const int32_t current = CurrentOf(missions[mission]).value_or(_info[slot]);
    // Both are signed in their sources. Without the clamp a negative one would turn into a huge
    // unsigned count.
    return {uint32_t(std::max(current, 0)), uint32_t(std::max(goals[mission], 0))};
}
AchievementProgress CharacterEventInfo::GetDaliyAchievementProcressValue(size_t mission) const {
    return ProgressOf(_row.DailyAchievementTypes, _row.DailyAchievementGoals, mission, _firstDaily + 2 * mission);
}
// The 4 skips two daily missions of two slots each. With a first daily slot of 2, the daily
// missions have their progress in slots 2 and 4 and the first aggregate one in 6, its taken flag
// in 7.
AchievementProgress CharacterEventInfo::GetAccAchievementProcressValue(size_t mission) const {
    return ProgressOf(_row.AggregateAchievementTypes, _row.AggregateAchievementGoals, mission,
                      _firstDaily + 2 * mission + 4);
}
bool CharacterEventInfo::IsMissionGetable() const {
    for (size_t mission = 0; mission < _row.DailyAchievementTypes.size(); mission++)
        if (!IsGetedDaliyAchievement(mission) && GetDaliyAchievementProcressValue(mission).IsReached())
            return true;
    for (size_t mission = 0; mission < _row.AggregateAchievementTypes.size(); mission++)
        if (!IsGetedAccAchievement(mission) && GetAccAchievementProcressValue(mission).IsReached()) return true;
    return false;
}
int32_t CharacterEventInfo::GetMaterialCount() const {
    return _player.Items->GetItemCount(_row.StageReward.DataIndex);
}

// Finds the first teacher whose last goal is above what was given. With goals 1 to 10 and 6 given,
// the first teacher ends at 5 and is passed, the second ends at 10, so 4 still fit. Goals missing
// from the row read as 0 and are passed as well.
int32_t EventDavuduInfo::GetMaxMaterialCount() const {
    for (int32_t step = 1; step <= LastStep; step++) {
        const int32_t lastGoal = EntryAt(EventData.RewardGoals, size_t(step * RewardsOfTeacher - 1));
        if (lastGoal > GetSaveMaterialCount()) return lastGoal - GetSaveMaterialCount();
    }
    return 0;
}
// Rewards are numbered through all teachers, so teacher 1 has 5 to 9. Those below the next one to
// take are gone already; one of the others whose goal is met is enough.
bool EventDavuduInfo::IsTeacherRewardGetable(size_t teacher) const {
    if (GetCurrentStep() >= LastStep) return false;
    const size_t first = teacher * RewardsOfTeacher;
    for (size_t reward = first; reward < std::min(first + RewardsOfTeacher, EventData.RewardGoals.size());
         reward++)
        if (GetCurrentRewardSlotIndex() <= int32_t(reward) &&
            GetSaveMaterialCount() >= EventData.RewardGoals[reward])
            return true;
    return false;
}
std::optional<int32_t> EventDavuduInfo::CurrentOf(eEventAchievementType mission) const {
    switch (mission) {
    case eEventAchievementType::EventDavuduClearStep: return GetCurrentStep();
    // What was given and what is still held count together, so handing material in doesn't lower
    // the progress.
    case eEventAchievementType::EventDavuduRewardItemCount: return GetSaveMaterialCount() + GetMaterialCount();
    default: return {};
    }
}

// Each of the low 16 bits stands for a reward taken: 5 is binary 101, which makes 2.
int32_t EventVaviInfo::GetMainCurrentProgress() const { return std::popcount(uint16_t(_info[14])); }
// A negative slot isn't taken either, but its cast to size_t fails the size check. Each goal is a
// price of its own, compared with what is held now.
bool EventVaviInfo::IsSlotGetable(int32_t slot) const {
    return !IsGeted(slot) && size_t(slot) < EventData.RewardGoals.size() &&
           GetMaterialCount() >= EventData.RewardGoals[size_t(slot)];
}
std::optional<int32_t> EventVaviInfo::CurrentOf(eEventAchievementType mission) const {
    switch (mission) {
    case eEventAchievementType::EventVaviClear: return GetMainCurrentProgress();
    case eEventAchievementType::EventVaviRewardItemCount: {
        // Buying uses the material up. Adding the prices of the taken slots gives back all that
        // was gathered.
        int32_t count = GetMaterialCount();
        for (int32_t slot = 0; slot < SlotCount; slot++)
            if (IsGeted(slot)) count += EntryAt(EventData.RewardGoals, size_t(slot));
        return count;
    }
    default: return {};
    }
}

// The first goal that isn't reached: two of the first steps, then one for each level of the third.
size_t EventZozovuInfo::NextGoal() const {
    const auto& goals = EventData.RewardGoals;
    // Needs goals in rising order. A goal that is met exactly counts as reached, and the size of
    // the list means that none is left.
    return size_t(std::ranges::find_if(goals, [&](int32_t goal) { return _info[14] < goal; }) - goals.begin());
}
// Goals 0 and 1 end the first two steps and all later ones belong to step 3. With goals 10, 20,
// 30, 40 and so on, 34 points leave index 3 as the next goal, and 3 + 1 is capped to 3.
int32_t EventZozovuInfo::GetCurrentStep() const {
    const size_t next = NextGoal();
    return next == EventData.RewardGoals.size() ? 4 : std::min(int32_t(next) + 1, 3);
}
float EventZozovuInfo::GetCurrentStepProgress() const {
    const size_t next = NextGoal();
    if (next == EventData.RewardGoals.size()) return 1;
    // The share is measured from the goal before, not from 0: 34 points between 30 and 40 give
    // 0.4.
    const int32_t start = next ? EventData.RewardGoals[next - 1] : 0;
    return Ratio(float(_info[14] - start), float(EventData.RewardGoals[next] - start), 1);
}
int32_t EventZozovuInfo::GetZozovuStep3Level() const { return std::clamp(int32_t(NextGoal()) - 2, 0, 10); }
// Points beyond the second goal beat monsters, KillExp for each, and the list starts over at its
// end. With 20 as that goal, 5 for each and three monsters, 34 points give 14 / 5 = 2, the third
// one; 119 give 19 % 3 = 1.
int32_t EventZozovuInfo::GetZozovuMonsterIndex() const {
    const int32_t exp = _info[14] - EntryAt(EventData.RewardGoals, 1);
    // Also keeps the division and the remainder below from a zero divisor.
    if (exp < 0 || EventData.KillExp <= 0 || EventData.Monsters.empty()) return 0;
    return exp / EventData.KillExp % int32_t(EventData.Monsters.size());
}
std::array<int32_t, 3> EventZozovuInfo::GetStep3Commands() const {
    const int32_t commands = _info[16];
    // Two bits for each command, the lowest first: binary 110110 reads as 2, 1, 3.
    return {commands & 3, commands >> 2 & 3, commands >> 4 & 3};
}
bool EventZozovuInfo::IsChapterGetable() const {
    const int32_t step = GetCurrentStep();
    if (step >= 4) return false;
    // Each step has three amounts to choose from, so step 2 looks at entries 3 to 5. The smallest
    // that can be paid is enough.
    for (size_t choice = size_t(step - 1) * 3; choice < size_t(step) * 3; choice++)
        if (choice < EventData.MaterialCounts.size() && GetMaterialCount() >= EventData.MaterialCounts[choice])
            return true;
    return false;
}
std::optional<int32_t> EventZozovuInfo::CurrentOf(eEventAchievementType mission) const {
    if (mission == eEventAchievementType::EventZozovuChapterClear) return GetCurrentStep() - 1;
    return {};
}

// --- Seven missions ---

int32_t EventSevenMissionInfo::GetActiveDay() const { return std::min(_info[23], DayCount - 1); }

uint32_t EventSevenMissionInfo::GetMissionProcressCurrent(eAchievementMissionType mission) const {
    // Asked before any counter, so a mission that has ended passes its goal whatever was counted.
    if (HasEnded(_player, mission)) return MoreThanAnyGoal;
    // There is no counter for this one: the levels of all heroes are added up and compared with
    // their sum in slot 0.
    if (mission == eAchievementMissionType::CharacterAllLevel) {
        uint32_t levels = 0;
        for (const auto& [group, hero] : _player.Heroes->GetAllCharacterInfos())
            levels += uint32_t(hero->GetLevel());
        return Since(levels, _info[0]);
    }
    const auto counter = std::ranges::find(Counters, mission);
    if (counter == std::end(Counters)) return 0;
    // The place in Counters gives the slot, shifted by one for the levels in slot 0. UsedStamina
    // comes first and reads slot 1: 12 now and 7 at the start make 5.
    return Since(_player.Data.Achievement.GetAggregateMissionInfoValue(mission),
                 _info[size_t(counter - Counters) + 1]);
}
bool EventSevenMissionInfo::IsGeted(int32_t day, int32_t slot) const {
    return day >= 0 && day < DayCount && CheckBit(_info[size_t(16 + day)], slot);
}
// Whether the day has come isn't part of the answer; GetActiveDay tells that.
bool EventSevenMissionInfo::IsGetable(int32_t day, int32_t slot) const {
    if (!IsComplete() || day < 0 || day >= DayCount || slot < 0 || IsGeted(day, slot)) return false;
    const auto plan = SevenMissionDay::Of(EventData, day);
    if (size_t(slot) >= plan.Count()) return false;
    // Compared in 64 bits, as an unsigned count beside a signed goal would turn a negative goal
    // into a huge one.
    return int64_t(GetMissionProcressCurrent(plan.Missions[size_t(slot)])) >= plan.Goals[size_t(slot)];
}
bool EventSevenMissionInfo::IsGetableFinal(int32_t day) const {
    constexpr int32_t allTaken =
        (1 << EventSevenMissionData::MISSION_COUNT) - 1;  // the sixth bit is the final reward
    // Equal, not just containing: with five missions the mask is 31, and the final reward makes it
    // 63, which no longer matches.
    return day >= 0 && day < DayCount && _info[size_t(16 + day)] == allTaken;
}

// --- Small ones ---

int32_t EventFarmingBonusInfo::GetRemainCount(int32_t slot) const {
    const int32_t counts[] = {EventData.Bonus1Count, EventData.Bonus2Count, EventData.Bonus3Count};
    if (slot < 0 || slot > 2 || _info.Param.size() < 3) return 0;
    return std::max(counts[slot] - _info[size_t(slot)], 0);
}

int32_t EventRoulletInfo::GetRemainCount() const {
    return _player.Items->GetItemCount(ItemTable::EVENT_ROULLETITEM_DEFINE_INDEX);
}

int32_t EventGachaBoardInfo::GetRemainCount() const {
    return _player.Items->GetItemCount(ItemTable::EVENT_GACHABOARDITEM_DEFINE_INDEX);
}
// The last two digits name the item, the others make the slot special.
int32_t EventGachaBoardInfo::CodeOf(int32_t slot) const {
    return slot < 0 ? 0 : std::max(EntryAt(_info.Slots, size_t(slot)), 0);
}
std::span<const ItemInfo> EventGachaBoardInfo::GetCurrentItemSet() const {
    if (_info.Round < 0 || _info.Round >= RoundCount()) return {};
    // A negative set index becomes huge here and fails the next check.
    const auto set = size_t(EventData.RoundItemSetIndexs[size_t(_info.Round)]);
    if (set >= EventData.ItemSets.size()) return {};
    return EventData.ItemSets[set];
}
const ItemInfo* EventGachaBoardInfo::GetSlotItemInfo(int32_t slot) const {
    const auto items = GetCurrentItemSet();
    const auto item = size_t(CodeOf(slot) % 100);
    // CodeOf gives 0 for a slot beyond the board, which would name the first item, so the slot is
    // checked on its own.
    return size_t(slot) < _info.Slots.size() && item < items.size() ? &items[item] : nullptr;
}
eEventGachaBoardSpecialType EventGachaBoardInfo::GetSpecialType(int32_t slot) const {
    // Drops the item's two digits: 501 is item 1 with special type 500.
    return eEventGachaBoardSpecialType(CodeOf(slot) / 100 * 100);
}
bool EventGachaBoardInfo::IsGeted(int32_t slot) const {
    return slot >= 0 && slot < EventGachaBoardData::MAX_ITEM_COUNT && _info.Round < RoundCount() &&
           IsListed(_info.Geted, slot);
}
bool EventGachaBoardInfo::IsClearAllRound() const {
    // Has to come first, since IsGeted says no for every slot once the round is past the last.
    if (_info.Round >= RoundCount()) return true;
    for (int32_t slot = 0; slot < EventGachaBoardData::MAX_ITEM_COUNT; slot++)
        if (!IsGeted(slot)) return false;
    return _info.Round == RoundCount() - 1;
}

int32_t EventMarbleInfo::GetRemainCount() const {
    return _player.Items->GetItemCount(ItemTable::EVENTMARBLEITEM_DEFINE_INDEX);
}
int32_t EventMarbleInfo::GetCircularCurrentIndex() const {
    const auto cells = int32_t(EventData.ItemInfos.size());
    // The place keeps counting through the laps: 26 on a board of 24 cells is cell 2. An empty
    // board has no cell to divide by.
    return cells ? _info.Current % cells : 0;
}

uint32_t EventSkinInfo::GetMissionProcressCurrent(size_t slot) const {
    if (slot >= EventData.Achievements.size()) return 0;
    // With n achievements, slots 0 to n - 1 hold the start values, the next n the taken flags, and
    // slot 2n the last reward.
    return Since(_player.Missions->GetAchievementCurrentValue(EventData.Achievements[slot]), _info[slot]);
}
bool EventSkinInfo::IsGetable(size_t slot) const {
    if (!IsComplete() || slot >= EventData.Achievements.size() || IsGeted(slot)) return false;
    const auto* mission = Service<AchievementTable>().Find(EventData.Achievements[slot]);
    return mission && int64_t(GetMissionProcressCurrent(slot)) >= mission->GoalValue;
}
bool EventSkinInfo::IsGetableFinal() const {
    if (!IsComplete() || IsGetedFinal()) return false;
    for (size_t slot = 0; slot < EventData.Achievements.size(); slot++)
        if (!IsGeted(slot)) return false;
    return true;
}
const ActorSkinData* EventSkinInfo::GetFinalSkin() const {
    const auto& skins = Service<ActorSkinTable>();
    const int32_t taken = _info[2 * EventData.Achievements.size()];
    if (taken > FirstTaken) return skins.Find(taken);
    // Before the reward is taken, outfits the player owns are skipped. With the old mark of 1 the
    // player owns the one that was won, so ownership is ignored and the first event outfit in the
    // table is named.
    for (const ActorSkinData& skin : skins)
        if (skin.SkinGetType == eSkinGetType::Event && (taken || !_player.Heroes->IsHasSkinData(skin)))
            return &skin;
    return nullptr;
}
const ItemInfo* EventSkinInfo::GetSpare() {
    const ItemData* outfit = Service<ItemTable>().Find(ItemTable::ACTORSKIN_INDEX);
    return outfit ? &outfit->ConvertInfo : nullptr;
}

// --- Newcomers ---

const AchievementData* EventOnBoardingInfo::GetActiveMission() const {
    // The index goes on after the last day, where the table has no achievement to look up.
    if (GetActiveDay() >= EventOnBoardingData::TOTAL_DAY) return nullptr;
    return Service<AchievementTable>().Find(
        EventData.GetAchievementIndex(GetActiveDay(), GetActiveMissionIndex()));
}
uint32_t EventOnBoardingInfo::GetMissionProcressCurrent() const {
    const AchievementData* mission = GetActiveMission();
    // Slot 0 is the position and slot 1 the counter's start value; without the second there is
    // nothing to count from.
    return mission && _info.Param.size() >= 2
               ? Since(_player.Missions->GetAchievementCurrentValue(*mission), _info[1])
               : 0;
}
bool EventOnBoardingInfo::IsGetable(int32_t day, int32_t slot) const {
    const AchievementData* mission = GetActiveMission();
    // Only the slot at the current position can be taken, as the event goes strictly in order.
    // Slot 15 is the reward of the day and passes through the same goal check.
    return mission && day * DayLength + slot == GetBaseIndex() &&
           int64_t(GetMissionProcressCurrent()) >= mission->GoalValue;
}
