/*
 * Takes its address and waves from the stage's StageFarmingData, and reports the outcome to the
 * server. Auto mode is offered once the UnlockFarming tutorial is cleared. SendResultAsync sends
 * the result, has the reply accepted, and only then logs the finish and turns the rewards into a
 * BattleResult.
 */
#include "game/battle/modes/FarmingBattleController.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/services/ServiceCommon.h"

std::string FarmingBattleController::GetAddress() const { return GetStageData<StageFarmingData>()->Address; }

std::vector<int32_t> FarmingBattleController::GetBattleWaves() const {
    return GetStageData<StageFarmingData>()->BattleWaves;
}

bool FarmingBattleController::OffersAutoMode() const {
    return Game.Player.Progress->IsClearTutorial(eTutorialType::UnlockFarming);
}

eLocalSettingType FarmingBattleController::AutoModeSetting() const { return eLocalSettingType::BattleAutoFarming; }

Task<std::optional<BattleResult>> FarmingBattleController::SendResultAsync() {
    // Read once before the first wait, so that the request, the acceptance and the returned result
    // all agree. A lost battle is sent too, with the waves it did clear.
    const bool isWon = Result.IsBattleResult;
    const auto reply = co_await Result.SendOnce(CS_StageFarmingFinish{.StageIndex = GetStageIndex(),
                                                                      .DeckIndex = GetDeckInfo()->Key,
                                                                      .ClearWaveCount = Waves.ClearWave,
                                                                      .IsClear = isWon});
    // Without an accepted reply there is no result, and nothing is logged.
    if (!co_await Result.AcceptAsync(reply, isWon)) co_return std::nullopt;

    Result.Common.LogFarmingStageFinish(GetStageIndex());
    co_return BattleResult{.IsBattleResult = isWon,
                           .IsBattleFinish = true,
                           .Rewards = Game.Player.Items->ToRewardInfos(reply.RewardInfos),
                           .IsEnableRetry = true};
}
