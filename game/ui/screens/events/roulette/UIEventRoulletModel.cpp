/*
 * Fills the prize wheel from the player's event and runs a spin. ShowAccount rebuilds the panel
 * and the prizes, while On sends the request, lets the view turn the wheel to the prize named in
 * the reply, and shows the rewards only after that.
 */
#include "game/ui/screens/events/roulette/UIEventRoulletModel.h"

#include "engine/base/Services.h"
#include "game/data/ItemTable.h"
#include "game/net/requests/EventRequests.h"
#include "game/player/GameEvents.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/ui/framework/cells/Claims.h"
#include "game/ui/framework/popups/UICommonRewardModel.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"
#include "game/ui/framework/stack/Request.h"

void UIEventRoulletModel::WhenOpenView(Showing& it) {
    const auto event = _player.GetEventRoulletInfo();
    if (!event) return;
    it.FollowSeason(*event->MainData);
    it.CellInfos.WhenTapped = [](const CellInfo& prize) { TapClaims(&prize.Info, eClaim::Open); };
}

void UIEventRoulletModel::ShowAccount(Showing& it) {
    const auto event = _player.GetEventRoulletInfo();
    if (!event) return;
    // Built before the prizes, since the fever decides their counts.
    const CommonCellInfo panel{event->GetRemainCount(), event->GetFeverValue(), event->GetFeverMaxValue()};
    std::vector<CellInfo> prizes;
    for (const RandomBoxData& row : Service<RandomBoxTable>()) {
        // The kept rows stay in table order, and a row's place among them is the cell it gets on
        // the wheel.
        if (row.Group != event->EventData.RandomBoxGroup) continue;
        prizes.push_back({row.Index, row.BoxItemInfo});
        // Doubles the copy in the cell, so 50 shows as 100 while the table keeps 50.
        if (panel.IsFever()) prizes.back().Info.Count *= 2;
    }
    it.CommonInfo = panel;
    it.CellInfos.Replace(std::move(prizes));
}

Task<> UIEventRoulletModel::On(Showing& it, eEventType) {
    // The season stays unset when there was no event on opening.
    if (!it.Season) co_return;
    if (it.CommonInfo.Value().RemainCount < 1)
        co_return _boxes.Tell("UI_Roulette_Count_Title", "UI_Roulette_Count_Content");
    const auto reply = co_await RequestAsync(it, _server, CS_EventRoulletSpin{.Season = it.Season->Index});
    if (!reply) co_return;

    Guard turning = it.Busy("Go");
    // The reply names a table row, but the wheel needs a place: if the third prize has that index,
    // the cell is 2.
    const auto prize = std::ranges::find(it.CellInfos, reply->Index, &CellInfo::Index);
    // With no such prize, or no view to turn it, the rewards are still shown.
    if (prize != it.CellInfos.end() && it.WhenRotate) co_await it.WhenRotate(it.CellInfos.IndexOf(*prize));
    // Dropped by hand, so that the busy state ends before the rewards are shown.
    turning.Drop();
    co_await ShowRewardsAsync(_ui, _player.Items->ToRewardInfos(reply->RewardInfos), it.Life);
}
