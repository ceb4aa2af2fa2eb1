/*
 * Attaches one penalty skill to the battle's field owner and reads hit points to see whom it
 * strikes, by how much, and that a change of main hero and a detach both take effect.
 */
#include "game/battle/core/bases/FXPlayer.h"
#include "game/testing/TestBattle.h"

TEST(MonsterLimiterLauncher, SticksToTheMainHeroAndTakesATenthAtEachStrikeUntilItIsSentAway) {
    TestBattle test;
    ActorData row = TestBattle::HeroRow();
    row.MaxHp = 12345;
    BattleHeroInfo &first = test.Hero(row), &second = test.HeroAt({5, 0});
    const SkillData& penalty = *Service<SkillTable>().Find(100001);
    const Ref monitor = test.Attach(*test->FieldOwner, penalty);
    ASSERT_TRUE(monitor);
    test.Run(2.2);
    EXPECT_EQ(first.Hp.Value(), 12345) << "the clip decides when it lands";
    test.Run(0.5);
    // The tenth is cut to a whole number: 12345 / 10 gives 1234.
    EXPECT_EQ(first.Hp.Value(), 12345 - 1234);
    EXPECT_EQ(test->Root().GetAllBelow<FXPlayer>().size(), 1u) << "its spark, which is also heard";

    test->ChangeMainHero(second);
    test.Run(2);
    EXPECT_EQ(monitor->Object().Position().XY(), second.Position());
    EXPECT_EQ(second.Hp.Value(), 900);

    test->DetachSkill(*test->FieldOwner, penalty);
    test.Run(3);
    // Unchanged after three seconds, so detaching ended the strikes.
    EXPECT_EQ(second.Hp.Value(), 900);
}
