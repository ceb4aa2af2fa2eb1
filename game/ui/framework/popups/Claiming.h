#pragma once

#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/Request.h"

// Sends a request whose reply brings rewards, and shows them over the screen, equal ones as one. False when
// nothing was claimed.
//
//     co_await ClaimAsync(it, _server.Send_CS_StoryStagePassGetAllReward, pass);
template <class SC, class... Values>
Task<bool> ClaimAsync(CallUIEvent& it, const Request<SC, Values...>& request,
                      std::type_identity_t<Values>... values) {
    const auto reply = co_await RequestAsync(it, request, std::move(values)...);
    if (!reply) co_return false;
    const RewardInfos rewards = Merge(Service<PlayerDataManager>().ToRewardInfos(reply->RewardInfos));
    co_await ShowRewardsAsync(Service<UIController>(), rewards, it.Life);
    co_return true;
}
