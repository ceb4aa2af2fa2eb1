/*
 * Runs an olympiad battle in the phase that the player's weekly wins lead to. BeginReadying fixes
 * the phase, and waves and score both follow it, so it has to run before either is asked for.
 * After the battle SendResultAsync reports the score, notes a won phase and tells the result
 * screen whether prizes wait.
 */
#include "game/battle/modes/OlympiadBattleController.h"

#include "engine/base/Services.h"
#include "game/core/LocalSettingsController.h"
#include "game/data/ProgressTables.h"
#include "game/data/SpecialStageTables.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerMissions.h"
#include "game/services/ServiceCommon.h"

namespace {

// Unsigned like the number of wins, since std::min needs both arguments of one type.
constexpr uint32_t PhaseCount = OlympiadData::PhaseCount;

uint32_t WinsOfTheWeek(const PlayerDataManager& player, const OlympiadData& olympiad) {
    return player.Missions->GetAchievementProgress(olympiad.WeeklyAchievementGroup).Current;
}

bool DoPrizesWait(const PlayerDataManager& player, const OlympiadData& olympiad) {
    const auto wait = [&player](int32_t group) {
        return std::ranges::any_of(Service<AchievementTable>().OfGroup(group), [&player](const auto* goal) {
            return player.Missions->IsGetableAchievement(*goal);
        });
    };
    return wait(olympiad.DailyClearAchievementGroup) || wait(olympiad.DailyScoreAchievementGroup) ||
           wait(olympiad.WeeklyAchievementGroup);
}

}  // namespace

// No wins give phase 1 and two give phase 3. From three on it stays at the last of four: seven
// wins give min(7, 3) + 1 = 4.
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
    return OlympiadData::ScoreFactorOf(_phase) * BattleController::CalcBattleScore();
}

Task<std::optional<BattleResult>> OlympiadBattleController::SendResultAsync() {
    const bool isWon = Result.IsBattleResult;
    const auto reply = co_await Result.SendOnce(CS_StageOlympiadFinish{.StageIndex = GetStageIndex(),
                                                                       .DeckIndex = GetDeckInfo()->Key,
                                                                       .Score = Result.BattleScore,
                                                                       .IsClear = isWon});
    if (reply.Error == int32_t(eErrorCode::FailStageOlympiadFinish))
        co_await LeaveForNewSeasonAsync("UI_Olympiad_SeasaonChange_Content");
    // Without acceptance nothing below happens: no phase is noted, no finish is logged and the
    // caller gets no result.
    if (!co_await Result.AcceptAsync(reply, isWon)) co_return std::nullopt;

    if (isWon) NoteClearedPhase();
    Result.Common.LogOlympiadStageFinish(GetStageIndex());
    const bool doPrizesWait = DoPrizesWait(Game.Player, *GetStageData<OlympiadData>());
    co_return BattleResult{.IsBattleResult = isWon,
                           .BattleScore = Result.BattleScore,
                           .PrizesWaitKey = doPrizesWait ? "UI_Olympiad_PrizesWait" : ""};
}

// Counts the wins themselves, without the one that OlympiadPhaseOf adds: one win marks the first
// setting, nine are capped at 4 and mark the fourth. With none it marks nothing, as first - 1
// would be a different setting. The settings of the phases must therefore follow each other in the
// enum.
void OlympiadBattleController::NoteClearedPhase() {
    const auto phase = int32_t(std::min(WinsOfTheWeek(Game.Player, *GetStageData<OlympiadData>()), PhaseCount));
    const auto first = int32_t(eLocalSettingType::Client_OnTimeClearOlympiadPhase1);
    if (phase > 0) Game.Player.Missions->SetClientAchievementTime(eLocalSettingType(first + phase - 1));
}
