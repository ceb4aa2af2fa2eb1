/*
 * Holds the steps that the states of the AI kinds share: playing a state, settling on a target,
 * moving and using a skill. Moves are tied to a Scope, in which they register work for each frame
 * or wait, so a caller stops one by ending the scope. A state's answer comes back through
 * PlayStateAsync, which turns an error into a logged false.
 */
#include "game/battle/ai/Behaviour.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/SkillLauncher.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/battle/launcher/aim/Aiming.h"
#include "game/core/CRandom.h"
#include "game/data/TextTable.h"

namespace {

// So far beyond the screen that the battle should bring it back.
bool HasStrayed(const BattleUnitInfo& enemy, const BattleUnitInfo& target) {
    constexpr float margin = 2;
    const Rect seen = enemy.Battle.Seen();
    // Half the longer side serves both axes: a view of 10 by 20 gives a limit of 12 sideways too.
    // Reaching it on one axis is enough.
    const float limit = std::max(seen.Width, seen.Height) / 2 + margin;
    const Vec2 way = target.Position() - enemy.Position();
    return std::abs(way.X) >= limit || std::abs(way.Y) >= limit;
}

// The first match in the order of Launchers() wins. Without an index any usable one will do.
SkillLauncher* FindUsableLauncher(const BattleUnitInfo& owner, std::optional<int32_t> skillIndex) {
    for (SkillLauncher* launcher : owner.Launchers())
        if ((!skillIndex || launcher->Context.Skill->Index == *skillIndex) && launcher->IsManualUsable())
            return launcher;
    return nullptr;
}

}  // namespace

// --- Groups ---

Task<bool> PlayStateAsync(std::function<Task<bool>(Scope&)> state, Scope& life) {
    ScopeSlot play;
    bool isDone = false;
    try {
        isDone = co_await state(play.Renew(life));
    } catch (...) {
        ReportError(std::current_exception());
    }
    // The catch above takes a cancellation as well. Without this throw the caller would go on to
    // its next state although its life is over.
    if (life.Ended()) throw Cancelled();
    co_return isDone;
}

void FitWeights(const SkillContext& it, std::vector<int32_t>& weights, size_t states) {
    if (weights.size() == states) return;
    LogError(Format("{0} has a group whose weights and states differ in number", it.Launcher->Object().Name()));
    // For two states [0] becomes [0, 1], which draws only the second.
    weights.resize(states, 1);
}

void SayEnterMent(const SkillContext& it, const std::string& key) {
    if (!key.empty()) it.Battle->ShowMentUI(*it.Owner, TextTable::Get(key), Clock::Game);
}

// --- Targets ---

bool HasMainHero(const SkillContext& it) {
    const BattleHeroInfo* hero = it.Battle->HeroInfo;
    return hero && !hero->IsDisposed();
}

BattleUnitInfo* BattleTargetOf(const BattleUnitInfo& unit) {
    return unit.AsEnemy() ? unit.AsEnemy()->GetBattleTarget() : nullptr;
}

void ChooseBattleTarget(const SkillContext& it) {
    BattleSubUnitInfo* enemy = it.Owner->AsEnemy();
    if (!enemy) return;
    enemy->SetBattleTarget(it.Battle->HeroInfo.Value());
    // Who has drawn the enemy on itself comes first there, and stays its choice when that is over.
    enemy->SetBattleTarget(enemy->GetBattleTarget());
}

void TrackMainHero(BattleUnitInfo& unit) {
    BattleSubUnitInfo* enemy = unit.AsEnemy();
    BattleUnitInfo* hero = unit.Battle.HeroInfo.Value();
    if (!enemy || !hero) return;
    enemy->SetBattleTarget(hero);
    // Measured to the target that the getter answers, which need not be the hero just set.
    if (unit.UnitType == eUnitType::Enemy && HasStrayed(unit, *enemy->GetBattleTarget()))
        unit.Battle.RequestReposition(unit);
}

// --- Moves ---

void Walk(BattleUnitInfo& unit, std::function<Vec2()> direction, Scope& scope) {
    // The direction is normalized, so its length doesn't change the speed. The unit is held by
    // reference and has to outlive the scope.
    const auto step = [&unit, direction = std::move(direction)] {
        unit.WhenMovePosition(direction().Normalized(), float(FrameLoop::Current().Delta(Clock::Game)));
    };
    EachFrame(Phase::Update, step, scope);
    scope.WhenEnds([&unit] { unit.WhenMoveStop(); });
}

// The way is drawn once, so the unit keeps a straight line. The walk belongs to the scope and not
// to the delay: it goes on after the return until the caller ends the scope.
Task<> WanderAsync(BattleUnitInfo& unit, float seconds, Scope& scope) {
    const Vec2 way = DirectionOf(CRandom.Range(0.f, 360.f));
    Walk(unit, [way] { return way; }, scope);
    co_await Delay(seconds, Clock::Game, scope);
}

void TeleportNearTarget(const SkillContext& it, float minDistance, float maxDistance) {
    ChooseBattleTarget(it);
    const BattleUnitInfo* target = BattleTargetOf(*it.Owner);
    if (!target) return;
    const auto place = RandomFreePoint(target->Position(), {minDistance, maxDistance, 0, 360}, it.Battle);
    // Without a free place the teleport still happens, onto the spot where the unit stands.
    it.Owner->WhenTeleport(place.value_or(it.Owner->Position()));
}

Task<> UntilFewEnemiesAsync(SkillContext it, int32_t count, Scope& scope) {
    const auto isOther = [&it](const BattleUnitInfo* enemy) { return enemy != it.Owner && !enemy->IsDisposed(); };
    // Waits before it counts, so it takes a second even if few enough are left from the start.
    do {
        co_await Delay(1, Clock::Game, scope);
    } while (std::ranges::count_if(it.Battle->EnemyInfos, isOther) > count);
}

Task<bool> SkillUse::UseAsync(SkillContext it, int32_t skillIndex, Scope& scope) const {
    SkillLauncher* launcher =
        FindUsableLauncher(*it.Owner, SkillIndexAutoDetect ? std::nullopt : std::optional(skillIndex));
    if (!launcher) co_return true;

    const auto trace = [owner = it.Owner] {
        if (const BattleUnitInfo* target = BattleTargetOf(*owner)) owner->LookAt(target->Position());
    };
    if (TargetTrace) EachFrame(Phase::Update, trace, scope);
    // Started beside the skill and not awaited, so the skill doesn't wait for the clip. Like the
    // facing above, it is bound to the scope.
    if (IsStartAnimation) scope.Start(it.Owner->PlayAnimationAsync({.Clip = StartAnimationName}, scope));
    co_return co_await launcher->ManualUseAsync(scope);
}
