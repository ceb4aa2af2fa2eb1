/*
 * Plays the main hero while auto play is active. RunOrStop ends the running loop and starts a new
 * one if the conditions hold; a pause, a restart and a change of IsActiveAuto lead to it. The loop
 * makes one decision at a time and waits until its move or rest is over. Where to flee comes from
 * weights for eight sectors around the hero, first gathered and then spread to the neighbours. A
 * touch breaks off a move and holds back new decisions for a while.
 */
#include "game/battle/ai/PlayerAutoAILauncher.h"

#include "engine/base/Log.h"
#include "engine/base/math/Directions.h"
#include "game/battle/core/CommonBattleController.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/core/CRandom.h"

namespace {

constexpr float MaxDistance = 3.5f;  // an enemy so near is engaged
constexpr float MinDistance = 1.5f;  // and so near, too close
constexpr float MoveDistance = 1;
constexpr float DropItemSearchDistance = 3.5f;
constexpr double AutoReactiveTime = 1;  // after the player's last touch
constexpr double RestSeconds = 0.3;
constexpr double LongestMove = 2;  // a hero who is held or hemmed in thinks again

// Also the threshold from which GetSpreadWeights takes a weight for the edge of the map.
constexpr int32_t OffMap = 10000;
constexpr float SectorWidth = 360.f / std::tuple_size_v<PlayerAutoAILauncher::Weights>;

// Aims through the middle of the sector: sector 0 spans 0 to 45 degrees and is entered at 22.5.
Vec2 StepInto(size_t sector, const BattleUnitInfo& hero) {
    return hero.Position() + DirectionOf((float(sector) + 0.5f) * SectorWidth) * MoveDistance;
}

int32_t ThreatOf(const BattleUnitInfo& enemy) {
    const eActorGrade grade = enemy.Data->ActorGrade;
    return grade == eActorGrade::Boss ? 1000 : grade == eActorGrade::Elite ? 10 : 1;
}

// Of those who may take the lead from a hurt hero, the one with the most HP, if that is more.
BattleHeroInfo* HealthierThan(BattleHeroInfo& leader) {
    // A leader at full health stays, even if another hero has more HP.
    if (leader.Hp >= leader.MaxHp.Value()) return nullptr;
    BattleHeroInfo* best = &leader;
    for (BattleUnitInfo* unit : leader.Battle.HeroInfos)
        if (BattleHeroInfo* hero = unit->AsHero(); hero && hero->Hp > best->Hp.Value())
            if (HasCome(hero->ChangeOnOffCoolTime, Clock::Game)) best = hero;
    return best == &leader ? nullptr : best;
}

const BattleUnitInfo* NearestDrop(const BattleUnitInfo& hero) {
    const BattleUnitInfo* nearest = nullptr;
    // Starts as the search radius and shrinks to each nearer drop, so one comparison checks both
    // range and rank.
    float least = DropItemSearchDistance;
    for (const BattleDropItemInfo* drop : hero.Battle.DropItemInfos) {
        const float distance = (drop->Position() - hero.Position()).Length();
        if (distance > least) continue;
        nearest = drop;
        least = distance;
    }
    return nearest;
}

// Against a crowd on one side. The edge of the map weighs as much, so beside it any enemy will do.
bool IsWorthTheUltimate(const BattleHeroInfo& hero) {
    constexpr float reach = 5;
    // It takes more than this in a single sector: a boss (1000) or three elites (30) will do, two
    // elites (20) won't.
    constexpr int32_t crowd = 20;
    return hero.Battle.IsUsableSpecialSkill(hero) &&
           std::ranges::max(PlayerAutoAILauncher::GetAvoidDirectionWeights(hero, reach)) > crowd;
}

}  // namespace

PlayerAutoAILauncher::Weights PlayerAutoAILauncher::GetAvoidDirectionWeights(const BattleUnitInfo& hero,
                                                                             float distance) {
    Weights weights{};
    for (size_t sector = 0; sector < weights.size(); sector++)
        if (!hero.Battle.IsMapInsidePos(StepInto(sector, hero))) weights[sector] = OffMap;
    // Enemies add to what the edge has already set. The modulo folds a full turn back: 360 / 45 is
    // 8, and 8 % 8 is sector 0.
    for (const BattleUnitInfo* enemy : hero.Battle.EnemyInfos)
        if (const Vec2 way = enemy->Position() - hero.Position(); way.Length() <= distance)
            weights[size_t(AngleOf(way) / SectorWidth) % weights.size()] += ThreatOf(*enemy);
    return weights;
}

PlayerAutoAILauncher::Weights PlayerAutoAILauncher::GetSpreadWeights(const Weights& input) {
    // Shares are read from the input and added to the copy, so a share isn't spread again.
    Weights spread = input;
    const size_t count = input.size();
    for (size_t sector = 0; sector < count; sector++) {
        // The edge keeps its weight to itself. Otherwise its neighbours would get 5000 each and
        // look blocked too.
        if (input[sector] >= OffMap) continue;
        // Reaches three sectors to each side, so the opposite one gets nothing. The shift rounds
        // down: an elite's 10 gives 5, 2 and 1, a lone ordinary enemy's 1 gives nothing.
        for (size_t away = 1; away < count / 2; away++) {
            spread[(sector + away) % count] += input[sector] >> away;
            spread[(sector + count - away) % count] += input[sector] >> away;
        }
    }
    return spread;
}

