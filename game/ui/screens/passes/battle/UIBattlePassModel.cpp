/*
 * Builds the reward rows of the season's pass, claims rewards and opens the purchase and mission
 * popups. Refresh is the centre: it copies the player's pass, turns it into rows through
 * RewardsOf, picks the row to focus and sets the last level apart. Claims are made for the whole
 * season at once. SellAsync watches a purchase popup until it ends and refreshes the list if the
 * pass has changed.
 */
#include "game/ui/screens/passes/battle/UIBattlePassModel.h"

#include "game/data/PassTables.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/Marks.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerMissions.h"
#include "game/ui/framework/popups/Claiming.h"
#include "game/ui/framework/stack/CloseWith.h"
#include "game/ui/screens/passes/battle/UIBattlePassBuyLevelModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassBuyModel.h"
#include "game/ui/screens/passes/battle/UIBattlePassMissionModel.h"

bool UIBattlePassModel::RewardCellInfo::IsGetable() const {
    // The count turns into a bool: one reward to take is enough.
    return std::ranges::count(Rewards, eClaim::Getable, &Reward::Claim);
}

bool UIBattlePassModel::RewardCellInfo::IsAllTaken() const {
    // Empty and locked places do not hold a row back: with the free reward taken, the second track
    // locked and nothing on the third, the row counts as done.
    return std::ranges::all_of(
        Rewards, [](const Reward& it) { return !it.Item || it.IsLock || it.Claim == eClaim::Geted; });
}

std::vector<UIBattlePassModel::RewardCellInfo> UIBattlePassModel::RewardsOf(const BattlePassInfo& pass) {
    const auto& items = *Service<PlayerDataManager>().Items;
    const auto rewardOf = [&](const std::vector<ItemInfo>& rewards, int32_t level, PassTrack track) {
        const auto at = size_t(level - 1);
        // A paid track may be shorter than the free one or have gaps; both give an empty Reward.
        if (at >= rewards.size() || !rewards[at].Data) return Reward();
        const eClaim claim = track.ClaimOf(level, pass.GetLevel() >= level);
        // An earlier season may have brought the same portrait.
        return Reward{&items.ComesAs(rewards[at], claim == eClaim::Geted), claim, !track.IsBought};
    };
    std::vector<RewardCellInfo> rows;
    // The free track sets the number of rows. Levels start at 1, so level 1 reads index 0.
    for (int32_t level = 1; level <= std::ssize(pass.Data->Reward1Infos); level++)
        rows.push_back({level,
                        {rewardOf(pass.Data->Reward1Infos, level, {pass.Getd1}),
                         rewardOf(pass.Data->Reward2Infos, level, {pass.Getd2, pass.IsOpen2}),
                         rewardOf(pass.Data->Reward3Infos, level, {pass.Getd3, pass.IsOpen3})}});
    return rows;
}

std::optional<size_t> UIBattlePassModel::FocusOf(const std::vector<RewardCellInfo>& rows) {
    std::optional<size_t> lastTaken;
    for (size_t at = 0; at < rows.size(); at++) {
        if (rows[at].IsGetable()) return at;
        // Only the free track marks progress here, as the others may be locked.
        if (rows[at].Rewards[0].Claim == eClaim::Geted) lastTaken = at;
    }
    return lastTaken;
}

void UIBattlePassModel::WhenOpenView(Showing& it) {
    const auto tap = [this, &it](const RewardCellInfo& row, std::string_view button) {
        // The last character picks the track: "Item2" gives index 1. A name ending outside 1 to 3
        // makes at() throw.
        const Reward& reward = row.Rewards.at(size_t(button.back() - '1'));  // "Item1" to "Item3"
        if (TapClaims(reward.Item, reward.Claim)) it.Life.Start(ClaimAllAsync(it));
    };
    it.RewardCellInfos.WhenPressed = it.LastReward.WhenPressed = tap;
    Refresh(it, eRows::New);
}

// It closes when no season is running.
void UIBattlePassModel::Refresh(Showing& it, eRows what) {
    const std::shared_ptr<BattlePassInfo>& pass = _player.Data.BattlePass;
    // Must come first: the code below dereferences Data and calls rows.back(), which needs at
    // least one row.
    if (!pass || !pass->Data || pass->Data->Reward1Infos.empty()) return it.Close();
    // Set before the rows change, because the view redraws its header from Info when they do.
    it.Info = *pass;
    std::vector<RewardCellInfo> rows = RewardsOf(*pass);
    // Taken while the last level is still among the rows, so its reward counts too.
    it.IsRedDotReward = std::ranges::any_of(rows, &RewardCellInfo::IsGetable);
    it.IsRedDotBattlePassMission = _marks.IsOn(eReddotType::BattlePassMission);

    std::optional<size_t> focus = FocusOf(rows);
    it.LastReward.Replace({rows.back()});
    rows.pop_back();
    // The focus was found with the last row included. Of 30 rows 29 remain, so a focus of 29
    // becomes 28. An empty focus compares as less than any number and stays empty.
    if (focus >= rows.size()) focus = rows.empty() ? std::nullopt : std::optional(rows.size() - 1);
    if (what == eRows::New)
        it.RewardCellInfos.Set(std::move(rows), focus);
    else
        it.RewardCellInfos.Replace(std::move(rows));
}

Task<> UIBattlePassModel::ClaimAllAsync(Showing& it) {
    // With nothing to take, no request is sent.
    if (it.IsRedDotReward) co_await ClaimAsync(it, _server, CS_BattlePassGetAllReward{.Season = it.Info.Season});
}

template <class Popup>
Task<> UIBattlePassModel::SellAsync(Showing& it) {
    // The parts of a pass that the two popups can change; other changes, such as claimed rewards,
    // do not count.
    const auto bought = [](const BattlePassInfo& pass) {
        return std::tuple(pass.GetLevel(), pass.IsOpen2, pass.IsOpen3);
    };
    // A copy, since an account update during the popup overwrites it.Info.
    const BattlePassInfo before = it.Info;
    const auto popup = _ui.OpenChild<Popup>(it, before);
    // What was chosen for this season must not be paid for in the next one.
    popup->Life.Start(
        CloseWhenAsync(*popup, [this, before] { return !_player.Missions->IsBattlePassRunning(before); }));
    co_await popup->WhenEnded(it.Life);
    const std::shared_ptr<BattlePassInfo>& now = _player.Data.BattlePass;
    // A fresh list moves the focus to what the purchase opened up. If the pass is gone, Refresh
    // closes the screen.
    if (!now || bought(*now) != bought(before)) Refresh(it, eRows::New);
}

Task<> UIBattlePassModel::On(Showing& it, eEventType event) {
    if (event == eEventType::Button_GetAllReward) co_await ClaimAllAsync(it);
    if (event == eEventType::Button_BuyBattlePass) co_await SellAsync<UIBattlePassBuyModel>(it);
    if (event == eEventType::Button_BuyLevel) co_await SellAsync<UIBattlePassBuyLevelModel>(it);
    // Not awaited, unlike the purchases: the mission screen's claims reach this one through
    // ShowAccount.
    if (event == eEventType::Button_Mission) _ui.OpenChild<UIBattlePassMissionModel>(it);
}
