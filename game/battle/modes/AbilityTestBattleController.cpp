/*
 * Runs a contest battle for one ability test stage, with season and grade fixed when the
 * controller is made. The grade picks the waves, and the season goes back to the server with the
 * result. SendResultAsync sends the score, deals with a season that has changed meanwhile, counts
 * a clear and only then builds the result for the screens.
 */
#include "game/battle/modes/AbilityTestBattleController.h"

#include "game/core/LocalSettingsController.h"
#include "game/data/EventTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/player/PlayerProgress.h"
#include "game/services/ServiceCommon.h"

AbilityTestBattleController::AbilityTestBattleController(Services& services)
    : ContestBattleController(services),
      _season(Game.Player.Data.AbilityTestInfo.Season),
      _grade(int32_t(Game.Player.Data.AbilityTestInfo.CurrentGrade)) {}

std::string AbilityTestBattleController::GetAddress() const {
    return GetStageData<AbilityTestStageData>()->Address;
}

std::vector<int32_t> AbilityTestBattleController::GetBattleWaves() const {
    // The grade chooses among the stage's wave lists: None plays BattleWave1 and Elite plays
    // BattleWave5.
    return GetStageData<AbilityTestStageData>()->BattleWavesOf(_grade);
}

Task<std::optional<BattleResult>> AbilityTestBattleController::SendResultAsync() {
    // Taken once before the first wait, so the request, the counting and the result shown all
    // agree on who won.
    const bool isWon = Result.IsBattleResult;
    const auto reply = co_await Result.SendOnce(CS_StageAbilityTestFinish{.Season = _season,
                                                                          .StageIndex = GetStageIndex(),
                                                                          .DeckIndex = GetDeckInfo()->Key,
                                                                          .Score = Result.BattleScore,
                                                                          .IsClear = isWon});
    // A changed season sends the player away first. The error is still set afterwards, so the
    // clear isn't counted below.
    if (reply.Error == int32_t(eErrorCode::FailStageAbilityTestFinish))
        co_await LeaveForNewSeasonAsync("UI_AbilityTest_SeasonChange");
    // Only a win that the server took without an error counts. The event is counted here just when
    // the reply brings no EventDavudu, or it would be counted twice.
    if (!reply.Error && isWon) CountClear(!reply.EventDavudu);
    // A reply that isn't accepted ends the method without a result, and so without the log entry
    // and the achievement time.
    if (!co_await Result.AcceptAsync(reply, isWon)) co_return std::nullopt;

    Result.Common.LogAbilityTestStageFinish(GetStageIndex());
    if (Game.Player.Progress->IsClearAbilityTest())
        Game.Player.Missions->SetClientAchievementTime(eLocalSettingType::Client_OnTimeClearAllAbilityTest);
    co_return BattleResult{.IsBattleResult = isWon,
                           .IsBattleFinish = true,
                           .BattleScore = Result.BattleScore,
                           .PrizesWaitKey = DoesPrizeWait() ? "UI_AbilityTest_PrizeWaits" : ""};
}

// The server has counted it too, but this reply brings no counters, and not from every server the event.
void AbilityTestBattleController::CountClear(bool forEvent) {
    Game.Player.Missions->AddAchievementValueByClientSide(eAchievementMissionType::ClearAbilityTest, 1);
    if (forEvent) Game.Player.AddEventAchievementValueByClientSide(eEventAchievementType::ClearAbilityTest, 1);
}

bool AbilityTestBattleController::DoesPrizeWait() const {
    const auto& stage = *GetStageData<AbilityTestStageData>();
    // Reaching ReqScore exactly is enough, and a prize that was already fetched no longer waits.
    return int64_t(Game.Player.Progress->GetStageAbilityTestBestScore(stage.Index)) >= stage.ReqScore &&
           !Game.Player.Progress->IsGetedStageAbilityTestReward(stage.Index);
}
