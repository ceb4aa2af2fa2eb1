#pragma once

#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/Request.h"

// Sends a request whose reply brings rewards, lets the screen show its new state, and shows the rewards over it,
// equal ones as one. False when nothing was claimed.
//
//     co_await ClaimAsync(it, [&] { RefreshRows(it); }, _server.Send_CS_StoryStagePassGetAllReward, pass);
template <class SC, class... Values>
Task<bool> ClaimAsync(CallUIEvent& it, std::function<void()> refresh, const Request<SC, Values...>& request,
                      std::type_identity_t<Values>... values) {
    const auto reply = co_await RequestAsync(it, request, std::move(values)...);
    if (!reply) co_return false;
    if (refresh) refresh();
    const RewardInfos rewards = Merge(Service<PlayerDataManager>().ToRewardInfos(reply->RewardInfos));
    co_await ShowRewardsAsync(Service<UIController>(), rewards, it.Life);
    co_return true;
}
