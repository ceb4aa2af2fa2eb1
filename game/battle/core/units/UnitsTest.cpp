/*
 * Checks the kinds of units in small battles of their own: how their numbers grow and are limited,
 * whose effects reach whom, and what is left after disposal. Most tests give a unit an effect that
 * writes straight into its AbilityBuild, then read the outcome from the abilities or the reactive
 * properties. Where movement or time counts, Run lets the battle play on for some seconds.
 */
#include "game/battle/core/units/BattleFieldOwnerInfo.h"
#include "game/battle/core/units/BattleHeroSummonInfo.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

using enum eAbilityType;

struct AbilityCase {
    eAbilityType Type;
    Decimal Flat, Rate, Expected;
};

void ExpectAbilities(BattleUnitInfo& unit, std::initializer_list<AbilityCase> cases) {
    for (const AbilityCase& it : cases) {
        // Giving the effect is enough to rebuild the unit, so the value can be read at once.
        UpkeepEffect& effect = Give(unit, [&](auto&, AbilityBuild& to) {
            to.Flat(it.Type) += it.Flat;
            to.Rate(it.Type) += it.Rate;
        });
        EXPECT_EQ(unit.GetAbilityValue(it.Type), it.Expected) << EnumName(it.Type) << " + " << it.Flat.Text();
        // Ends before the next case, which must start from the unit's own numbers. The effect also
        // refers to this case and must not outlast the list.
        effect.Dispose();
    }
}

TEST(Units, AHerosAbilitiesGrowAndAreLimited) {
    TestBattle test;
    BattleHeroInfo& hero = test.Hero(PlainActor([](ActorData& row) { row.LvPerMaxHp = 10; }));
    hero.CharacterLevel = 5;
    hero.ExtraAbilityValues[MaxHp] = 7;
    // The row's 10000 grow by 10 for each of 5 levels, and 7 come on top: 10057. Flat shares go in
    // before rates: (10057 + 70) * 1.1 = 11139.7. A minimum attack of 125 stops at the maximum of
    // 100, and no attack falls below 1. The element level comes out whole, from 1 to 50. The
    // critical chance may go below 0.
    ExpectAbilities(hero, {{MaxHp, 0, 0, 10057},
                           {MaxHp, 70, 0.1, 11139.7},
                           {AttackPhysicsMin, 25, 0, 100},
                           {AttackPhysicsMin, -200, 0, 1},
                           {AttackPhysicsMax, -99.7, 0, 1},
                           {ElementLevel, 56.9, 0, 50},
                           {ElementLevel, -0.8, 0, 1},
                           {ElementLevel, 2.9, 0, 3},
                           {MovePower, 0, -3, 0},
                           {CriticalChance, -0.2, 0, -0.2}});
    EXPECT_EQ(hero.MaxHp.Value(), 10057);
    EXPECT_EQ(hero.Hp.Value(), 10010);  // as it was at level 1
}

TEST(Units, RatesReachOnlyAnEnemysAttacksAndPace) {
    TestBattle test;
    BattleSubUnitInfo& enemy = test.Enemy(PlainActor(), {});
    enemy.MaxHPRateCorrectFactor = 0.5;
    enemy.AttackRateCorrectFactor = 0.1;
    enemy.MovePowerRateCorrectFactor = 0.2;
    // The factor from outside and the rate of the effect are added before they multiply: (100 +
    // 100) * (1 + 0.1 + 0.2) = 260, and 30 * (1 + 0.2 + 0.3) = 45. For HP the effect's rate does
    // not count: 10100 * 1.5 = 15150. Unlike a hero's, an enemy's attack may fall to 0.
    ExpectAbilities(enemy, {{MaxHp, 0, 0.2, 15000},
                            {MaxHp, 100, 0, 15150},
                            {AttackPhysicsMin, 100, 0.2, 260},
                            {AttackPhysicsMax, -100, 0, 0},
                            {MovePower, 0, 0.3, 45},
                            {MovePower, 0, -2, 0},
                            {DefensePhysicsRate, -0.3, 0, 0},
                            {CriticalChance, -0.2, 1, -0.2}});
}

