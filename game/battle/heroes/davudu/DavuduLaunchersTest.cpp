/*
 * Plays Davudu's skills in a simulated battle and judges them by the shots recorded, the events
 * counted and the effects lying on the heroes. A test learns a skill by its group, places enemies
 * or changes the leader, lets time run and reads what came of it. Where it matters what a skill
 * does without an enemy, that is looked at before the dummy is placed.
 */
#include "engine/base/math/Directions.h"
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/view/weapons/WeaponControls.h"
#include "game/testing/TestHeroSkills.h"

namespace {

struct DavuduSkills : HeroSkillsTest<12001> {
    static constexpr int32_t QuietArrow = 12051, WindFromTheLeft = 12101, Windfall = 12151, GhostBow = 12201,
                             Bait = 12251, LastApple = 12421, Grade2 = 12471, Grade4 = 12481, Grade5 = 12486;

    // Counts from the shots there are at the call, so a second call waits for a new one. False if
    // none comes within 10 s.
    bool UntilShot() {
        const size_t before = Test.Shots.size();
        return Test.RunUntil([&] { return Test.Shots.size() > before; }, 10);
    }
    // Turns the anchor's angle into a direction, so a test compares X and Y however the angle
    // wraps.
    Vec2 BowPoints() const {
        return DirectionOf(Hero.GetExtraControlView<DavuduWeaponController>()->TrAnchorWeapon->LocalEuler().Z);
    }
};

TEST_F(DavuduSkills, TheBowShootsAheadOrAtItsTargetAndThenFollowsHimAgain) {
    const SkillLauncher& launcher = Learn(QuietArrow);
    Hero.Direction = {-1, 0};
    ASSERT_TRUE(UntilShot());
    EXPECT_NEAR(Test.Shots.back().Direction.X, -1, 0.01);

    Dummy({0, 6});
    ASSERT_TRUE(UntilShot());
    EXPECT_NEAR(Test.Shots.back().Direction.Y, 1, 0.01);
    EXPECT_NEAR(BowPoints().Y, 1, 0.01);
    EXPECT_TRUE(Hero.GetUseWeaponStatus());

    RunWhileItFires(launcher);
    Test.Run(0.7);
    EXPECT_LT(BowPoints().X, -0.9);
}

TEST_F(DavuduSkills, WithoutABowNothingIsShotAndTheCooldownBeginsAnew) {
    const SkillLauncher& launcher = Learn(Other, QuietArrow);
    Test.Run(0.5);
    EXPECT_TRUE(Test.Shots.empty());
    EXPECT_LT(launcher.Cooldown(), 0.5f);
}

TEST_F(DavuduSkills, OnlyAnArrowThatReachesSomebodyBecomesAGustAndOnlyThatHits) {
    Learn(WindFromTheLeft);
    Test.Run(2);
    EXPECT_EQ(Test.Shots.size(), 1u);

    const BattleUnitInfo& enemy = Dummy({4, 0});
    Test.Run(1.2);
    ASSERT_EQ(ShotsOf("Missile_Gust").size(), 1u);
    EXPECT_LT((ShotsOf("Missile_Gust")[0].From - enemy.PositionCenter()).Length(), 1.2);
    EXPECT_EQ(Hits(), 1);
}

TEST_F(DavuduSkills, TheWindfallLandsAtItsDistanceHoweverFarTheTargetIs) {
    Learn(Windfall);
    Dummy({7, 0});
    ASSERT_TRUE(UntilShot());
    EXPECT_NEAR((Test.Shots.back().Target.Position() - Hero.GetWeaponExtraPosition("Fire")).Length(), 1.7, 0.05);
}

TEST_F(DavuduSkills, TheGhostBowWaitsForATargetAndSendsAllVolleysOfAClipOneWay) {
    SkillData skill = *Service<SkillTable>().FirstOfGroup(GhostBow);
    skill.Address = "Launcher_GhostBow2";
    const SkillLauncher& launcher = *Test.Attach(Hero, Hero.Keep(std::make_shared<SkillData>(skill)));
    Test.Run(2);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);

