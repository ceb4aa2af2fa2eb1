/*
 * Claims what waits for the player by sending requests to the game server, one after the other.
 * TakeAsync leads: guides and attendance come first, then missions, passes, events and event
 * missions, and last the orientation, step by step until one can't be taken. The stages share no
 * state of their own; what they ask for is read from the player's data and the tables, and replies
 * may change that data between two requests. Where the game can tell beforehand that nothing is
 * due, the request is mostly left out; elsewhere the server's answer decides.
 */
#include "tools/tour/Rewards.h"

#include <algorithm>

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/PassTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/StageTables.h"
#include "game/net/requests/AcademyRequests.h"
#include "game/net/requests/AccountRequests.h"
#include "game/net/requests/EventRequests.h"
#include "game/net/requests/PassRequests.h"
#include "game/net/requests/ProgressRequests.h"
#include "game/net/requests/ShopRequests.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/ContentLocks.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerProgress.h"
#include "tools/tour/Ask.h"

// Both members are references to services, which have to outlive this object and any of its tasks
// that is still suspended.
Rewards::Rewards() : _player(Service<PlayerDataManager>()), _server(Service<MainServerHandler>()) {}

// Guides and attendance don't count for the result: a call in which only they achieved something
// still gives false. The stages are joined with |=, which doesn't short-circuit as || would, so
// each one runs even when an earlier one has brought something.
Task<bool> Rewards::TakeAsync() {
    co_await HearGuidesAsync();
    co_await AttendAsync();
    bool any = co_await TakeMissionsAsync();
    any |= co_await TakePassesAsync();
    any |= co_await PlayEventsAsync();
    any |= co_await TakeEventMissionsAsync();
    while (co_await TakeOrientationStepAsync()) any = true;
    co_return any;
}

// Those of the first two battles, and those that open a content once the player has come far enough.
Task<> Rewards::HearGuidesAsync() {
    using enum eTutorialType;
    // A guide that the progress already holds as cleared is not sent again, so later calls skip
    // it.
    for (const eTutorialType guide : {TutorialBattle, TutorialBattle2, StartOnBoarding})
        if (!_player.Progress->IsClearTutorial(guide))
            co_await _server.Send(CS_TutorialClear{.DataIndex = int(guide)});
    // TutorialDue gives an optional, and contents without a due guide send nothing.
    for (const auto& content : EnumOf<eContentsType>().Entries())
        if (const auto guide = Service<ContentLocks>().TutorialDue(eContentsType(content.Value)))
            co_await _server.Send(CS_TutorialClear{.DataIndex = int(*guide)});
}

// Sent on each call without asking first whether the day was already claimed. The results of the
// requests for 28 and 7 days are not looked at.
Task<> Rewards::AttendAsync() {
    constexpr int32_t teacherOfGold = 11;
    co_await _server.Send(CS_Attendance28Get());
    co_await _server.Send(CS_Attendance7Get());
    // The claim goes out only in a call in which the selection itself succeeded.
    if (co_await Ask(_server.Send(CS_Attendance5Select{.DataIndex = teacherOfGold})))
        co_await _server.Send(CS_Attendance5Get());
}

// Works in two halves: first it gathers the indices of all that is due, then it sends. Replies may
// change the player's maps, so no request is awaited while one of them is being iterated.
Task<bool> Rewards::TakeMissionsAsync() {
    using enum eAchievementType;
    // Rows of other achievement types are passed over here, even when they could be claimed.
    constexpr std::array claimedTogether{Normal, Olympiad, CostumeStage};
    bool any = false;
    co_await _server.Send(CS_MailGetList());
    std::vector<int> mails, missions, lessons;
    for (const auto& [index, mail] : _player.Data.MailInfos) mails.push_back(index);
    for (const AchievementData& row : Service<AchievementTable>())
        if (std::ranges::count(claimedTogether, row.AchievementType) > 0 &&
            _player.Missions->IsGetableAchievement(row))
            missions.push_back(row.Group);
    for (const auto& [index, lesson] : _player.Data.StageInfos)
        if (lesson->IsFixRewardGetable(lesson->Fixed)) lessons.push_back(index);

    // An empty list sends no request and leaves the result as it was.
    if (!mails.empty()) any |= co_await Ask(_server.Send(CS_MailOpens{.MailIndexs = mails}));
    if (!missions.empty()) any |= co_await Ask(_server.Send(CS_AchievementGetAll{.Groups = missions}));
    for (const int lesson : lessons) any |= co_await Ask(_server.Send(CS_StageGetFix{.StageIndex = lesson}));
    // A reference, not a copy: the season is read anew for each request. The rooms are copied out
    // first, as a reply may change the map they come from.
    const AbilityTestInfo& test = _player.Data.AbilityTestInfo;
    std::vector<int> rooms;
    for (const auto& [room, record] : test.StageInfos) rooms.push_back(room);
    // Each recorded room is asked for without a check on this side; a refusal merely adds nothing
    // to the result.
    for (const int room : rooms)
        any |= co_await Ask(_server.Send(CS_StageAbilityTestGetReward{.Season = test.Season, .StageIndex = room}));
    co_return any;
}

