#pragma once

#include "game/battle/core/CommonBattleController.h"
#include "game/core/LimitedPool.h"

class WUIBattleWorldCanvas;
class WUIDamageView;

// A battle that shows its numbers, speech bubbles and effects.
class VisibleBattleController : public CommonBattleController {
public:
    static constexpr const char* DeathFx = "FX_EnemyDie";

    explicit VisibleBattleController(Services& services);
    ~VisibleBattleController() override;

    void ShowDamageUI(Vec2 position, DamageInfo damage, bool isHeroAttacked) override;
    void ShowRecoveryUI(Vec2 position, int64_t recovery) override;
    void ShowManaUI(Vec2 position, int32_t percent) override;
    void ReleaseAllDamageUI() override;  // and speech bubbles: where time stops, both would hang in front
    using CommonBattleController::ShowMentUI;
    void ShowMentUI(BattleUnitInfo& unit, const std::string& ment, float seconds, Clock clock) override;
    SceneObject* PlayFx(std::string_view address, Vec2 position, Clock clock = Clock::Game) override;
    void ShowHitFx(const BattleUnitInfo& attacker, const BattleUnitInfo& target,
                   const EffectData& effect) override;
    SceneObject* ShowUpkeepFx(BattleUnitInfo& unit, const EffectData& effect) override;

protected:
    // In the battle's scene: the world canvas with its numbers and bubbles, the sparks of hits, the puffs of the
    // dead.
    Task<> ReadyDisplayAsync(Scope& scope);

private:
    bool Sees(Vec2 position) const { return !Life.Ended() && Seen().Contains(position); }
    WUIDamageView* RentNumber(LimitedPool& pool, Vec2 position);
    void CountUpkeepFx(const std::string& address, SceneObject& fx);

    Ref<WUIBattleWorldCanvas> _worldCanvas;
    LimitedPool _numbers, _criticalNumbers, _deathFxs;
    std::map<std::string, std::vector<Ref<SceneObject>>> _upkeepFxs;  // by address, the oldest first
    double _nextHitFxTime = 0;
};
