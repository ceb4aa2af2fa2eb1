/*
 * Runs a battle whose boss returns where it fell, with the remaining time carried from wave to
 * wave. LastBossDieAsync stores the place of death and starts PlayRespawnFxAsync, which raises
 * _isRespawning. GetSpawnBossPosition then reads that place, and WaitForBossSpawnAsync holds until
 * the flag drops. From wave index 2 on, the base cutscene and spawn effect are skipped.
 * SendResultAsync reports the waves that were cleared.
 */
#include "game/battle/modes/CostumeBattleController.h"

#include "game/battle/flow/BattleNeeds.h"
#include "game/core/LocalSettingsController.h"
#include "game/core/SoundController.h"
#include "game/net/MainServerHandler.h"
#include "game/net/requests/StageRequests.h"
#include "game/player/PlayerDataManager.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/services/ServiceCommon.h"

namespace {

constexpr const char* RespawnFx = "FX_CodyHouse_Boss";

}  // namespace

void CostumeBattleController::NameNeeds(BattleNeeds& needs) const {
    BattleController::NameNeeds(needs);
    needs.Address(RespawnFx);
}

bool CostumeBattleController::OffersAutoMode() const {
    return Game.Player.Progress->IsClearTutorial(eTutorialType::UnlockFarming);
}

eLocalSettingType CostumeBattleController::AutoModeSetting() const {
    return eLocalSettingType::BattleAutoCoordiHouse;
}

// --- Waves ---

// The last part of a second is still a clock: less than one would mean none.
std::optional<float> CostumeBattleController::WaveLimitTime(const BattleWaveData& wave) const {
    // Waves 0 and 1 keep their own limits. After that, 12.5 seconds left stay 12.5 and 0.4 become
    // 1, while a spent clock gives 0, which is still a value and not an empty optional.
    if (!IsReviveWave()) return wave.LimitTime;
    const float left = Waves.BattleWaveLimitRemainTime;
    return left > 0 ? std::max(left, 1.f) : 0;
}

Task<> CostumeBattleController::BetweenWavesAsync() { co_await NextFrame(Fight); }

// --- The boss ---

Vec2 CostumeBattleController::GetSpawnBossPosition(const EnemyRegenData& row) {
    return _bossDiePosition ? *_bossDiePosition : BattleController::GetSpawnBossPosition(row);
}

Task<> CostumeBattleController::ShowBossCutSceneUIAsync(BattleUnitInfo& boss, Scope& scope) {
    if (!IsReviveWave()) co_await BattleController::ShowBossCutSceneUIAsync(boss, scope);
}

Task<> CostumeBattleController::PlaySpawnBossFxAsync(BattleUnitInfo& boss, Scope& scope) {
    if (!IsReviveWave()) co_await BattleController::PlaySpawnBossFxAsync(boss, scope);
}

Task<> CostumeBattleController::WaitForBossSpawnAsync(Scope& scope) {
    co_await Until([this] { return !_isRespawning; }, scope);
}

// No score is counted. The next wave begins while time still stands for the revival.
Task<> CostumeBattleController::LastBossDieAsync(BattleUnitInfo* attacker, BattleUnitInfo& boss, bool,
                                                 Scope& scope) {
    const Guard hidden = HideControls();
    ScopeSlot show;
    Bosses.StopForDeath(boss, show.Renew(scope));
    // Has to be set before PlayRespawnFxAsync starts, as that dereferences it.
    _bossDiePosition = boss.Position();
    if (Bosses.IsLastBossDie) {
        co_await Bosses.ShowDeathAsync(boss, scope);
        Deaths.Remove(attacker, boss);
        co_await NextFrame(scope);  // time stands until the wave has seen it
        co_return;
    }

    Guard closeUp = Camera.CloseUp(boss.Position());
    co_await Bosses.PlayDeathFxAsync(boss, scope);
    Deaths.Remove(attacker, boss);
    const auto goesOn = std::make_shared<Signal<>>();
    // Started but not awaited, so this method can return at the signal while the effect plays on.
    // The close-up moves along with it, or it would end here, and the signal is shared because
    // either side may finish last.
    scope.Start(PlayRespawnFxAsync(std::move(closeUp), goesOn, scope));
    co_await goesOn->Wait(scope);
}

// The effect plays on after time runs again, and keeps the camera until its end.
Task<> CostumeBattleController::PlayRespawnFxAsync(Guard closeUp, std::shared_ptr<Signal<>> goesOn, Scope& scope) {
    const auto hear = [this, goesOn](const std::string& event) {
        if (event == "CLEAR") Spawners.KillAllNormalEnemys();
        if (event == "SHAKE") ShakeCamera(0.3f, 50, 30);
        if (event == "SFX") Game.Sound.PlaySfx("SFX_CodyHouse_Boss_Revive");
        if (event == "FINISHTASK") goesOn->Set();
    };
    _isRespawning = true;
    // Lowers the flag also when the effect is left by an exception. If it stayed up,
    // WaitForBossSpawnAsync would go on waiting.
    const Guard over([this] { _isRespawning = false; });
    co_await Bosses.PlayShowFxAsync(RespawnFx, *_bossDiePosition, hear, scope);
    closeUp.Drop();
    // Covers an effect that ends without a FINISHTASK event, for which LastBossDieAsync would
    // otherwise still wait.
    goesOn->Set();
}

// --- The end ---

// However it has ended, it sounds like a success: the waves are what counts.
Task<std::optional<BattleResult>> CostumeBattleController::SendResultAsync() {
    const auto reply = co_await Result.SendOnce(CS_StageCostumeFinish{
        .StageIndex = GetStageIndex(), .DeckIndex = GetDeckInfo()->Key, .ClearWaveCount = Waves.ClearWave});
    // One cleared wave is enough to count as a success here, and none is not. A reply that isn't
    // accepted yields no result at all.
    if (!co_await Result.AcceptAsync(reply, Waves.ClearWave > 0)) co_return std::nullopt;

    Result.Common.LogNormalStageFinish(GetStageIndex());
    co_return BattleResult{.IsBattleResult = true,
                           .IsBattleFinish = true,
                           .Rewards = Game.Player.Items->ToRewardInfos(reply.RewardInfos),
                           .IsEnableRetry = true};
}
