/*
 * Shows the orientation's current step and claims its reward. ShowAccount turns the player's event
 * record into the main panel and a row of cells, using the helpers above it. ClaimStepAsync is the
 * long path: request, rewards, the hero's walk, the end of the day where one is reached, then a
 * refresh and the offer checks. Work tied to the screen runs in it.Life, and what must outlive it
 * in _life.
 */
#include "game/ui/screens/events/orientation/UIEventOnBoardingModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/TextTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/services/PushMessageService.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/framework/stack/UITransitionModel.h"
#include "game/ui/screens/events/orientation/OnBoardingPopups.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/shop/ShopHelper.h"
#include "game/ui/screens/talk/UITalk2Model.h"

namespace {

using MainInfo = UIEventOnBoardingModel::MainInfo;

constexpr int32_t OnBoardingSeason = 1;  // it has no other
// Missions take slots 0 to LastSlot - 1, and LastSlot itself is the day's reward.
constexpr int32_t LastSlot = EventOnBoardingData::MISSION_COUNT;

// Days count from 0, so with five days an active day of 5 means the end.
bool IsOver(const EventOnBoardingInfo& event) { return event.GetActiveDay() >= EventOnBoardingData::TOTAL_DAY; }

// When all is over, the last one.
int32_t ShownSlot(const EventOnBoardingInfo& event) {
    return IsOver(event) ? LastSlot : event.GetActiveMissionIndex();
}

const AchievementData* StepOf(const EventOnBoardingInfo& event, int32_t day, int32_t slot) {
    return Service<AchievementTable>().Find(event.EventData.GetAchievementIndex(day, slot));
}

eClaim ClaimOf(const EventOnBoardingInfo& event, int32_t day, int32_t slot) {
    return ClaimFrom(event.IsGeted(day, slot),
                     slot == LastSlot ? event.IsGetableFinal(day) : event.IsGetable(day, slot));
}

// Needs CurrentData and CurrentDay to be set, and the explanation to be in place, since the count
// is appended to it.
void DescribeMission(MainInfo& main, const EventOnBoardingInfo& event, int32_t slot) {
    const AchievementData& mission = *main.CurrentData;
    const eAchievementMissionType type = mission.MissionType;
    main.CurrentHeaderName = Format(TextTable::Get("UI_Orientation_Chapter"), main.CurrentDay + 1, slot + 1);
    // Capped, so 12 of 10 reads (10/10).
    const auto reached = std::min<int64_t>(event.GetMissionProcressCurrent(), mission.GoalValue);
    if (IsCounted(type)) main.CurrentMissionExplain += Format(" ({0}/{1})", reached, mission.GoalValue);
    main.MissionClaim = ClaimOf(event, main.CurrentDay, slot);
    // The shortcuts are offered only while the mission is neither claimable nor claimed.
    const bool isOpen = main.MissionClaim == eClaim::Open;
    main.IsMissionGotoable = isOpen && IsGotoAble(type);
    main.IsMissionTutorial = isOpen && type == eAchievementMissionType::IsClearTutorial;
}

std::optional<MainInfo> MainInfoOf(const EventOnBoardingInfo& event) {
    const int32_t day = event.GetActiveDay(true), slot = ShownSlot(event);
    MainInfo main{.BaseIndex = event.GetBaseIndex(),
                  .CurrentDay = day,
                  .CurrentData = StepOf(event, day, slot),
                  .LastData = StepOf(event, day, LastSlot),
                  .LastClaim = ClaimOf(event, day, LastSlot)};
    // Without a row there is nothing to describe; ShowAccount then keeps the panel it has.
    if (!main.CurrentData) return std::nullopt;
    main.CurrentMissionName = TextTable::Get(main.CurrentData->Name);
    main.CurrentMissionExplain = TextTable::Get(main.CurrentData->Explain);
    // With fifteen missions the reward's slot would read 16/15; min keeps it at 15/15.
    main.CurrentMissionProgress = Format("{0}/{1}", std::min(slot + 1, LastSlot), LastSlot);
    if (day < std::ssize(event.EventData.DayBgs)) main.CurrentBg = event.EventData.DayBgs[size_t(day)];
    // At the reward's slot MissionClaim keeps its default Geted, so only LastClaim can make
    // IsAnyGetable true.
    if (slot < LastSlot)
        DescribeMission(main, event, slot);
    else
        main.CurrentHeaderName = Format(TextTable::Get("UI_Orientation_Chapter_Complete_Lobby"), day + 1);
    return main;
}

// The second one where the player has broken off after the first.
eTutorialType NextGuideOf(const AchievementData& mission) {
    const auto first = eTutorialType(mission.TypeValue), second = eTutorialType(mission.TypeValue2);
    return second != eTutorialType::None && Service<ITutorial>().IsCleared(first) ? second : first;
}

}  // namespace

void UIEventOnBoardingModel::WhenOpenView(Showing& it) {
    it.CellInfos.WhenTapped = [this, &it](const CellInfo&) { it.Life.Start(ClaimStepAsync(it)); };
}

