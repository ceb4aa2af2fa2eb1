/*
 * Checks the price of a hit by changing one thing at a time against a plain hit of 206. Tables of
 * cases feed GetDamage with altered rows, with terms, or with effects on the hero, the enemy and
 * the field owner; further tests watch the element factor, the random draws and the memory taken.
 * The expected numbers hang on the plain actor, whose attack has no spread, so a change to that
 * actor moves many of them.
 */
#include "game/battle/core/hits/Damage.h"

#include "engine/base/TestAllocations.h"
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

using Unit = BattleUnitInfo;
using enum eActorElement;

// A sum starts from 0 and a product from 1, so {0.1, 0.2} gives 0.3 and 1.1 x 1.2 = 1.32. Equal
// shares both count, and a share of -1 makes the whole product 0, whatever stands beside it.
TEST(Factors, AreSummedOrMultiplied) {
    struct Case {
        std::vector<Decimal> Shares;
        Decimal Sum, Product;
    };
    const Case cases[] = {{{}, 0, 1}, {{0.1, 0.2}, 0.3, 1.32}, {{0.1, 0.1}, 0.2, 1.21}, {{0.5, -1, 0.2}, -0.3, 0}};
    TestBattle test;
    for (const Case& it : cases) {
        // A new enemy for each case, since the shares given stay on the unit.
        Unit& unit = test.Enemy(PlainActor(), {});
        for (const Decimal& share : it.Shares) Give(unit, &HitFactors::IncreaseAttack, share);
        EXPECT_EQ(unit.GetHitFactors().IncreaseAttack.GetFactor({unit, unit}), it.Sum);
        EXPECT_EQ(unit.GetHitFactors().IncreaseAttack.GetMultiFactor({unit, unit}), it.Product);
    }
}

// The price is cut at the end, not rounded, and not before: 206.25 gives 206, and twice that,
// 412.5, gives 412. A defence below 0.01 counts as 0.01, which is where the 0.99 of the plain hit
// comes from and why 0.005 changes nothing.
TEST(Damage, FollowsFromTheRows) {
    struct Case {
        const char* Name;
        void (*Change)(ActorData& attacker, ActorData& target, DamageTerms& terms);
        int64_t Damage;
        bool IsCritical = false;
    };
    // clang-format off
    const Case cases[] = {
        {"plain: 100 x 75/72 x 0.99 x 2", [](auto&, auto&, auto&) {}, 206},
        {"advantage", [](auto&, auto& target, auto&) { target.Element = Earth; }, 222},
        {"element levels", [](auto& attacker, auto&, auto&) { attacker.ElementLevel = 34; }, 297},
        {"effect", [](auto&, auto&, auto& terms) { terms.EffectFactor = 2.5; }, 515},
        {"extra", [](auto&, auto&, auto& terms) { terms.ExtraFactor = 1.5; }, 309},
        {"critical", [](auto& attacker, auto&, auto&) { attacker.CriticalChance = 1; }, 412, true},
        {"corrected critical", [](auto&, auto&, auto& terms) { terms = {1, 1, 0.5}; }, 515, true},
        {"least defence", [](auto&, auto& target, auto&) { target.DefensePhysicsRate = 0.005; }, 206},
        {"half defence", [](auto&, auto& target, auto&) { target.DefensePhysicsRate = 0.5; }, 104},
        {"full defence", [](auto&, auto& target, auto&) { target.DefensePhysicsRate = 1; }, 0},
        {"the other defence", [](auto&, auto& target, auto&) { target.DefenseMagicalRate = 1; }, 206},
        {"penetration", [](auto& attacker, auto& target, auto&) {
            // Penetration takes its share off the defence, not off the damage: 0.5 x (1 - 0.4) =
            // 0.3 is left, so 100 x 75/72 x 0.7 x 2 = 145.8.
            attacker.Penetration = 0.4;
            target.DefensePhysicsRate = 0.5;
        }, 145},
        {"magic", [](auto& attacker, auto& target, auto&) {
            attacker.AttackType = eAttackType::Magical;
            // Lowest and highest are set to the same, so the roll stays fixed: 50 x 75/72 x 0.8 x
            // 2 = 83.3.
            attacker.AttackMagicalMin = attacker.AttackMagicalMax = 50;
            target.DefenseMagicalRate = 0.2;
        }, 83}};
    // clang-format on
    TestBattle test;
    for (const Case& it : cases) {
        ActorData attacker = PlainActor(), target = PlainActor();
        DamageTerms terms;
        it.Change(attacker, target, terms);
        const DamageInfo damage = GetDamage({test.Hero(attacker), test.Enemy(target, {})}, terms);
        EXPECT_EQ(damage.Damage, it.Damage) << it.Name;
        EXPECT_EQ(damage.IsCritical, it.IsCritical) << it.Name;
    }
}

