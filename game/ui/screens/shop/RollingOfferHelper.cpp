/*
 * Finds the rolling offers that the player should get now and asks the server for them.
 * CheckTrigger goes through the table, keeps the rows of the wanted kinds that pass IsDue, sends
 * their indexes and tells the listeners of WhenGranted what came back. The helper keeps no state
 * of its own: whether an offer was given already is read from the player's data.
 */
#include "game/ui/screens/shop/RollingOfferHelper.h"

#include <algorithm>

#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/base/DateWindow.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/ShopRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerShop.h"

bool RollingOfferHelper::IsDue(const RollingOfferData& row) const {
    if (_player.Shop->IsExistRollingOffer(row.Index)) return false;
    if (!DateWindow{row.StartTime, row.EndTime}.Contains(_player.GetCurrentServerKrTime())) return false;
    // The comparison is at least, so a TriggerValue of -1 holds even for a player who has counted
    // nothing.
    const auto hasCounted = [&](eAchievementMissionType mission) {
        return int64_t(_player.Data.Achievement.GetAggregateMissionInfoValue(mission)) >= row.TriggerValue;
    };
    switch (row.Trigger) {
        using enum eRollingOfferTrigger;
    case StartTime:
    case Gacha: return true;
    case ClearQuest: return _player.Progress->IsClearTutorial(eTutorialType(row.TriggerValue));
    case ClearOnBoarding: {
        // Without a running orientation there is no event, and the offer isn't due.
        const auto event = _player.GetEventOnBoardingInfo();
        return event && event->GetBaseIndex() >= row.TriggerValue;
    }
    case GachaCount: return hasCounted(eAchievementMissionType::GachaCount);
    case CardLevelUpCount: return hasCounted(eAchievementMissionType::CardLevelUpCount);
    case ClearCostumeStage: return hasCounted(eAchievementMissionType::ClearCostumeStage);
    }
    return false;
}

Task<bool> RollingOfferHelper::CheckTrigger(std::vector<eRollingOfferTrigger> triggers) {
    std::vector<int32_t> due;
    for (const RollingOfferData& row : _offers.Values())
        if (std::ranges::find(triggers, row.Trigger) != triggers.end() && IsDue(row)) due.push_back(row.Index);
    if (due.empty()) co_return false;

    // This copy is taken before the request goes out; afterwards the new offers could no longer be
    // told from those held before.
    const auto held = _player.Data.RollingOfferInfos;
    const auto reply = co_await _server.Send(CS_RollingOfferShow{.Indexes = due});
    if (reply.Error) {
        co_await _server.ErrorHandling(reply.Error);
        co_return false;
    }
    Granted granted;
    for (const auto& [index, offer] : reply.RollingOfferInfos) {
        granted.Indexes.push_back(index);
        if (!held.contains(index)) granted.NewIndexes.push_back(index);
    }
    // A reply without offers tells the listeners nothing, yet the result is still true, because
    // the server did accept the request.
    if (!granted.Indexes.empty()) WhenGranted.Execute(granted);
    co_return true;
}
