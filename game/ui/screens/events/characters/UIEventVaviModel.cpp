/*
 * Runs the event in which trays are bought one by one, and its story. Both the story and the
 * buying refuse to start while something blocks the screen, and then block it themselves until
 * they end. After a purchase the tray's effect is played first, then the account is shown, and
 * then the rewards and, at 100 percent, the result.
 */
#include "game/ui/screens/events/characters/UIEventVaviModel.h"

#include "engine/base/math/Numbers.h"
#include "game/core/LocalSettingsController.h"
#include "game/net/requests/EventRequests.h"
#include "game/ui/screens/talk/UITalk2Model.h"

void UIEventVaviModel::WhenOpenView(Showing& it) {
    CharacterEventModel::WhenOpenView(it);
    it.CellInfos.WhenTapped = [this, &it](const MainCellInfo& cell) {
        // A tray that has been taken is ruled out first, so TapClaims isn't asked about it.
        if (cell.Claim != eClaim::Geted && TapClaims(cell.Reward, cell.Claim))
            it.Life.Start(TakeSlotAsync(it, cell.SlotIndex));
    };
    // The setting holds the season whose story was played last. With 3 stored and season 4 running
    // the story starts; with 4 stored it doesn't. Season is checked first, as it may be null
    // without an event.
    if (it.Season && _settings.GetValue(eLocalSettingType::LastEventVaviTalk, 0) < it.Season->Index)
        it.Life.Start(TalkAsync(it));
}

void UIEventVaviModel::On(Showing& it, eEventType event) {
    if (event == eEventType::ButtonGotoTalk)
        it.Life.Start(TalkAsync(it));
    else
        OnShared(it, event);
}

void UIEventVaviModel::SetupMainInfos(Showing& it, const EventVaviInfo& info) {
    const EventVaviData& row = info.EventData;
    // The shortest of the three bounds the loop, so no slot reads past the rewards or the goals.
    const auto count =
        int32_t(std::min({size_t(EventVaviInfo::SlotCount), row.Rewards.size(), row.RewardGoals.size()}));
    std::vector<MainCellInfo> cells;
    for (int32_t slot = 0; slot < count; slot++)
        cells.push_back({slot, &row.Rewards[size_t(slot)], row.StageReward.Data, row.RewardGoals[size_t(slot)],
                         ClaimFrom(info.IsGeted(slot), info.IsSlotGetable(slot))});
    it.CellInfos.Replace(std::move(cells));
    // The 100.0 makes this a floating division, so the fraction is kept until the rounding: 5 of
    // 16 is 31.25 and gives 31, and 15 of 16 gives 94.
    it.ProgressValue = int32_t(RoundEven(100.0 * info.GetMainCurrentProgress() / info.GetMainMaxProgress()));
}

Task<> UIEventVaviModel::TalkAsync(Showing& it) {
    const auto info = FindEvent();
    if (!info || it.BlockReasons.Any()) co_return;
    const Guard busy = it.Busy("Talk");
    co_await UITalk2Model::OpenAsync(info->EventData.Talk, it.Life);
    // Saved after the talk, so a story that wasn't played to its end isn't marked as seen.
    _settings.Save(eLocalSettingType::LastEventVaviTalk, info->MainData->Index);
}

Task<> UIEventVaviModel::TakeSlotAsync(Showing& it, int32_t slot) {
    if (it.BlockReasons.Any() || !FindEvent()) co_return;
    const Guard busy = it.Busy("GetSlotReward");
    const auto reply = co_await RequestAsync(
        it, _server, CS_EventVaviGetSlotReward{.Season = it.Season->Index, .SlotIndex = slot}, {.IsInFlow = true});
    if (!reply) co_return;
    // Comes before ShowAccount, which replaces the cells and hides the tray that the effect plays
    // on.
    co_await it.WhenPlayGetFx(slot);
    ShowAccount(it);
    // Started and not awaited, so the result below doesn't wait for the rewards to be closed.
    // ProgressValue is already the new one, as ShowAccount has just run.
    it.Life.Start(ShowWonAsync(it, *reply));
    if (it.ProgressValue >= 100) co_await _ui.OpenAsync<UIEventVaviResultModel>(it.Life);
}
