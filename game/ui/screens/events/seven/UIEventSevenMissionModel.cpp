/*
 * Builds the tabs, missions and final reward of one day from the player's event and handles taps
 * on them. Everything is drawn through ShowDay: on opening, when a tab is tapped, and when the
 * account changes. A claim sends a request for the whole selected day, not for the tapped row.
 * Nothing here edits a row in place; the lists are built anew from the event.
 */
#include "game/ui/screens/events/seven/UIEventSevenMissionModel.h"

#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/ExplainGetter.h"
#include "game/data/SevenMissionDay.h"
#include "game/data/TextTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/screens/heroes/info/UICharacterInfoModel.h"
#include "game/ui/screens/lobby/ContentsHelper.h"

namespace {

using DayCellInfo = UIEventSevenMissionModel::DayCellInfo;

// Makes a tab for each day of the event, with selected marking the one whose missions are shown.
std::vector<DayCellInfo> DayTabsOf(const EventSevenMissionInfo& event, int32_t selected) {
    constexpr int32_t count = EventSevenMissionData::MISSION_COUNT;
    std::vector<DayCellInfo> days;
    for (int32_t day = 0; day < EventSevenMissionInfo::DayCount; day++) {
        // Starts with the final reward and adds the missions, so one thing to claim is enough.
        bool waits = event.IsGetableFinal(day);
        for (int32_t slot = 0; slot < count; slot++) waits |= event.IsGetable(day, slot);
        // The slot after the last mission stands for the final reward: with five missions, slots 0
        // to 4 are theirs and 5 is the final one.
        const bool isClear = event.IsGeted(day, count);
        // With active day 2, day 3 and later are locked. Once the final reward is taken, the red
        // dot stays off.
        days.push_back({day, day == selected, isClear, day > event.GetActiveDay(), waits && !isClear});
    }
    return days;
}

// The row shares ownership of its own copy and so doesn't depend on the life of the source. No
// reward stays null.
std::shared_ptr<ItemInfo> CopyOfReward(const ItemInfo* reward) {
    return reward ? std::make_shared<ItemInfo>(*reward) : nullptr;
}

std::vector<MissionRow> MissionsOfDay(const EventSevenMissionInfo& event, int32_t day) {
    const auto plan = SevenMissionDay::Of(event.EventData, day);
    std::vector<MissionRow> rows;
    for (size_t slot = 0; slot < plan.Count(); slot++) {
        // The row carries the kind of mission as its index, not its slot, because Goto turns it
        // back into the type.
        const eAchievementMissionType type = plan.Missions[slot];
        rows.push_back({.Index = int32_t(type),
                        .Flavor = TextTable::Get(Format("Event7Mission{0}Day{1}MissionName", day, slot)),
                        .Explain = ExplainGetter::Get(type),
                        .Reward = CopyOfReward(plan.Reward(slot)),
                        .Current = event.GetMissionProcressCurrent(type),
                        .Goal = plan.Goals[slot],
                        .IsGeted = event.IsGeted(day, int32_t(slot)),
                        .CanGo = IsGotoAble(type),
                        .ShowsProgress = IsCounted(type)});
    }
    return rows;
}

// Presents the final reward as a mission whose goal is to take all the others of the day.
MissionRow FinalOfDay(const EventSevenMissionInfo& event, int32_t day) {
    const auto plan = SevenMissionDay::Of(event.EventData, day);
    const auto count = int32_t(plan.Count());
    MissionRow row{.Explain = Format(TextTable::Get("UI_SevenMission_Day_Mission"), day + 1),
                   .Reward = CopyOfReward(plan.Reward(plan.Count())),
                   .Goal = count,
                   .IsGeted = event.IsGeted(day, count)};
    // Adds 1 for each mission whose reward is taken, so three taken out of five show 3 of 5. One
    // that is done but not yet claimed doesn't count.
    for (int32_t slot = 0; slot < count; slot++) row.Current += event.IsGeted(day, slot);
    return row;
}

}  // namespace

// Serves both kinds of request, which only need a Season and a Day. The request is taken by value,
// so each claim fills its own copy. A season and a selected tab are required, and both exist once
// ShowDay has filled the rows from WhenOpenView.
Task<> UIEventSevenMissionModel::ClaimDayAsync(Showing& it, auto request) {
    request.Season = it.Season->Index;
    request.Day = it.DayCellInfos.Selected()->Day;
    co_await ClaimAsync(it, _server, request);
}

void UIEventSevenMissionModel::WhenOpenView(Showing& it) {
    const auto event = _player.GetEventSevenMissionInfo();
    if (!event) return;
    it.FollowSeason(*event->MainData);
    // Makes a tap handler for one kind of request. The blank request is captured by value, since
    // the handler outlives this call.
    const auto claimsBy = [this, &it](auto request) {
        return [this, &it, request](const MissionRow& row) {
            if (TapClaims(row.Reward.get(), row.Claim())) it.Life.Start(ClaimDayAsync(it, request));
        };
    };
    it.DayCellInfos.WhenTapped = [this, &it](const DayCellInfo& tab) { ShowDay(it, tab.Day); };
    it.MissionCellInfos.WhenTapped = claimsBy(CS_EventSevenMissionGetReward());
    it.MissionCellInfos.WhenPressed = [this, &it](const MissionRow& row, std::string_view) { Goto(it, row); };
    it.MissionFinalCellInfo.WhenTapped = claimsBy(CS_EventSevenMissionGetReward2());
    ShowDay(it, event->GetActiveDay());
}

void UIEventSevenMissionModel::ShowAccount(Showing& it) {
    // Stays on the day the player is looking at. With no tab selected, as when there was no event
    // on opening, nothing is drawn. The day is passed as a number, because ShowDay replaces the
    // rows that tab points into.
    if (const DayCellInfo* tab = it.DayCellInfos.Selected()) ShowDay(it, tab->Day, eRows::Refreshed);
}

void UIEventSevenMissionModel::ShowDay(Showing& it, int32_t day, eRows how) {
    const auto event = _player.GetEventSevenMissionInfo();
    if (!event) return;
    // All three lists get the same day and the same kind of change, so they can't show different
    // days.
    it.DayCellInfos.Set(DayTabsOf(*event, day), how);
    it.MissionCellInfos.Set(MissionsOfDay(*event, day), how);
    it.MissionFinalCellInfo.Set({FinalOfDay(*event, day)}, how);
}

// Leads to where the mission can be done. For the level mission that is the page of a hero who can
// level up; if there is none, it goes the general way like other kinds.
void UIEventSevenMissionModel::Goto(Showing& it, const MissionRow& mission) {
    const auto type = eAchievementMissionType(mission.Index);
    const auto hero = _player.Heroes->GetFirstWhoCanLevelUp();
    if (type == eAchievementMissionType::CharacterAllLevel && hero && hero->Data)
        return it.Life.Start(CloseForAsync(
            it, _ui.Open<UICharacterInfoModel>(hero->Data->Group, HeroPageStart{.ShowLevelUp = true})));
    // The type was copied out of the row above, so the row isn't needed once the screen closes.
    it.Close();
    _contents.Goto({.MissionType = type});
}