// DecreaseAttack of 0.5 takes the place of the least defence of 0.01: 100 x 75/72 x 0.5 x 2 = 104,
// where halving the plain hit would give 103. IncreaseReceiveDamage is summed over both units, so
// 0.5 on the enemy turns 2 into 2.5 and 206.25 into 257.8, whichever of the two attacks.
TEST(Damage, FollowsFromTheEffectsOfBothAndOfTheParty) {
    enum Bearer { Hero, Enemy, Party };
    struct Case {
        Bearer On;
        Factors HitFactors::* Term;  // none: the fixed attack
        Decimal Share;
        int64_t Dealt, Taken;  // by the hero
    };
    const Case cases[] = {{Hero, nullptr, 0.2, 247, 206},
                          {Party, nullptr, 0.2, 247, 206},
                          {Enemy, nullptr, 0.2, 206, 247},
                          {Enemy, &HitFactors::IncreaseAttack, 0.5, 309, 309},
                          {Enemy, &HitFactors::IncreaseReceiveDamage, 0.5, 257, 257},
                          {Party, &HitFactors::IncreaseReceiveDamage, 0.5, 206, 206},
                          {Hero, &HitFactors::DecreaseAttack, 0.5, 206, 104},
                          {Party, &HitFactors::DecreaseAttack, 0.5, 206, 104},
                          {Enemy, &HitFactors::DecreaseAttack, 0.5, 206, 206},
                          {Hero, &HitFactors::CriticalChanceRate, 1, 412, 206},
                          {Enemy, &HitFactors::CriticalChanceRate, 1, 206, 206}};
    TestBattle test;
    Unit* units[] = {&test.Hero(PlainActor()), &test.Enemy(PlainActor(), {}), test->FieldOwner};
    for (const Case& it : cases) {
        // The row's index, so that a failure tells which case it was.
        SCOPED_TRACE(&it - cases);
        const auto fixed = [&](UpkeepEffect&, AbilityBuild& to) { to.FixedAttack += it.Share; };
        UpkeepEffect& effect = it.Term ? Give(*units[it.On], it.Term, it.Share) : Give(*units[it.On], fixed);
        EXPECT_EQ(GetDamage({*units[Hero], *units[Enemy]}).Damage, it.Dealt);
        EXPECT_EQ(GetDamage({*units[Enemy], *units[Hero]}).Damage, it.Taken);
        // Taken off again, or its share would still count in the rows that follow.
        effect.Dispose();
    }
    EXPECT_EQ(GetDamage({*units[Party], *units[Hero]}).Damage, 0);
}

