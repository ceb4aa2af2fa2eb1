#pragma once

#include "engine/base/Services.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/stack/Request.h"

// Sends a request whose reply brings rewards, and shows them over the screen, equal ones as one. False when
// nothing was claimed.
//
//     co_await ClaimAsync(it, _server, CS_StageStoryPassGetAllReward{.Index = pass});
template <class CS>
Task<bool> ClaimAsync(CallUIEvent& it, MainServerHandler& server, CS request) {
    const auto reply = co_await RequestAsync(it, server, std::move(request));
    if (!reply) co_return false;
    const RewardInfos rewards = Merge(Service<PlayerDataManager>().Items->ToRewardInfos(reply->RewardInfos));
    co_await ShowRewardsAsync(Service<UIController>(), rewards, it.Life);
    co_return true;
}

// For a popup that has done its work with it: the rewards take its place, each by itself.
template <class CS>
Task<> ClaimAndCloseAsync(CallUIEvent& it, MainServerHandler& server, CS request) {
    const auto reply = co_await RequestAsync(it, server, std::move(request));
    if (!reply) co_return;
    const RewardInfos rewards = Service<PlayerDataManager>().Items->ToRewardInfos(reply->RewardInfos);
    if (!rewards.empty()) Service<UIController>().Open<UICommonRewardModel>(rewards);
    it.Close();
}