void UIEventOnBoardingModel::ShowAccount(Showing& it) {
    const auto event = _player.GetEventOnBoardingInfo();
    if (!event) return;
    if (const auto main = MainInfoOf(*event)) it.Main = main;

    const int32_t day = event->GetActiveDay(true), current = ShownSlot(*event);
    std::vector<CellInfo> cells;
    // Runs up to and including LastSlot: fifteen missions make 16 cells.
    for (int32_t slot = 0; slot <= LastSlot; slot++)
        cells.push_back({StepOf(*event, day, slot), slot, current, ClaimOf(*event, day, slot)});
    // With the hero on the same cell only the contents change; otherwise the focus moves along.
    if (it.CellInfos.Focus() == size_t(current))
        it.CellInfos.Replace(std::move(cells));
    else
        it.CellInfos.Set(std::move(cells), size_t(current));
}

void UIEventOnBoardingModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Toggle_DayRewardList) return ToggleDayRewardList(it);
    // The events below read the current mission; the list above opens without it.
    if (!it.Main.Value()) return;
    const AchievementData& mission = *it.Main.Value()->CurrentData;
    if (event == eEventType::Button_GetLastReward) it.Life.Start(ClaimStepAsync(it));
    if (event == eEventType::Button_Goto && IsGotoAble(mission.MissionType)) Goto(it, mission);
    // Started in _life, so the tutorial goes on if the screen closes.
    if (event == eEventType::Button_Tutorial && mission.MissionType == eAchievementMissionType::IsClearTutorial)
        _life.Start(_tutorial.StartTutorial(NextGuideOf(mission)));
}

bool UIEventOnBoardingModel::OnEscape(Showing& it) {
    if (it.DayRewardCellInfos.empty()) return false;
    it.DayRewardCellInfos.Replace({});
    return true;
}

void UIEventOnBoardingModel::ToggleDayRewardList(Showing& it) {
    const auto event = _player.GetEventOnBoardingInfo();
    // An open list is closed by emptying it, and without an event it stays empty.
    if (!event || !it.DayRewardCellInfos.empty()) return it.DayRewardCellInfos.Replace({});
    std::vector<DayRewardCellInfo> days;
    for (const int32_t index : event->EventData.Achievements) {
        const AchievementData* row = Service<AchievementTable>().Find(index);
        // Rows without a mission type are the day rewards; counting just these gives the day.
        if (!row || row->MissionType != eAchievementMissionType::None) continue;
        const auto day = int32_t(days.size());
        // With active day 2, days 0 and 1 are marked as received.
        days.push_back({Format(TextTable::Get("UI_Orientation_Chapter_Complete"), day + 1), row,
                        day < event->GetActiveDay()});
    }
    it.DayRewardCellInfos = std::move(days);
}

void UIEventOnBoardingModel::Goto(Showing& it, const AchievementData& mission) {
    if (_contents.IsGotoable(mission)) it.Close();
    _contents.Goto(mission);
}

// Whichever cell was tapped, it is the step of the moment that is claimed.
Task<> UIEventOnBoardingModel::ClaimStepAsync(Showing& it) {
    // A copy, because Main may be replaced during the awaits while the old day and index are still
    // needed.
    const std::optional<MainInfo> before = it.Main.Value();
    if (!before || !before->IsAnyGetable()) co_return;
    const auto reply = co_await RequestAsync(
        it, _server, CS_EventOnBoardingGetReward{.Season = OnBoardingSeason, .RewardIndex = before->BaseIndex});
    if (!reply) co_return;

    const Guard moving = it.Busy("ToMove");
    it.DayRewardCellInfos.Replace({});
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
    // Comes before ShowAccount, which would set the hero's cell at once and leave nothing to walk.
    if (it.WhenToMove) co_await it.WhenToMove();
    // The plain count also moves on after the last day, so that day gets its ending too.
    if (_player.GetEventOnBoardingInfo()->GetActiveDay() != before->CurrentDay)
        co_await EndDayAsync(it, before->CurrentDay);
    ShowAccount(it);
    if (!IsOver(*_player.GetEventOnBoardingInfo())) co_return co_await CheckOffersAsync();

    it.Close();
    _reminders.BuildLocalNotificationEventOnBoardingAfterDay();
    // The screen's own scope ends with it, so the checks are started in _life instead of being
    // awaited here.
    _life.Start(CheckOffersAsync());
}

Task<> UIEventOnBoardingModel::EndDayAsync(Showing& it, int32_t day) {
    co_await _ui.OpenAsync<UIEventOnBoardingNextDayModel>(it.Life, day + 1);
    const std::vector<int32_t>& talks = _player.GetEventOnBoardingInfo()->EventData.DayTalks;
    // A day with no talk listed ends after its popup.
    if (day >= std::ssize(talks)) co_return;
    Guard cover = co_await _transition.CoverAsync(it.Life);
    ShowAccount(it);  // the scene leads back to the new day
    Task<> scene = UITalk2Model::OpenAsync(talks[size_t(day)], it.Life);
    // The scene is opened behind the cover. Awaiting it before this drop would keep the cover up
    // until the scene's end.
    cover.Drop();
    co_await std::move(scene);
}

Task<> UIEventOnBoardingModel::CheckOffersAsync() {
    co_await _offers.CheckTrigger(std::vector(1, eRollingOfferTrigger::ClearOnBoarding));
    co_await _shop.CheckShopPackageTrigger(ePackageTrigger::ClearOnBoarding);
}
