#include "game/battle/modes/OlympiadBattleController.h"

#include "game/battle/flow/Battles.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/SpecialStageTables.h"
#include "game/data/TextTable.h"
#include "game/net/MainServerHandler.h"
#include "game/player/PlayerDataManager.h"
#include "game/services/ServiceCommon.h"
#include "game/ui/framework/popups/UIMessageBoxModel.h"

namespace {

constexpr uint32_t PhaseCount = 4;
constexpr int32_t ScoreFactors[PhaseCount] = {3, 7, 12, 20};

uint32_t WinsOfTheWeek(const PlayerDataManager& player, const OlympiadData& olympiad) {
    return player.GetAchievementProgress(olympiad.WeeklyAchievementGroup).Current;
}

}  // namespace

int32_t OlympiadPhaseOf(const PlayerDataManager& player, const OlympiadData& olympiad) {
    return int32_t(std::min(WinsOfTheWeek(player, olympiad), PhaseCount - 1)) + 1;
}

void OlympiadBattleController::BeginReadying() {
    _phase = OlympiadPhaseOf(Game.Player, *GetStageData<OlympiadData>());
}

std::string OlympiadBattleController::GetAddress() const { return GetStageData<OlympiadData>()->StageAddress; }

std::vector<int32_t> OlympiadBattleController::GetBattleWaves() const {
    return GetStageData<OlympiadData>()->BattleWavesOf(_phase);
}

int32_t OlympiadBattleController::CalcBattleScore() const {
    return ScoreFactors[_phase - 1] * BattleController::CalcBattleScore();
}

Task<std::optional<BattleResult>> OlympiadBattleController::SendResultAsync() {
    const bool isWon = Result.IsBattleResult;
    const auto reply = co_await Result.TriedOnce(Result.Server.Send_CS_StageOlympiadFinish)(
        GetStageIndex(), GetDeckInfo()->Key, Result.BattleScore, isWon);
    if (reply.Error == int32_t(eErrorCode::FailStageOlympiadFinish)) co_await LeaveForNewSeasonAsync();
    if (!co_await Result.AcceptAsync(reply, isWon)) co_return std::nullopt;

    if (isWon) NoteClearedPhase();
    Result.Common.LogOlympiadStageFinish(GetStageIndex());
    co_return BattleResult{.IsBattleResult = isWon, .BattleScore = Result.BattleScore};
}

void OlympiadBattleController::NoteClearedPhase() {
    const auto phase = int32_t(std::min(WinsOfTheWeek(Game.Player, *GetStageData<OlympiadData>()), PhaseCount));
    const auto first = int32_t(eLocalSettingType::Client_OnTimeClearOlympiadPhase1);
    if (phase > 0) Game.Player.SetClientAchievementTime(eLocalSettingType(first + phase - 1));
}

// There is no result, and nothing to send again: this ends with the battle.
Task<> OlympiadBattleController::LeaveForNewSeasonAsync() {
    co_await Result.Boxes.AskAsync({.Title = TextTable::Get("UI_Olympiad_SeasaonChange_Title"),
                                    .Text = TextTable::Get("UI_Olympiad_SeasaonChange_Content")},
                                   Life);
    Battles.Leave();
    throw Cancelled();
}