void PlayerAutoAILauncher::StartLauncher(const SkillContext& it) {
    if (it.Battle->IsReal()) it.Battle->IsActiveAuto.Subscribe([this](bool) { RunOrStop(); }, Life());
}

void PlayerAutoAILauncher::RunOrStop() {
    // Renewed before the conditions are checked, so two loops never run side by side, and a call
    // with a condition unmet just stops the play.
    Scope& scope = _playing.Renew(Life());
    _yieldsUntil = 0;
    if (IsStartLauncher() && !IsStopLauncher() && Context.Battle->IsActiveAuto) scope.Start(PlayAsync(scope));
}

// An error costs one decision, not the whole lesson.
Task<> PlayerAutoAILauncher::PlayAsync(Scope& scope) {
    const CommonBattleController& battle = *Context.Battle;
    while (true) {
        BattleHeroInfo* hero = battle.HeroInfo;
        // YieldsToPlayer comes last and also writes IsSemiStopAuto, which therefore stays as it
        // was while there is no hero or moves are blocked.
        if (hero && !hero->IsDisposed() && !battle.IsMoveBlocked() && !YieldsToPlayer()) {
            const auto outcome = co_await ::Settle(DecideAsync(*hero, scope));
            if (outcome.Error) ReportError(outcome.Error);
        }
        // A decision may end without waiting for anything. Without this frame the loop would then
        // never give back control.
        co_await NextFrame(scope);
    }
}

bool PlayerAutoAILauncher::YieldsToPlayer() {
    CommonBattleController& battle = *Context.Battle;
    // Moved on in each round with a finger down, so the second counts from the last such round.
    if (battle.IsTouch) _yieldsUntil = FrameLoop::Current().Now(Clock::Game) + AutoReactiveTime;
    battle.IsSemiStopAuto = !HasCome(_yieldsUntil, Clock::Game);
    return battle.IsSemiStopAuto;
}

// The first branch that applies wins. With no enemy within 3.5, one within 7 is approached by a
// step of 1, and beyond 7 the hero stands still; drops are not fetched in either case. With one
// within 3.5, the ultimate comes before backing off from an enemy within 1.5, and a drop comes
// last. If UseSpecialSkill refuses, the later branches are still tried.
Task<> PlayerAutoAILauncher::DecideAsync(BattleHeroInfo& hero, Scope& scope) {
    CommonBattleController& battle = hero.Battle;
    if (BattleHeroInfo* next = HealthierThan(hero)) {
        battle.ChangeMainHero(*next);
        co_await Frames(2, scope);
    } else if (!battle.GetNearestTarget(hero, MaxDistance)) {
        if (const BattleUnitInfo* enemy = battle.GetNearestTarget(hero, 2 * MaxDistance))
            co_await MoveToAsync(hero, enemy->Position(), MoveDistance, scope);
    } else if (IsWorthTheUltimate(hero) && battle.UseSpecialSkill(hero)) {
        co_await Delay(RestSeconds, Clock::Game, scope);
    } else if (battle.GetNearestTarget(hero, MinDistance)) {
        co_await MoveToAsync(hero, StepInto(SafestSector(hero), hero), MoveDistance, scope);
    } else if (const BattleUnitInfo* drop = NearestDrop(hero)) {
        // Walks the whole distance to the drop in one move, where the other branches go only 1.
        co_await MoveToAsync(hero, drop->Position(), (drop->Position() - hero.Position()).Length(), scope);
        co_await Delay(RestSeconds, Clock::Game, scope);
    }
}

// It keeps its way for as long as that is nearly the best.
size_t PlayerAutoAILauncher::SafestSector(const BattleHeroInfo& hero) {
    const Weights weights = GetSpreadWeights(GetAvoidDirectionWeights(hero, MaxDistance - MinDistance));
    const int32_t least = std::ranges::min(weights);
    // With the least at 0, a last way that weighs 1 is kept and one of 2 is given up. Without this
    // the hero could turn back and forth between sectors of nearly equal weight.
    if (_lastSector && weights[*_lastSector] - least <= 1) return *_lastSector;

    std::vector<size_t> safest;
    for (size_t sector = 0; sector < weights.size(); sector++)
        if (weights[sector] == least) safest.push_back(sector);
    return *(_lastSector = CRandom.GetRandom(safest));
}

Task<> PlayerAutoAILauncher::MoveToAsync(BattleHeroInfo& hero, Vec2 target, float distance, Scope& scope) {
    const CommonBattleController& battle = hero.Battle;
    const FrameLoop& frames = FrameLoop::Current();
    // Fixed at the start: the move doesn't follow a target that walks on.
    const Vec2 origin = hero.Position(), direction = (target - origin).Normalized();
    const double deadline = frames.Now(Clock::Game) + LongestMove;
    const auto mayGoOn = [&] {
        // The swap of the main hero also ends the move, as does a finger in the middle of it.
        return hero.IsMainHero && !battle.IsTouch && !battle.IsMoveBlocked() && !HasCome(deadline, Clock::Game);
    };
    // Makes at least one physics step. The way is measured from the real position, so a blocked
    // hero makes no progress and the deadline ends the move. The direction has length 1, so the
    // map is checked a whole unit ahead.
    do {
        hero.WhenMovePosition(direction, float(frames.PhysicsStep));
        co_await NextPhysicsStep(scope);
    } while (mayGoOn() && (hero.Position() - origin).Length() < distance &&
             battle.IsMapInsidePos(hero.Position() + direction));
}
