/*
 * Tries three of Rezuzedor's skills with rows from the skill table, by watching which shots
 * appear, when and on whom. Learn attaches a skill to the hero, and the enemies that a test adds,
 * hits or kills decide what it does.
 */
#include "game/testing/TestBattleRows.h"

namespace {

struct Gadgets : testing::Test {
    static constexpr int32_t ScrapMagnet = 10701, BottleRockets = 10751, Backfire = 70012;
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero(*Service<ActorTable>().Find(10501));

    SkillLauncher& Learn(int32_t group, const std::string& level = "") {
        // A copy, since the table's own row must stay as it is when the level is added to the
        // address.
        auto row = std::make_shared<SkillData>(*Service<SkillTable>().FirstOfGroup(group));
        row->Address += level;
        return *Test.Attach(Hero, Hero.Keep(row));
    }
};

TEST_F(Gadgets, TheMagnetWaitsForATargetAndJoltsThePartyWhenItIsOver) {
    const BattleHeroInfo& mate = Test.HeroAt({-1, 0});
    Learn(ScrapMagnet);
    Test.Run(2);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);

    Test.Enemy(PlainActor(), {3, 0});
    Test.Run(1);
    ASSERT_EQ(Test.Shots.size(), 1u);
    EXPECT_TRUE(mate.UpkeepEffects().empty());
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots[0].Missile; }));
    Test.Run(0.05);
    // The magnet itself, and one more missile for each of the two heroes.
    EXPECT_EQ(Test.Shots.size(), 3u);
    EXPECT_EQ(mate.UpkeepEffects().size(), 1u);
    EXPECT_EQ(Hero.UpkeepEffects().size(), 1u);
}

TEST_F(Gadgets, RocketsWithoutATargetAreSkippedButNotTheLaunchPad) {
    BattleUnitInfo& enemy = Test.Enemy(PlainActor(), {3, 0});
    const SkillLauncher& rockets = Learn(BottleRockets, "3");
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Shots.size() == 2; }));
    EXPECT_NEAR(Test.Shots[1].Time - Test.Shots[0].Time, 0.11, 0.03);
    Test->Die(nullptr, enemy, {});
    // Just the second shot's delay of about 0.11 seconds is left to wait for, as shots without a
    // target are skipped without one.
    Test.Run(0.15);
    EXPECT_FALSE(rockets.IsLaunching());
    ASSERT_EQ(Test.Shots.size(), 3u);
    EXPECT_EQ(Test.Shots[2].Target, BattleTarget(Hero));
}

TEST_F(Gadgets, TheCooldownOfABackfireBeginsWhenItsBlastIsOver) {
    BattleUnitInfo& enemy = Test.Enemy(PlainActor(), {3, 0});
    Learn(Backfire);
    // The 200 frames last 4 seconds and the shots are 3.05 apart, so a critical hit in every frame
    // yields two; a third would need 6.1.
    for (int frame = 0; frame < 200; frame++) {
        Test->Attack(&Hero, enemy, {.Damage = 1, .IsCritical = true});
        Test.Run(0.02);
    }
    ASSERT_EQ(Test.Shots.size(), 2u);
    EXPECT_EQ(Test.Shots[0].From, enemy.PositionCenter());
    EXPECT_NEAR(Test.Shots[1].Time - Test.Shots[0].Time, 0.85 + 2.2, 0.1);
}

}  // namespace
