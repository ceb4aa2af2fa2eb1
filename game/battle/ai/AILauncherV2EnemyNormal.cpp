/*
 * Moves an enemy along its direction in every frame, but turns that direction towards the target
 * only at intervals. Step calls Track when the time has come, and Track first lets Retarget choose
 * the target. The defense variant replaces that choice and starts only if the battle has an object
 * to defend.
 */
#include "game/battle/ai/AILauncherV2EnemyNormal.h"

#include "game/battle/ai/Behaviour.h"

namespace {

constexpr double TrackingInterval = 0.2, ShortInterval = 0.1;
constexpr double FollowDuration = 600;  // after so long it keeps closer track

}  // namespace

void AILauncherV2EnemyNormal::StartLauncher(const SkillContext& it) {
    BattleSubUnitInfo* enemy = it.Owner->AsEnemy();
    if (!enemy) return;
    // The first step is taken at once, so a direction is sought before the frame handler begins.
    Step(*enemy);
    EachFrame(Phase::Update, [this, enemy] { Step(*enemy); }, Life());
}

void AILauncherV2EnemyNormal::Step(BattleSubUnitInfo& enemy) {
    const FrameLoop& frames = FrameLoop::Current();
    // Track returns the seconds until it wants to be called again.
    if (HasCome(_nextTracking, Clock::Game)) _nextTracking = frames.Now(Clock::Game) + Track(enemy);
    enemy.WhenMovePosition(_direction, float(frames.Delta(Clock::Game)));
}

void AILauncherV2EnemyNormal::Retarget(BattleSubUnitInfo& enemy) { TrackMainHero(enemy); }

// Without a target it keeps its way.
double AILauncherV2EnemyNormal::Track(BattleSubUnitInfo& enemy) {
    Retarget(enemy);
    BattleUnitInfo* target = enemy.GetBattleTarget();
    if (!enemy.Battle.IsValidBattleTarget(target)) return ShortInterval;
    _direction = (target->Position() - enemy.Position()).Normalized();
    // Counts only the calls that found a valid target, 0.2 for each. After about 3000 of them the
    // interval drops from 0.2 to 0.1 seconds.
    _tracked += TrackingInterval;
    return _tracked > FollowDuration ? ShortInterval : TrackingInterval;
}

void AILauncherV2DefenseEnemyNormal::StartLauncher(const SkillContext& it) {
    if (it.Battle->GetDefenseObject()) AILauncherV2EnemyNormal::StartLauncher(it);
}

void AILauncherV2DefenseEnemyNormal::Retarget(BattleSubUnitInfo& enemy) {
    // While there is no hero, the target stays as it was.
    if (enemy.Battle.HeroInfo.Value()) enemy.SetBattleTarget(enemy.Battle.GetDefenseObject());
}