TEST(Units, TheBattlePointWeighsAttackAndEndurance) {
    TestBattle test;
    ActorData row = PlainActor();
    row.AttackPhysicsMax = 200;
    row.CriticalChance = 0.5;
    row.CriticalDamage = 1;
    row.ElementLevel = 0;
    row.MaxHp = 1000;
    row.DefensePhysicsRate = row.DefenseMagicalRate = 0.1;
    row.MovePower = 3;
    // Offense is 300 * 0.5 * 1.5 * (1 + 3 / 72) * 0.25 * 100 = 5859.375. HP adds 2000, HP with
    // defense 1000 * 1.1 * 2 = 2200, and pace 3 * 10 = 30. The sum of 10089.375 loses its
    // fraction.
    EXPECT_EQ(test.Enemy(row, {}).GetBattlePoint(), 10089);
}

TEST(Units, TheFieldOwnersEffectsCountForEveryHeroAndNoEnemy) {
    TestBattle test;
    BattleHeroInfo &leader = test.Hero(PlainActor()), &follower = test.Hero(PlainActor());
    BattleUnitInfo& enemy = test.Enemy(PlainActor(), {});
    UpkeepEffect& effect = Give(*test->FieldOwner, [](auto&, AbilityBuild& to) {
        to.Rate(MaxHp) += 0.1;
        to.CorrectAllSkillPeriodTimeRate -= 0.25f;
        to.IsSuperArmor = true;
    });
    // Rebuilt by hand, so that an unchanged enemy proves that the effect passes it by, and not
    // just that its numbers are old.
    enemy.RebuildAbility();
    for (const BattleHeroInfo* hero : {&leader, &follower}) {
        EXPECT_EQ(hero->MaxHp.Value(), 11000);
        EXPECT_EQ(hero->CorrectAllSkillPeriodTimeRate, -0.25f);
        // Rates are handed on to the heroes, but a state of the field owner such as this one is
        // not.
        EXPECT_FALSE(hero->IsSuperArmor.Value());
    }
    EXPECT_EQ(enemy.MaxHp.Value(), 10000);
    effect.Dispose();
    // Nobody rebuilds the follower here: the end of the effect has to reach it by itself.
    EXPECT_EQ(follower.MaxHp.Value(), 10000);
}

TEST(Units, NothingHoldsABossAndOnlyOrdinaryEnemiesAreLured) {
    TestBattle test;
    BattleHeroInfo &hero = test.Hero(PlainActor()), &lure = test.Hero(PlainActor());
    std::vector<BattleSubUnitInfo*> enemies;
    for (const eActorGrade grade : {eActorGrade::None, eActorGrade::Elite, eActorGrade::Boss}) {
        BattleSubUnitInfo& enemy = test.Enemy(PlainActor([=](ActorData& row) { row.ActorGrade = grade; }), {});
        enemy.SetBattleTarget(&hero);
        Give(enemy, [&](auto&, AbilityBuild& to) { to.Aggro = &lure; });
        test.Apply(hero, enemy, EffectData::GetFreezingData(1));
        EXPECT_TRUE(enemy.IsFreezing.Value());
        // A boss does count as frozen, yet it can still move.
        EXPECT_EQ(enemy.IsCantMove.Value(), grade != eActorGrade::Boss);
        EXPECT_EQ(enemy.GetBattleTarget(), grade == eActorGrade::None ? &lure : &hero);
        enemies.push_back(&enemy);
    }
    lure.Dispose();
    // Aggro may still name the disposed lure, so GetBattleTarget has to fall back to the target
    // that was set.
    EXPECT_EQ(enemies[0]->GetBattleTarget(), &hero);
}

TEST(Units, WhoHearsOfARebuildMayEndItsCause) {
    TestBattle test;
    BattleUnitInfo& enemy = test.Enemy(PlainActor(), {});
    const auto thaw = [&](bool isFreezing) {
        // Ends the effect in the midst of the rebuild that it caused, before IsCantMove has been
        // told.
        if (isFreezing) enemy.UpkeepEffects().front()->Dispose();
    };
    enemy.IsFreezing.Subscribe(thaw, enemy.Life);
    EXPECT_EQ(test.Apply(enemy, enemy, EffectData::GetFreezingData(1)), nullptr);
    EXPECT_FALSE(enemy.IsFreezing.Value());
    // The outer rebuild goes on after the inner one and must not bring back the hold of an effect
    // that has ended.
    EXPECT_FALSE(enemy.IsCantMove.Value());
}

TEST(Units, APointWithoutANameIsItsUnitsPlace) {
    TestBattle test;
    const BattleUnitInfo& enemy = test.Enemy({3, 4});
    // A child that really has an empty name, to show that an empty name does not find it.
    enemy.View->Object().AddChild("").SetPosition(Vec2{9, 9});
    EXPECT_EQ(enemy.GetExtraPosition(""), (Vec2{3, 4}));
}

