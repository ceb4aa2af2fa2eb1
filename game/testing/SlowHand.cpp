/*
 * Plays a battle by steering the stick from a few simple rules. PlayByHand begins the battle,
 * turns auto mode off and gives PlayOut a callback that looks around once per second of game time.
 * A look may spend the special skill or change the leader, and then sets the stick from a random
 * way or from BestWay, which takes the least harmful of eight points around the hero. The stick
 * keeps its value between looks, so the hero walks on in that direction.
 */
#include "game/testing/SlowHand.h"

#include <algorithm>
#include <array>

#include "engine/base/math/Directions.h"
#include "game/battle/core/units/BattleDropItemInfo.h"
#include "game/battle/view/fx/Indicators.h"

namespace {

constexpr double SecondsBetweenLooks = 1;
constexpr float Errs = 0.4f;
constexpr float Step = 2.5f;  // about as far as a hero comes until the next look
constexpr size_t Ways = 8;

// The ways lie 45 degrees apart, so way 2 points to 90 degrees. The cast comes first, so that
// nothing is cut off by whole number division.
Vec2 WayOf(size_t way) { return DirectionOf(float(way) * 360 / Ways); }

size_t EnemiesWithin(float distance, Vec2 place, const BattleController& battle) {
    return size_t(std::ranges::count_if(battle.EnemyInfos, [=](const BattleUnitInfo* enemy) {
        return (enemy->Position() - place).Length() < distance;
    }));
}

// Tests in the indicator's own space, where a circle is 1 across around its origin and other
// shapes run from 0 to 1 along X and half a unit to each side. The scale of ScaleObject gives the
// real size.
bool IsAnnounced(Vec2 place, BattleController& battle) {
    const auto covers = [place](const IndicatorBase* warning) {
        const Vec2 at = warning->ScaleObject->ToLocal(place).XY();
        if (dynamic_cast<const IndicatorCircle*>(warning)) return at.Length() < 0.5f;
        return at.X > 0 && at.X < 1 && std::abs(at.Y) < 0.5f;
    };
    return std::ranges::any_of(battle.Root().GetAllBelow<IndicatorBase>(), covers);
}

bool HasDrop(Vec2 place, const BattleController& battle) {
    return std::ranges::any_of(battle.DropItemInfos, [place](const BattleDropItemInfo* drop) {
        return (drop->Position() - place).Length() < Step;
    });
}

float DistanceToEnemies(Vec2 place, const BattleController& battle) {
    // Also the answer when there are no enemies. HarmAt then adds 96 to each place alike, which
    // leaves the choice between them open to its other terms.
    float least = 100;
    for (const BattleUnitInfo* enemy : battle.EnemyInfos)
        least = std::min(least, (enemy->Position() - place).Length());
    return least;
}

// Counted in enemies who stand there. Whoever runs out of reach of her own skills never ends a battle.
float HarmAt(Vec2 place, BattleController& battle) {
    // With two enemies close by and a drop, a place scores 2 - 3 = -1. With the nearest enemy 9
    // away it scores 9 - 4 = 5, and a bell 8 away adds 5 * (8 - 6) = 10.
    constexpr float warning = 20, wall = 100, drop = 3, nearBell = 6, farFromBell = 5, reach = 4;
    auto harm = float(EnemiesWithin(Step, place, battle));
    harm += std::max(0.f, DistanceToEnemies(place, battle) - reach);
    if (IsAnnounced(place, battle)) harm += warning;
    if (!battle.IsMapInsidePos(place)) harm += wall;
    if (HasDrop(place, battle)) harm -= drop;
    if (const BattleUnitInfo* bell = battle.GetDefenseObject())
        harm += farFromBell * std::max(0.f, (bell->Position() - place).Length() - nearBell);
    return harm;
}

}  // namespace

bool SlowHand::PlayByHand(const BattleOrder& order, uint64_t seed) {
    Begin(order, seed);
    Battle().Control.SetAutoMode(false);
    Random chance(seed);
    double nextLook = 0;
    const bool isWon = PlayOut([&] {
        if (!HasCome(nextLook, Clock::Game)) return;
        // Counted from now and not from the time that was due, so a long frame delays the looks
        // and doesn't bunch them.
        nextLook = FrameLoop::Current().Now(Clock::Game) + SecondsBetweenLooks;
        Look(chance);
    });
    // Screens outlast the battle, so a stick left pushed would carry over into the next one.
    Screens.Stick = Vec2{};
    return isWon;
}

void SlowHand::Look(Random& chance) {
    constexpr size_t crowd = 15;
    constexpr float reach = 5, low = 0.4f;
    BattleHeroInfo& leader = *Battle().HeroInfo.Value();
    if (!Battle().Bosses.BossInfos.empty() || EnemiesWithin(reach, leader.Position(), Battle()) >= crowd)
        Battle().UseSpecialSkill(leader);
    // Below 400 of 1000 HP it takes the first hero with more HP whom the battle accepts, not the
    // healthiest. BestWay reads the leader anew, so it starts from the new one.
    if (float(leader.Hp) < low * float(leader.MaxHp))
        for (BattleUnitInfo* next : Battle().HeroInfos)
            if (next->Hp > leader.Hp.Value() && Battle().ChangeMainHero(*next->AsHero())) break;
    // Drawn even when BestWay decides, so each look makes the same two draws. A random way may
    // also happen to be the best.
    const size_t any = size_t(chance.Range(0, int32_t(Ways)));
    Screens.Stick = chance.Chance(Errs) ? WayOf(any) : BestWay();
}

Vec2 SlowHand::BestWay() const {
    const Vec2 here = Battle().HeroInfo.Value()->Position();
    std::array<float, Ways> harm;
    for (size_t way = 0; way < Ways; way++) harm[way] = HarmAt(here + WayOf(way) * Step, Battle());
    // On a tie the lowest way wins. Standing still is not among the choices.
    return WayOf(size_t(std::ranges::min_element(harm) - harm.begin()));
}