// Story and academy passes are asked for row by row, whether or not anything is due. Characters
// are filtered first, so only those with a reward ready cost a request.
Task<bool> Rewards::TakePassesAsync() {
    bool any = false;
    for (const StoryStagePassData& pass : Service<StoryStagePassTable>())
        any |= co_await Ask(_server.Send(CS_StageStoryPassGetAllReward{.Index = pass.Index}));
    for (const AcademyPassData& pass : Service<AcademyPassTable>())
        any |= co_await Ask(_server.Send(CS_AcademyPassGetAllReward{.Index = pass.Index}));
    for (const int32_t group : _player.Heroes->GetHaveCharacterGroups())
        if (_player.Missions->IsCharacterTotalTestGetable(*_player.Heroes->GetCharacterInfoByGroup(group)))
            any |= co_await Ask(_server.Send(CS_CharacterPassGetAllReward{.Group = group}));
    // Skipped when the player has no battle pass. Missions go before rewards, so anything they add
    // to the pass is there when the rewards are claimed.
    if (const auto pass = _player.Data.BattlePass) {
        any |= co_await Ask(_server.Send(CS_BattlePassGetAllMission{.Season = pass->Season}));
        any |= co_await Ask(_server.Send(CS_BattlePassGetAllReward{.Season = pass->Season}));
    }
    co_return any;
}

// --- Events ---

// All that lessons and missions have brought for them goes in.
Task<bool> Rewards::PlayEventsAsync() {
    // As this is a reference, each request below takes the season that is current when it is sent.
    const PlayerData& data = _player.Data;
    bool any = false;
    if (_player.GetEventDavuduInfo()->GetMaterialCount() > 0)
        any |= co_await Ask(_server.Send(CS_EventDavuduAddMaterial{.Season = data.GameEventDavudu.Season}));
    while (co_await Ask(_server.Send(CS_EventDavuduGetReward{.Season = data.GameEventDavudu.Season}))) any = true;
    for (int32_t slot = 0; slot < EventVaviInfo::SlotCount; slot++)
        if (_player.GetEventVaviInfo()->IsSlotGetable(slot))
            any |= co_await Ask(
                _server.Send(CS_EventVaviGetSlotReward{.Season = data.GameEventVavi.Season, .SlotIndex = slot}));
    constexpr int32_t cheapestCommand = 0;
    // Like the other loops of this kind here, it has no count of its own and ends only when a
    // request fails, so it relies on the server refusing once nothing is left.
    while (co_await Ask(
        _server.Send(CS_EventZozovuAddMaterial{.Season = data.GameEventZozovu.Season, .Slot = cheapestCommand})))
        any = true;
    while (co_await Ask(_server.Send(CS_EventRoulletSpin{.Season = data.GameEventRoullet.Season}))) any = true;
    while (co_await Ask(_server.Send(CS_EventMarbleRoll{.Season = data.GameEventMarble.Season}))) any = true;
    // The board is fetched anew for each slot, as the last reply may have changed it. A taken slot
    // is skipped, but a refused one ends the loop: with slots 0 and 2 taken, slot 1 is tried, then
    // 3; if 1 is refused, 3 is never tried.
    for (int32_t slot = 0; slot < EventGachaBoardData::MAX_ITEM_COUNT; slot++) {
        const auto board = _player.GetEventGachaBoardInfo();
        if (board->GetRemainCount() <= 0 || board->IsGeted(slot)) continue;
        if (!co_await Ask(
                _server.Send(CS_EventGachaBoard{.Season = data.GameEventGachaBoard.Season, .Slot = slot})))
            break;
        any = true;
    }
    co_return any;
}

