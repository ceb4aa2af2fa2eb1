/*
 * Prepares what the end screen says, waits while the met missions are read, and then releases the
 * rewards. A retry plays the talk after the battle before it leads to the squad choice. A request
 * to close is refused, and the screen only marks itself as leaving.
 */
#include "game/ui/screens/battle/result/UIBattleFinishModel.h"

#include "game/core/SoundController.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/records/CharacterInfo.h"
#include "game/ui/framework/popups/UITooltipModel.h"
#include "game/ui/screens/stages/squad/UIDeckSelectModel.h"

namespace {

// A story outranks the outcome, and a finished battle outranks victory and defeat.
std::string MentKeyOf(const BattleResult& result) {
    if (result.Story) return result.Story->NodeName;
    if (result.IsBattleFinish) return "UI_BattleFinishView_End_Ment";
    return result.IsBattleResult ? "UI_BattleFinishView_Victory_Ment" : "UI_BattleFinishView_Failed_Ment";
}

// Null means that nothing has to be paid, either because neither kind of stage is found or because
// its count isn't above 0.
const ItemInfo* EntryCostOf(const BattleController& battle) {
    const ItemInfo* cost = nullptr;
    if (const auto* lesson = battle.GetStageData()) cost = &lesson->ReqItemInfo;
    if (const auto* farming = battle.GetStageData<StageFarmingData>()) cost = &farming->ReqItemInfo;
    return cost && cost->Count > 0 ? cost : nullptr;
}

}  // namespace

Task<> UIBattleFinishModel::WhenOpenView(Showing& it) {
    const BattleResult& result = it.Result;
    it.Battle->ReleaseAllDamageUI();  // they would stand behind it for good
    // The view reads this, the picture's address and the retry cost without subscribing, so they
    // are set before the first wait.
    it.Ment = TextTable::Get(MentKeyOf(result));
    for (const DamageShare& hero : it.Shares.Heroes)
        if (result.Story && hero.Owner->Info) it.IllustAddress = hero.Owner->Info->GetIllustDataAddress();
    it.RetryInfo = result.IsEnableRetry ? EntryCostOf(*it.Battle) : nullptr;
    if (it.RetryInfo) {
        const auto count = [this, &it] {
            it.CurrentRetryInfoCount = _player.Items->GetItemCount(it.RetryInfo->DataIndex);
        };
        // Counted once right away, so that the number is there before the first frame ends.
        count();
        EachFrame(Phase::End, count, it.Life);  // stamina comes back meanwhile, or is bought
    }
    SFX::Play(result.IsBattleResult ? SFX::GameClear : SFX::GameOver);

    if (!result.Missions.empty()) co_await Delay(MissionDelayTime, Clock::Real, it.Life);
    std::vector<UICommonRewardModel::RewardRow> rewards;
    // The size before each push serves as the index, so the rows start at 0, 1 and 2 steps.
    for (const auto& reward : result.Rewards)
        rewards.push_back({reward, double(rewards.size()) * UICommonRewardModel::Step});
    it.Rewards.WhenTapped = [this](auto& row) { _ui.Open<UITooltipModel>(*row.Info); };
    it.IsShowRewards = true;
    it.Rewards = std::move(rewards);
}

Task<> UIBattleFinishModel::On(Showing& it, eEventType event) {
    if (event != eEventType::Retry) co_return;
    const Guard busy = it.Busy("Talk");
    co_await it.Battle->Result.TellOfVictoryAsync();
    ChooseSquadFor(*it.Battle->Order().Stage, it.RetryInfo);
}

// It stays behind the talk after the battle, and goes with the scene.
Task<bool> UIBattleFinishModel::OnReqClose(Showing& it) {
    // Life holds the busy state, so it outlasts this call.
    it.Life.Hold(it.Busy("Close"));
    it.IsLeaving = true;
    co_return false;
}
