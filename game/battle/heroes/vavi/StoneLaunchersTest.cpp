/*
 * These tests attach stone launchers by their address and check when and from where the stones go,
 * and how the row of crystals follows. Shots are recorded with time, origin and target; crystals
 * are counted by which children of the container are active.
 */
#include "game/testing/TestBattleRows.h"

namespace {

struct StoneSkills : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Vavi = Test.Hero(*Service<ActorTable>().Find(12501));

    SkillLauncher& Learn(const std::string& address) {
        // The address replaces the one in the table's row, so a launcher can be tested without
        // finding the row that names it.
        SkillData row = *Service<SkillTable>().FirstOfGroup(address.contains("Candy") ? 12651 : 12551);
        row.Address = address;
        return *Test.Attach(Vavi, Test.Add(row));
    }
    BattleUnitInfo& Dummy(Vec2 at) { return Test.Enemy(PlainActor(), at); }
};

TEST_F(StoneSkills, AVolleyWaitsForTargetsAndGivesEachOneStone) {
    const SkillLauncher& pebble = Learn("Launcher_Pebble2");  // has four
    Test.Run(2);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
    Dummy({3, 0});
    Dummy({-3, 0});
    // The stones go 0.18 s apart with a wait after both, so the volley lasts about 0.36 s: still
    // on at 0.3 s, over at 0.6 s.
    Test.Run(0.3);
    EXPECT_TRUE(pebble.IsLaunching()) << "it waits after the last shot too";
    Test.Run(0.3);
    EXPECT_FALSE(pebble.IsLaunching());
    ASSERT_EQ(Test.Shots.size(), 2u);
    EXPECT_NE(Test.Shots[0].Target, Test.Shots[1].Target);
    EXPECT_NEAR(Test.Shots[1].Time - Test.Shots[0].Time, 0.18, 0.021);
    for (const auto& shot : Test.Shots) EXPECT_TRUE(shot.From.Near(shot.Target.PositionCenter()));
}

TEST_F(StoneSkills, CrystalsFlyOneByOneToWhereTheTargetStoodAndGatherAgain) {
    const SkillLauncher& candy = Learn("Launcher_RockCandy2");  // five, in 0.6 s
    const SceneObject& container = *FindExtraObject({}, candy.Object(), "Container");
    const auto shown = [&] {
        int count = 0;
        for (const SceneObject& crystal : container.Children()) count += crystal.ActiveSelf();
        return count;
    };
    EXPECT_EQ(shown(), 0);
    Test.Run(2);
    EXPECT_EQ(shown(), 5);

    BattleUnitInfo& enemy = Dummy({5, 0});
    const Vec2 point = enemy.PositionCenter();
    // Five in 0.6 s are 0.12 s apart, so two have gone by now and three are left.
    Test.Run(0.16);
    EXPECT_EQ(shown(), 3);
    // Far out of the way in mid-volley; the last shot must still aim at the old point.
    enemy.WhenTeleport({0, 30});
    ASSERT_TRUE(Test.RunUntil([&] { return !candy.IsLaunching(); }));
    ASSERT_EQ(Test.Shots.size(), 5u);
    EXPECT_EQ(Test.Shots.back().Target, BattleTarget::At(point));

    Test.Run(0.34);
    EXPECT_EQ(shown(), 3);
    Vavi.LookAt({-5, 0});
    Test.Run(0.04);
    // A negative scale in X is the mirroring, which follows her look to the left.
    EXPECT_LT(container.LocalScale().X, 0);
}

}  // namespace