Task<bool> Rewards::TakeEventMissionsAsync() {
    const PlayerData& data = _player.Data;
    // Only this day is asked for, and without a check beforehand, unlike the three events below.
    constexpr int32_t firstDay = 0;
    bool any = co_await Ask(
        _server.Send(CS_EventSevenMissionGetReward{.Season = data.GameEvent7.Season, .Day = firstDay}));
    if (_player.GetEventDavuduInfo()->IsMissionGetable())
        any |= co_await Ask(
            _server.Send(CS_EventDavuduGetAllEventAchievement{.Season = data.GameEventDavudu.Season}));
    if (_player.GetEventVaviInfo()->IsMissionGetable())
        any |= co_await Ask(_server.Send(CS_EventVaviGetAllEventAchievement{.Season = data.GameEventVavi.Season}));
    if (_player.GetEventZozovuInfo()->IsMissionGetable())
        any |= co_await Ask(
            _server.Send(CS_EventZozovuGetAllEventAchievement{.Season = data.GameEventZozovu.Season}));
    co_return any;
}

// --- The orientation ---

// False when the step has to wait for more lessons or levels.
Task<bool> Rewards::TakeOrientationStepAsync() {
    // Without the event or an active mission there is nothing to do, and false ends the loop in
    // TakeAsync.
    const auto steps = _player.GetEventOnBoardingInfo();
    const AchievementData* mission = steps ? steps->GetActiveMission() : nullptr;
    if (!mission) co_return false;
    // Both are kept from before DoAsync, so the claim names the step that was looked at, even if
    // replies change the data meanwhile.
    const int32_t season = _player.Data.BaseEventOnBoarding.Season, step = steps->GetBaseIndex();
    if (!IsOrientationStepDone()) co_await DoAsync(*mission);
    // The state is read again here, so it sees what DoAsync has changed. A failed claim gives
    // false as well, which keeps the caller from repeating the same step forever.
    co_return IsOrientationStepDone() &&
        co_await Ask(_server.Send(CS_EventOnBoardingGetReward{.Season = season, .RewardIndex = step}));
}

// As the screen shows it: some steps the server takes on trust.
bool Rewards::IsOrientationStepDone() const {
    // Not tested for null: the caller must know that the event is there. It is fetched on each
    // call rather than kept, so that the answer is current.
    const auto steps = _player.GetEventOnBoardingInfo();
    const int32_t day = steps->GetActiveDay();
    // Either the active mission or the final reward of its day is enough.
    return steps->IsGetable(day, steps->GetActiveMissionIndex()) || steps->IsGetableFinal(day);
}

// What no battle and no growth does by the way.
Task<> Rewards::DoAsync(const AchievementData& mission) {
    using enum eAchievementMissionType;
    // What the value means depends on the mission type: a tutorial's index in one case, a
    // character group in another.
    const int32_t value = mission.TypeValue;
    switch (mission.MissionType) {
    case IsClearTutorial:
        co_await _server.Send(CS_TutorialClear{.DataIndex = value});
        // A mission may name a second tutorial; zero or less means that there is none.
        if (mission.TypeValue2 > 0) co_await _server.Send(CS_TutorialClear{.DataIndex = mission.TypeValue2});
        break;
    case IsCheckNickName:
        // The name is set on this side only once the server has accepted it.
        if (co_await Ask(_server.Send(CS_ChangeNickName{.NickName = "Newcomer"})))
            _player.Progress->SetupNickName("Newcomer");
        break;
    case BuyPointShopItem:
        co_await _server.Send(CS_PointShopRefresh{.ByCurrency = false});
        // One purchase is enough, so it tries the slots in order and stops at the first that
        // succeeds.
        for (int32_t slot = 0; slot < std::ssize(_player.Data.PointShop.Items); slot++)
            if (co_await Ask(_server.Send(CS_PointShopBuyItem{.SlotIndex = slot}))) break;
        break;
    case IsCheckCharacterStoryNode:
        co_await _server.Send(CS_CharacterStoryFinish{.Group = value, .Node = mission.TypeValue2});
        break;
    case IntensiveMajorGetRewardCount:
        co_await _server.Send(CS_IntensiveMajorStart());
        co_await _server.Send(CS_IntensiveMajorGetReward());
        break;
    case IntensiveMajorEnchantTryCount:
        co_await _server.Send(CS_IntensiveMajorEnchant{.Weapon = eWeaponType::Sword});
        break;
    // The value is carried over by its name, so each of these four must exist with the same
    // spelling in eLocalSettingType. Otherwise the lookup is empty and must not be dereferenced.
    case Client_OnTimeChangeProfile:
    case Client_OnTimeChangeLobbyCharacter:
    case Client_OnTimeOpenNoticeView:
    case Client_OnTimeOpenStageRankingView:
        // A look at a screen leaves no more than a mark of the same name on the device.
        _player.Missions->SetClientAchievementTime(
            *EnumFromName<eLocalSettingType>(EnumName(mission.MissionType)));
        break;
    // Other types stay undone; the step then counts as not done and the loop in TakeAsync ends.
    default: break;
    }
}
