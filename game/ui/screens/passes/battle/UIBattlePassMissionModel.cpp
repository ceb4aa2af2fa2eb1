/*
 * Lists the daily and weekly battle pass missions on two tabs and claims their rewards. Opening,
 * changing tabs and account updates all go through Refresh, which rebuilds the rows from the
 * achievement table and the player's data. Claiming takes all finished missions of the season in
 * one request. If that raises the pass level, a result popup opens and this screen then closes.
 */
#include "game/ui/screens/passes/battle/UIBattlePassMissionModel.h"

#include "engine/base/Services.h"
#include "game/data/ProgressTables.h"
#include "game/net/requests/PassRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/records/ProgressRecords.h"
#include "game/ui/framework/stack/Request.h"
#include "game/ui/screens/lobby/ContentsHelper.h"
#include "game/ui/screens/passes/LevelUpPanels.h"

namespace {

// Indexed by tab, so the order and number must match the TabCellInfos set in WhenOpenView.
constexpr eAchievementResetType PeriodsOfTabs[] = {eAchievementResetType::Daily, eAchievementResetType::Weekly};

}  // namespace

void UIBattlePassMissionModel::WhenOpenView(Showing& it) {
    it.TabCellInfos = {{"UI_BattlePass_Mission_Daily", true}, {"UI_BattlePass_Mission_Weekly"}};
    it.TabCellInfos.WhenTapped = [this, &it](TabRow& tab) {
        if (it.TabCellInfos.Select(tab)) Refresh(it, eRows::New);
    };
    it.CellInfos.WhenTapped = [this, &it](PassMissionRow& row) {
        // A tap on one finished row claims them all, just as the button does: the request names a
        // season, not a mission.
        if (row.IsGetable()) it.Life.Start(On(it, eEventType::Button_GetAll));
    };
    it.CellInfos.WhenPressed = [this](PassMissionRow& row, std::string_view) { OnClickButtonGoto(*row.Data); };
    Refresh(it, eRows::New);
}

std::vector<PassMissionRow> UIBattlePassMissionModel::MissionsOf(eAchievementResetType period) const {
    std::vector<PassMissionRow> rows;
    for (const AchievementData& mission : Service<AchievementTable>()) {
        if (mission.AchievementType != eAchievementType::BattlePass || mission.ResetType != period) continue;
        // A mission without rewards shows an amount of 0; otherwise the first reward gives the
        // amount.
        rows.push_back(
            PassMissionOf(mission, mission.RewardInfos.empty() ? 0 : mission.RewardInfos[0].Count, _player));
        rows.back().CanGo = IsGotoAble(mission.MissionType);
    }
    return rows;
}

void UIBattlePassMissionModel::Refresh(Showing& it, eRows what) {
    for (size_t tab = 0; tab < it.TabCellInfos.size(); tab++) {
        // Rows are built for both tabs, not just the chosen one, because each tab's red dot
        // depends on its own missions.
        std::vector<PassMissionRow> missions = MissionsOf(PeriodsOfTabs[tab]);
        it.TabCellInfos[tab].IsRedDot = std::ranges::any_of(missions, &PassMissionRow::IsGetable);
        // Comes after the red dot is worked out, since the move empties the vector.
        if (it.TabCellInfos[tab].IsSelect) it.CellInfos.Set(std::move(missions), what);
    }
    it.TabCellInfos.Refresh();
}

void UIBattlePassMissionModel::OnClickButtonGoto(const AchievementData& mission) {
    // The pass screen closes only if the mission has somewhere to go; Goto is called in either
    // case.
    if (_contents.IsGotoable(mission)) _ui.Close("UIBattlePass");  // and this one with it
    _contents.Goto(mission);
}

Task<> UIBattlePassMissionModel::On(Showing& it, eEventType) {
    const auto& pass = _player.Data.BattlePass;
    // Reads through a reference to the player's pointer, so a call after the request sees the pass
    // as it is then, even if the object was replaced.
    const auto level = [&pass] { return pass ? pass->GetLevel() : 0; };
    const int32_t before = level();
    if (!pass || !co_await RequestAsync(it, _server, CS_BattlePassGetAllMission{.Season = pass->Season}))
        co_return;
    // Going from level 4 to 6 opens the result with "6"; staying at 4 leaves the mission list
    // open.
    if (level() == before) co_return;
    co_await _ui.OpenAsync<UIBattlePassLevelUpResultModel>(it.Life, std::to_string(level()));
    it.Close();
}

void UIBattlePassMissionView::Initialize(UIBattlePassMissionModel::Showing& it) {
    ShowRows(it.TabCellInfos, *TabSlotCells, it.Life);
    ShowRows(it.CellInfos, *ScrollView, it.Life);
    // Worked out again at each change of the rows, so the button follows the chosen tab.
    it.CellInfos.Subscribe(
        [this, &it](eRows) { ButtonGetAll->Off = std::ranges::none_of(it.CellInfos, &PassMissionRow::IsGetable); },
        it.Life);
}