TEST(Damage, EachElementBeatsOneUnlessSomebodyHasPriority) {
    const std::map<eActorElement, eActorElement> beats = {
        {Fire, Earth}, {Earth, Wind}, {Wind, Water}, {Water, Fire}};
    // Even without an advantage the factor is above 1: 75/72, against 81/72 with it.
    const Decimal advantage = 1.125, none = 1 + Decimal(3) / 72;
    TestBattle test;
    const auto make = [&](eActorElement element) -> Unit& {
        return test.Hero(PlainActor([=](ActorData& row) { row.Element = element; }));
    };
    for (const auto& [attacker, beaten] : beats)
        for (const eActorElement target : {Fire, Water, Wind, Earth})
            EXPECT_EQ(GetElementFactor(make(attacker), make(target)), target == beaten ? advantage : none);

    // Priority on one side decides alone: its bearer has the advantage even over the element that
    // beats its own, and is not beaten by it. Where both have it, neither gains.
    Unit &first = make(Earth), &second = make(Earth);
    for (Unit* unit : {&first, &second})
        Give(*unit, [](auto&, AbilityBuild& to) { to.IsPriorityElementType = true; });
    EXPECT_EQ(GetElementFactor(first, make(Fire)), advantage);
    EXPECT_EQ(GetElementFactor(make(Fire), first), none);
    EXPECT_EQ(GetElementFactor(first, second), none);
}

TEST(Damage, DrawsTheRollAndTheCriticalAndOnlyWhereItCanBeTheHighestRoll) {
    TestBattle test;
    // Leaves the roll room below the highest; with no spread the highest roll could not be told
    // from any other.
    Unit& hero = test.Hero(PlainActor([](ActorData& row) { row.AttackPhysicsMin = 1; }));
    Unit& enemy = test.Enemy(PlainActor(), {});
    const auto drawsOfAHit = [&] {
        // The copy starts from the same state, so it replays the draws of the hit until it meets
        // the number drawn right after it. The numbers passed over are the hit's own; the limit of
        // 9 ends a search that finds nothing.
        Random twin = CRandom;
        GetDamage({hero, enemy});
        const float next = CRandom.Range(0.f, 1.f);
        int draws = 0;
        while (draws < 9 && twin.Range(0.f, 1.f) != next) draws++;
        return draws;
    };
    EXPECT_EQ(drawsOfAHit(), 2);
    EXPECT_LT(GetDamage({hero, enemy}).Damage, 206);

    Give(*test->FieldOwner, &HitFactors::MaximizeAttack, 1);
    // A chance of 1 makes the highest roll certain, at the price of a third draw.
    EXPECT_EQ(drawsOfAHit(), 3);
    EXPECT_EQ(GetDamage({hero, enemy}).Damage, 206);
}

// Out of sight: a number or a spark may allocate as it begins.
TEST(Damage, NeitherARebuildNorChoosingNorAHitAllocates) {
    TestBattle test;
    Unit& hero = test.Hero(PlainActor());
    for (int i = 0; i < 30; i++) test.Enemy(PlainActor(), {float(i), 40});
    for (int i = 0; i < 5; i++) Give(hero, &HitFactors::IncreaseAttack, 0.1);
    test.Apply(hero, test->FieldOwner, Effect(eSkillEffectType::CorrectAbilityRateUpkeepEffect, 4, 0.1));
    const SkillData& skill = test.Skill({test.Add(Effect(eSkillEffectType::NormalDamage, 1)).Index});
    // Room made beforehand, or the growth of the list would count as an allocation.
    test.Events.reserve(1000);
    const auto hitAll = [&] {
        test->FieldOwner->RebuildAbility();
        for (Unit* enemy : test->GetTargetsByDistance(hero, 100)) {
            enemy->RebuildAbility();
            test->ApplySkillEffects({&test.Battle(), &hero, &skill}, enemy);
        }
    };
    // The first round may allocate what is then used again; the second is the one measured.
    hitAll();

    const int before = allocations;
    hitAll();
    EXPECT_EQ(allocations - before, 0);
    // 30 enemies in two rounds. Without this, hits that never landed would pass for hits that do
    // not allocate.
    EXPECT_EQ(test.Count(eBattleEvent::Damaged), 60);
}

}  // namespace
