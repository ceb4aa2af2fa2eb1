/*
 * Runs the mission screen with its daily, weekly and lasting tabs. Changing the tab rebuilds the
 * lists from the achievement table and the player's progress: the first two tabs have missions and
 * a track of chests, the third has one sorted list. Taps on something claimable lead to
 * ClaimAsync, which claims everything that waits in the same list, refreshes the screen, shows the
 * rewards where needed and then celebrates a new rank. Claims live in the showing's scope, and its
 * block reasons keep a second claim from starting beside the first.
 */
#include "game/ui/screens/academy/achievements/UIAchievementMainModel.h"

#include "engine/base/Services.h"
#include "engine/base/StableSort.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ProgressTables.h"
#include "game/data/TextTable.h"
#include "game/player/Marks.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/screens/academy/AcademyHelper.h"
#include "game/ui/screens/academy/achievements/AchievementHelper.h"
#include "game/ui/screens/lobby/ContentsHelper.h"

namespace {

using eAchievementTab = UIAchievementMainModel::eEventType;

// In real time, and counted anew from each tap on a chest.
constexpr double PreviewSeconds = 1;

struct AchievementTab {
    eAchievementTab Tab;
    const char* Name;
    eReddotType RedDot;
};
// SetupTabs builds the tab cells in this order and a tap finds its tab by position, so the array
// is the one place that sets the order.
constexpr AchievementTab AchievementTabs[] = {
    {eAchievementTab::Tab_Daily, "UI_Achievement_Daily", eReddotType::AchievementDaily},
    {eAchievementTab::Tab_Weekly, "UI_Achievement_Weekly", eReddotType::AchievementWeekly},
    {eAchievementTab::Tab_Accumulate, "UI_Achievement_Accumulate", eReddotType::AchievementAggregate},
};

// The chests are rows of the same table as the missions and have to be kept out of the mission
// list.
bool IsPointNode(const AchievementData& row) {
    return row.MissionType == eAchievementMissionType::AchievementDailyPoint ||
           row.MissionType == eAchievementMissionType::AchievementWeeklyPoint;
}

// The row is not checked for null, so the index must be one of the table's. That holds for rows
// made by RowOf.
const AchievementData& DataOf(const MissionRow& row) { return *PlayerMissions::GetAchievementData(row.Index); }

}  // namespace

// The callbacks refer to the showing and are kept in its own lists, so they do not outlive it.
void UIAchievementMainModel::WhenOpenView(Showing& it) {
    it.TabCellInfos.WhenTapped = [this, &it](const TabRow& row) {
        // The tab is read before ChangeTab runs, since that replaces the tab cells and with them
        // the tapped row.
        ChangeTab(it, AchievementTabs[it.TabCellInfos.IndexOf(row)].Tab);
    };
    it.AchievementCellInfos.WhenTapped = [this, &it](const MissionRow& row) {
        if (row.Claim() == eClaim::Getable) it.Life.Start(ClaimAsync(it, eList::Missions));
    };
    it.RewardCellInfos.WhenTapped = [this, &it](const RewardCellInfo& node) {
        // A chest that cannot be claimed, whether too early or already taken, shows its content
        // instead.
        if (node.Claim == eClaim::Getable)
            it.Life.Start(ClaimAsync(it, eList::Nodes));
        else
            ShowPreview(it, it.RewardCellInfos.IndexOf(node));
    };
    it.AccCellInfos.WhenTapped = [this, &it](const MissionRow& row) {
        if (TapClaims(row.Reward.get(), row.Claim())) it.Life.Start(ClaimAsync(it, eList::Accumulated));
    };
    const auto go = [this](const MissionRow& row, std::string_view) { _contents.Goto(DataOf(row)); };
    it.AchievementCellInfos.WhenPressed = go;
    it.AccCellInfos.WhenPressed = go;
}

void UIAchievementMainModel::On(Showing& it, eEventType event) {
    if (event == eEventType::GetAllReward)
        it.Life.Start(ClaimAsync(it, eList::Accumulated));
    else if (event != eEventType::None)
        ChangeTab(it, event);
}

// --- Lists ---

void UIAchievementMainModel::ChangeTab(Showing& it, eEventType tab) {
    // A tap on the tab that is already open counts as a refresh, not as new rows.
    const bool isNew = it.CurrentTab != tab;
    // The preview names a chest by its position, which would mean another chest on the new track.
    it.Preview.End();
    it.CurrentTab = tab;
    Rebuild(it, isNew ? eRows::New : eRows::Refreshed);
}

void UIAchievementMainModel::Rebuild(Showing& it, eRows how) {
    SetupTabs(it);
    // Leaves the missions and the track as the last tab had them, as neither belongs to the
    // lasting list.
    if (it.CurrentTab == eEventType::Tab_Accumulate) return SetupAccumulated(it, how);
    SetupMissions(it, how);
    SetupPointTrack(it);
}

void UIAchievementMainModel::SetupTabs(Showing& it) {
    std::vector<TabRow> tabs;
    for (const AchievementTab& tab : AchievementTabs)
        tabs.push_back({tab.Name, it.CurrentTab == tab.Tab, _marks.IsOn(tab.RedDot)});
    it.TabCellInfos.Replace(std::move(tabs));
}

MissionRow UIAchievementMainModel::RowOf(const AchievementData& data) const {
    MissionRow row = MissionRowOf(data, _player);
    row.CanGo = IsGotoAble(data.MissionType);
    return row;
}