TEST(Units, ADisposedUnitKeepsItsPlaceAndNumbersButNoEffect) {
    TestBattle test;
    BattleUnitInfo& enemy = test.Enemy(PlainActor([](ActorData& row) { row.Height = 2; }), {3, 4});
    const Ref effect = Give(enemy, &HitFactors::IncreaseAttack, 1);
    enemy.WhenTeleport({5, 6});
    enemy.Dispose();
    // A second call must change nothing, above all not the place that was kept.
    enemy.Dispose();
    test.Run(0.1);

    EXPECT_FALSE(effect || enemy.View || enemy.IsAlive());
    // The last place was (5, 6), not the setup position, and half of the height of 2 lies on top.
    EXPECT_EQ(enemy.PositionCenter(), (Vec2{5, 7}));
    EXPECT_EQ(enemy.GetExtraPosition("Attacked"), (Vec2{5, 6}));
    EXPECT_EQ(test.Apply(enemy, enemy, EffectData::GetFreezingData(1)), nullptr);
    BattleUnitInfo& hero = test.Hero(PlainActor());
    // Its numbers are still good for a hit on others, though it takes no new effect itself.
    test.Apply(enemy, hero, Effect(eSkillEffectType::NormalDamage, 1));
    EXPECT_EQ(hero.Hp.Value(), 10000 - 206);
}

TEST(Units, AFollowerCatchesUpAndRests) {
    TestBattle test;
    BattleHeroInfo &leader = test.Hero(PlainActor()), &follower = test.Hero(PlainActor(), {6, 0});
    // The follower starts 6 to the right of the leader, so it walks left and stops short of him.
    follower.FollowHeroInfo = &leader;
    test.Run(5);
    const Vec2 resting = follower.Position();
    EXPECT_GT(resting.X, 0.5f);
    EXPECT_LT(resting.X, 1.5f);
    EXPECT_TRUE(follower.IsLeftDirection);
    test.Run(1);
    // One more second shows that it has come to rest and does not creep on.
    EXPECT_NEAR(follower.Position().X, resting.X, 0.01f);
    EXPECT_EQ(leader.Position(), Vec2{});
}

TEST(Units, AConfusedHeroWalksTheOtherWay) {
    TestBattle test;
    BattleHeroInfo& hero = test.Hero(PlainActor());
    Give(hero, [](auto&, AbilityBuild& to) { to.IsConfusion = true; });
    hero.WhenMovePosition({2, 0}, 0.02f);
    // The way is turned round and brought to length 1.
    EXPECT_EQ(hero.Direction, (Vec2{-1, 0}));
    hero.WhenMovePosition({0, 1}, 0.02f);
    // Turned round this is straight down, which leaves the side as it was.
    EXPECT_TRUE(hero.IsLeftDirection);
    test.Run(0.2);
    EXPECT_LT(hero.Position().X, 0);
}

TEST(Units, ASummonBorrowsFromItsMasterAndGoesWithItsTimeOrItsMaster) {
    TestBattle test;
    // The master is the second hero, so another one is still there when he goes.
    test.Hero(PlainActor());
    BattleHeroInfo& master = test.Hero(PlainActor());
    const auto summon = [&](float upkeepTime) -> BattleUnitInfo& {
        auto& unit = test->NewUnit<BattleHeroSummonInfo>(eUnitType::HeroSummon, master.Data);
        unit.Master = &master;
        unit.UpkeepTime = upkeepTime;
        unit.MaxHPFactor = 3;
        unit.AttackFactor = 1.5;
        // Comes after the master and the factors, since the numbers are built from them.
        unit.FirstBuild();
        return unit;
    };
    // An upkeep time of 0 sets no limit: that summon stays until its master goes.
    BattleUnitInfo &brief = summon(1), &lasting = summon(0);
    EXPECT_EQ(brief.GetAbilityValue(AttackPhysicsMax), 150);
    EXPECT_EQ(brief.GetAbilityValue(MovePower), 30);
    EXPECT_EQ(brief.MaxHp.Value(), 30000);
    // Only the maximum is tripled; the HP it starts with is 10000.
    EXPECT_EQ(brief.Hp.Value(), 10000);

    test.Run(1.1);
    EXPECT_TRUE(brief.IsDisposed());
    EXPECT_FALSE(lasting.IsDisposed());
    master.Dispose();
    test.Run(0.02);
    EXPECT_TRUE(lasting.IsDisposed());
}

}  // namespace
