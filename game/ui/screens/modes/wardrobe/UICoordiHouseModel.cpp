/*
 * Fills the lobby of the costume stage and answers its buttons. Opening finds the stage, lists the
 * picked costumes and wires the reward taps, then waits for what follows a battle before an offer
 * may come up. ShowAccount writes the parts that depend on the player: cost, weekly clears, the
 * lock and both reward tracks. It reads the stage that WhenOpenView stored, so without one the
 * cost stays as it was.
 */
#include "game/ui/screens/modes/wardrobe/UICoordiHouseModel.h"

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/CostumeTables.h"
#include "game/data/ProgressTables.h"
#include "game/data/ShopTables.h"
#include "game/data/StageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerHeroes.h"
#include "game/player/PlayerShop.h"
#include "game/ui/framework/stack/ITutorial.h"
#include "game/ui/screens/lobby/LobbyNavigation.h"
#include "game/ui/screens/lobby/UILobbyModel.h"
#include "game/ui/screens/shop/RollingOfferHelper.h"
#include "game/ui/screens/stages/hub/AfterBattle.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

namespace {

const StageData* CostumeStage() {
    for (const StageData& row : Service<StageTable>())
        if (row.StageType == eStageType::Costume) return &row;
    return nullptr;
}

// Takes the goals of one group and words each with its goal value. On a locked track a goal that
// is reached goes back from Getable to Open, so it isn't shown as ready to claim; the other claim
// states pass through unchanged.
std::vector<GoalRow> TrackOf(int32_t group, bool isLocked, const PlayerDataManager& player) {
    std::vector<GoalRow> rows = GoalsOf(group, player);
    for (GoalRow& row : rows) {
        row.Explain = Format(TextTable::Get("UI_MainContents_CodyHouse_Count"), row.Data->GoalValue);
        if (isLocked && row.Claim == eClaim::Getable) row.Claim = eClaim::Open;
    }
    return rows;
}

}  // namespace

// The tutorial is asked after the wait, because what follows a battle takes time and the answer
// has to hold at the moment the offer would open.
Task<> UICoordiHouseModel::WhenOpenView(Showing& it) {
    it.Stage = CostumeStage();
    ShowCostumes(it);
    ClaimGoalsByTaps(it, {&it.Reward1s, &it.Reward2s});

    co_await _afterBattle.ProcessStageAfterActionAsync(it);
    if (_tutorial.IsPlaying()) co_return;  // an offer would cover what the guide points at
    std::vector triggers{eRollingOfferTrigger::Gacha, eRollingOfferTrigger::ClearCostumeStage};
    co_await _offers.CheckTrigger(std::move(triggers));
}

void UICoordiHouseModel::WhenCloseView(Showing&) { _afterBattle.Forget(); }

void UICoordiHouseModel::ShowAccount(Showing& it) {
    if (it.Stage) it.MainInfo = CostIn(it.Stage->ReqItemInfo.DataIndex, it.Stage->ReqItemInfo.Count);
    it.PlayCount = _player.Data.Achievement.GetWeeklyMissionInfoValue(eAchievementMissionType::ClearCostumeStage);
    // The lock is set before Reward2s is built, since TrackOf reads it to decide whether reached
    // goals count as claimable.
    it.IsLock2 = !_player.Shop->IsActiveStudentIDPackage();
    it.Reward1s.Replace(TrackOf(CostumeMissions, false, _player));
    it.Reward2s.Replace(TrackOf(StudentCostumeMissions, it.IsLock2, _player));
}

// Without a hero of the chosen group, or without skin data, FigureAddress stays empty, and the
// view then starts no fitting. The list keeps the order of the table and holds pointers into it,
// so no costume is copied.
void UICoordiHouseModel::ShowCostumes(Showing& it) const {
    const auto hero = _player.Heroes->GetCharacterInfoByGroup(_lobby.ChosenActorGroup());
    if (hero && hero->SkinData) it.FigureAddress = hero->SkinData->AddressUI;
    std::vector<const CostumeData*> picked;
    for (const CostumeData& row : Service<CostumeTable>())
        if (row.IsPick) picked.push_back(&row);
    it.CosDatas = std::move(picked);
}

void UICoordiHouseModel::On(Showing& it, eEventType event) {
    switch (event) {
        using enum eEventType;
    case None: break;
    case ButtonGoto:
        // Without a stage the button does nothing. A stage whose required item has no data is
        // passed on with a null cost.
        if (const StageData* stage = it.Stage)
            ChooseSquadFor(*stage, stage->ReqItemInfo.Data ? &stage->ReqItemInfo : nullptr);
        break;
    case ButtonGotoShop: LeaveFor(eContentsType::ShopNormal, it); break;
    case ButtonCostumeList: _navigation.Open("UICostumeList"); break;
    }
}