void UIAchievementMainModel::SetupMissions(Showing& it, eRows how) {
    // Anything but the daily tab counts as weekly here; Rebuild has already sent the lasting tab
    // elsewhere.
    const auto reset =
        it.CurrentTab == eEventType::Tab_Daily ? eAchievementResetType::Daily : eAchievementResetType::Weekly;
    std::vector<MissionRow> rows;
    for (const AchievementData& data : Service<AchievementTable>())
        if (data.ResetType == reset && data.AchievementType == eAchievementType::Normal && !IsPointNode(data))
            rows.push_back(RowOf(data));
    it.AchievementCellInfos.Set(std::move(rows), how);
}

void UIAchievementMainModel::SetupPointTrack(Showing& it) {
    const auto type = it.CurrentTab == eEventType::Tab_Daily ? eAchievementMissionType::AchievementDailyPoint
                                                             : eAchievementMissionType::AchievementWeeklyPoint;
    std::vector<RewardCellInfo> nodes;
    // Starts at 1, so a track without chests does not divide by zero below.
    int32_t end = 1;
    for (const AchievementData& data : Service<AchievementTable>()) {
        if (data.MissionType != type) continue;
        nodes.push_back({&data, RowOf(data).Claim()});
        end = std::max(end, data.GoalValue);
    }
    // Needs a second pass, because the highest goal is known only after the first. With goals of
    // 20, 60 and 100 the chests stand at 0.2, 0.6 and 1.
    for (RewardCellInfo& node : nodes) node.Place = float(node.Data->GoalValue) / float(end);
    // All chests of a track count the same points, so the first one's progress serves for the
    // whole bar. It has to be read before the nodes are moved away.
    const uint32_t points =
        nodes.empty() ? 0 : _player.Missions->GetAchievementProgress(*nodes.front().Data).Current;
    it.RewardCellInfos.Replace(std::move(nodes));
    it.ProgressPercent = float(points) / float(end);
}

void UIAchievementMainModel::SetupAccumulated(Showing& it, eRows how) {
    std::vector<MissionRow> rows;
    for (const AchievementData* data : _achievements.GetAccumulateDatas()) {
        MissionRow& row = rows.emplace_back(RowOf(*data));
        if (!data->AccumulateFlavor.empty()) row.Flavor = TextTable::Get(data->AccumulateFlavor);
        row.ShowsProgress = IsCounted(data->MissionType);
    }
    // False sorts before true. A waiting row has the key (false, false), an unfinished one (true,
    // false) and a taken one (true, true), which gives just this order; equal rows stay in the
    // order of the table.
    StableSort(rows, [](const MissionRow& row) { return std::pair(row.Claim() != eClaim::Getable, row.IsGeted); });
    // After the sort a look at the first row is enough to know whether anything waits. It has to
    // happen before the rows are moved into the cells.
    it.AccButtonEnable = !rows.empty() && rows.front().Claim() == eClaim::Getable;
    it.AccCellInfos.Set(std::move(rows), how);
}

void UIAchievementMainModel::ShowPreview(Showing& it, size_t node) {
    // Comes first, because it ends the running preview, whose last act is to empty PopupItemInfo.
    // Set any earlier, the new chest would be wiped at once. The old timer ends with its scope,
    // too.
    Scope& preview = it.Preview.Renew(it.Life);
    it.PopupItemInfo = std::optional(node);
    preview.WhenEnds([&it] { it.PopupItemInfo = std::optional<size_t>(); });
    After(PreviewSeconds, Clock::Real, [&it] { it.Preview.End(); }, preview);
}

// --- Claims ---

std::vector<int32_t> UIAchievementMainModel::GetableGroups(Showing& it, eList list) {
    // A chest carries its data and claim state with it, while a mission row has only an index and
    // is looked up. A group may appear twice here; AchievementGetAll sends it once.
    std::vector<int32_t> groups;
    if (list == eList::Nodes) {
        for (const RewardCellInfo& node : it.RewardCellInfos)
            if (node.Claim == eClaim::Getable) groups.push_back(node.Data->Group);
        return groups;
    }
    for (const MissionRow& row : list == eList::Missions ? it.AchievementCellInfos : it.AccCellInfos)
        if (row.Claim() == eClaim::Getable) groups.push_back(DataOf(row).Group);
    return groups;
}

Task<> UIAchievementMainModel::ClaimAsync(Showing& it, eList list) {
    // A tap during a running claim is dropped, not queued.
    if (it.BlockReasons.Any()) co_return;
    Guard busy = it.Busy("AchievementGetAll");
    // Read before the request, because the reply already brings the new points and with them
    // perhaps the new rank.
    const AcademyExpData* before = _academy.GetCurrentAcadamyRankData();
    const auto rewards = co_await _achievements.AchievementGetAll(it, GetableGroups(it, list), {.IsInFlow = true});
    // Nothing to claim, or a failure that has been shown. Leaving here also releases the block.
    if (!rewards) co_return;
    // Has to come before the check of the chests, which reads their claim state as it is after the
    // claim.
    ShowAccount(it);
    // The lasting list is free again while its rewards are shown. For missions and chests the
    // block holds until the rank has been checked.
    if (list == eList::Accumulated) busy.Drop();

    // The last chest of the week counts as the day's, too.
    const auto isTaken = [](const RewardCellInfo& node) { return node.Claim == eClaim::Geted; };
    if (list == eList::Nodes && std::ranges::all_of(it.RewardCellInfos, isTaken))
        _player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeClearLastAchievementDaily);
    // What a mission brings is seen on the track.
    if (list != eList::Missions) co_await ShowRewardsAsync(_ui, *rewards, it.Life);

    // Follows the reward panel, so the two do not lie over each other.
    const bool isRankUp = co_await _academy.CheckRankUpProcess(before, it.Life);
    // Released before the shop is asked, so an offer does not keep the screen blocked. For the
    // lasting list the block is already gone by now.
    busy.Drop();
    if (isRankUp) co_await _academy.OfferRankPackagesAsync();
}