    BattleUnitInfo& enemy = Dummy({-6, 1});
    ASSERT_TRUE(UntilShot());
    EXPECT_LT(launcher.Object().GetBelow<Animator>()->Object().LocalScale().X, 0);
    // The target changes sides after the first volley. The bow's FireAsync has taken the way once,
    // before the clip, so the third volley still flies left.
    enemy.View->Object().SetPosition(Vec2{6, 1});
    RunWhileItFires(launcher);
    ASSERT_EQ(Test.Shots.size(), 3u);
    EXPECT_LT(Test.Shots[2].Direction.X, -0.9);
}

TEST_F(DavuduSkills, TheBaitWhirlsOnlyWhileHeLeadsAndTheBattleNeverHearsOfIt) {
    Learn(Bait);
    Dummy({3, 0});
    ASSERT_TRUE(UntilShot());
    EXPECT_EQ(Test.Shots.back().Name, "Missile_BaitWhirl");
    Lead(Other);
    ASSERT_TRUE(UntilShot());
    EXPECT_EQ(Test.Shots.back().Name, "Missile_Bait");
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
}

// If the 4 s before he left counted, the effect would come 2 s after his return; it comes after
// the full 6.
TEST_F(DavuduSkills, TheSecondGradeCountsItsPeriodFromHisEntrance) {
    Learn(Grade2);
    const auto acts = [&] { return EffectsOn(Hero, Grade2) > 0; };
    Test.Run(4);
    Lead(Other);
    EXPECT_FALSE(Test.RunUntil(acts, 10));

    Lead(Hero);
    const double entrance = Now();
    ASSERT_TRUE(Test.RunUntil(acts));
    EXPECT_NEAR(Now() - entrance, 6, 0.1);
}

TEST_F(DavuduSkills, TheFourthGradeLiesOnTheSquadWhileHeLeads) {
    Learn(Grade4);
    // Each round checks the state and then changes the leader: first as it was at the start, then
    // with Other leading, then with Hero. The last change leaves Other in the lead, so the
    // newcomer below gets nothing.
    for (BattleHeroInfo* next : {&Other, &Hero, &Other}) {
        Test.Run(0.1);
        EXPECT_EQ(EffectsOn(Other, Grade4), Hero.IsMainHero.Value() ? 1 : 0);
        Lead(*next);
    }
    EXPECT_EQ(EffectsOn(Test.HeroAt({-2, 0}), Grade4), 0);
    Lead(Hero);
    Test.Run(0.1);
    EXPECT_EQ(EffectsOn(Test.HeroAt({-3, 0}), Grade4), 1) << "of who joins him";
    EXPECT_EQ(EffectsOn(Other, Grade4), 1);
}

TEST_F(DavuduSkills, TheUltimateEndsInABarrageAndThenHandsOverToTheFifthGrade) {
    const SkillLauncher& ultimate = Learn(LastApple);
    Learn(Grade5);
    Dummy({3, 0});
    // The second use finds the effect of the first, so the count before the barrage equals the
    // use: 0, then 1. The stragglers add up to 6 and then 12.
    for (int use = 0; use < 2; use++) {
        UseUltimate(Hero);
        const double stopped = Now();
        ASSERT_TRUE(UntilShot());
        EXPECT_NEAR(Now(), stopped, 0.03);
        EXPECT_FALSE(Test->Control.IsHideControls);
        EXPECT_EQ(EffectsOn(Hero, Grade5), use);

        RunWhileItFires(ultimate);
        EXPECT_NEAR(Now() - stopped, 3, 0.2);
        EXPECT_EQ(ShotsOf("Missile_Straggler").size(), 6u * size_t(use + 1));
        EXPECT_EQ(EffectsOn(Hero, Grade5), 1) << "the new one takes the place of the old";
    }
}

TEST_F(DavuduSkills, AnUltimateWithoutEnemiesHandsOverAndOneThatIsTakenAwayDoesNot) {
    const SkillLauncher& ultimate = Learn(LastApple);
    Learn(Grade5);
    UseUltimate(Hero);
    RunWhileItFires(ultimate);
    // That it could be removed shows it was there, and clears the way for the second use.
    EXPECT_TRUE(Hero.RemoveUpkeepEffectsOfGroup(Grade5));

    UseUltimate(Hero);
    Test.Run(0.5);
    Test->DetachSkill(Hero, *ultimate.Context.Skill);
    // Twice the 3 s or so that a whole ultimate lasts, so a late handover would show.
    Test.Run(6);
    EXPECT_EQ(EffectsOn(Hero, Grade5), 0);
}

}  // namespace
