#include "game/battle/ai/AILauncherV2EnemyNormal.h"

#include "game/battle/core/CommonBattleController.h"

namespace {

constexpr double TrackingInterval = 0.2, ShortInterval = 0.1;
constexpr double FollowDuration = 600;  // after so long it keeps closer track

// So far beyond the screen that the battle should bring it back.
bool HasStrayed(const BattleUnitInfo& enemy, const BattleUnitInfo& target) {
    constexpr float margin = 2;
    const Rect seen = enemy.Battle.Seen();
    const float limit = std::max(seen.Width, seen.Height) / 2 + margin;
    const Vec2 way = target.Position() - enemy.Position();
    return std::abs(way.X) >= limit || std::abs(way.Y) >= limit;
}

}  // namespace

void AILauncherV2EnemyNormal::StartLauncher(const SkillContext& it) {
    BattleSubUnitInfo* enemy = it.Owner->AsEnemy();
    if (!enemy) return;
    Step(*enemy);
    EachFrame(Phase::Update, [this, enemy] { Step(*enemy); }, Life());
}

void AILauncherV2EnemyNormal::Step(BattleSubUnitInfo& enemy) {
    const FrameLoop& frames = FrameLoop::Current();
    if (HasCome(_nextTracking, Clock::Game)) _nextTracking = frames.Now(Clock::Game) + Track(enemy);
    enemy.WhenMovePosition(_direction, float(frames.Delta(Clock::Game)));
}

void AILauncherV2EnemyNormal::Retarget(BattleSubUnitInfo& enemy) {
    BattleUnitInfo* hero = enemy.Battle.HeroInfo.Value();
    if (!hero) return;
    enemy.SetBattleTarget(hero);
    if (enemy.UnitType == eUnitType::Enemy && HasStrayed(enemy, *enemy.GetBattleTarget()))
        enemy.Battle.RequestReposition(enemy);
}

// Without a target it keeps its way.
double AILauncherV2EnemyNormal::Track(BattleSubUnitInfo& enemy) {
    Retarget(enemy);
    BattleUnitInfo* target = enemy.GetBattleTarget();
    if (!enemy.Battle.IsValidBattleTarget(target)) return ShortInterval;
    _direction = (target->Position() - enemy.Position()).Normalized();
    _tracked += TrackingInterval;
    return _tracked > FollowDuration ? ShortInterval : TrackingInterval;
}
