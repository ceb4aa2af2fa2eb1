/*
 * Puts auto play on the field owner of a test battle and watches the hero's position, who leads
 * and IsSemiStopAuto. The fixture attaches the skill and turns auto play on, so that a test only
 * has to place units and let the time run. The first test calls the weight functions directly
 * instead.
 */
#include "game/battle/ai/PlayerAutoAILauncher.h"

#include "game/testing/TestBattle.h"

namespace {

struct AutoPlay : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero();

    AutoPlay() {
        Test.Attach(*Test->FieldOwner, *Service<SkillTable>().Find(BattleController::AutoPlaySkill));
        Test->IsActiveAuto = true;
    }
    float DistanceTo(const BattleUnitInfo& unit) const { return (unit.Position() - Hero.Position()).Length(); }
};

using Weights = PlayerAutoAILauncher::Weights;

}  // namespace

TEST_F(AutoPlay, WeighsEnemiesByGradeAndSpreadsAllButTheEdge) {
    EXPECT_EQ(PlayerAutoAILauncher::GetSpreadWeights({8}), (Weights{8, 4, 2, 1, 0, 1, 2, 4}));
    // The 10000 isn't passed on. The 2 gives 1 to each side, and its quarter rounds down to 0.
    EXPECT_EQ(PlayerAutoAILauncher::GetSpreadWeights({10000, 0, 2}), (Weights{10000, 1, 2, 1}));

    Test->IsActiveAuto = false;
    ActorData elite = TestBattle::EnemyRow();
    elite.ActorGrade = eActorGrade::Elite;
    // At about 117 degrees, so in sector 2, which spans 90 to 135.
    Test.Enemy(elite, {-1, 2});
    // Hardly below the x axis, so its angle may round to a full turn: sector 7 or 0 will do.
    Test.Enemy({2, -1e-7f});
    Test.Enemy({9, 0});
    const Weights weights = PlayerAutoAILauncher::GetAvoidDirectionWeights(Hero, 3);
    EXPECT_EQ(weights[2], 10);
    EXPECT_EQ(weights[0] + weights[7], 1) << "at a full turn, and without the far one";

    // A step into sector 0 or 7 reaches x = 50.42, off the map; into 1 or 6 it reaches only 49.88.
    Hero.WhenTeleport({49.5f, 0});
    EXPECT_EQ(PlayerAutoAILauncher::GetAvoidDirectionWeights(Hero, 1), (Weights{10000, 0, 0, 0, 0, 0, 0, 10000}));
}

TEST_F(AutoPlay, KeepsEnemiesNeitherTooFarNorTooClose) {
    // Beyond twice 3.5, so the hero doesn't approach.
    BattleUnitInfo& enemy = Test.Enemy({8, 0});
    Test.Run(1);
    EXPECT_EQ(Hero.Position(), Vec2());
    for (const Vec2 away : {Vec2{6.5f, 0}, {0, 0.9f}}) {
        enemy.WhenTeleport(Hero.Position() + away);
        Test.Run(4);
        EXPECT_GT(DistanceTo(enemy), 1.5f);
        EXPECT_LT(DistanceTo(enemy), 3.5f);
    }
}

TEST_F(AutoPlay, LetsTheLegsRunOnFromStepToStep) {
    BattleHeroInfo& runner = Test.Hero(*Service<ActorTable>().Find(10001));
    ASSERT_TRUE(Test->ChangeMainHero(runner));
    // Just within 7. The hero has to walk about 3.4, which takes several steps of 1.
    Test.Enemy({6.9f, 0});
    int starts = 0;
    Scope watching;
    const auto watch = [&, ran = 0]() mutable {
        const int runs = runner.View->GetAnimator()->Get("IsRun");
        // Counts only the change from standing to running.
        starts += runs > std::exchange(ran, runs);
    };
    EachFrame(Phase::Draw, watch, watching);
    Test.Run(4, 1 / 60.0);
    EXPECT_GT(runner.Position().X, 3) << "after several steps";
    EXPECT_EQ(starts, 1);
    EXPECT_EQ(runner.View->GetAnimator()->Get("IsRun"), 0);
}

TEST_F(AutoPlay, YieldsToAFingerUntilASecondAfterIt) {
    Test.Enemy({6.5f, 0});
    Test.Run(0.06);
    Test.Screens.IsTouch = true;
    Test.Run(1);
    const Vec2 held = Hero.Position();
    EXPECT_LT(held.X, 0.5f) << "also in the middle of a step";
    Test.Screens.IsTouch = false;
    // Still within the second after the touch.
    Test.Run(0.9);
    EXPECT_TRUE(Test->IsSemiStopAuto);
    EXPECT_NEAR(Hero.Position().X, held.X, 0.01f);
    Test.Run(1);
    EXPECT_FALSE(Test->IsSemiStopAuto);
    EXPECT_GT(Hero.Position().X, held.X + 1);
}

TEST_F(AutoPlay, HandsTheLeadToWhoHasMostHpOnceTheLeaderIsHurt) {
    BattleHeroInfo &second = Test.HeroAt({1, 0}), &third = Test.HeroAt({2, 0});
    second.Hp = 800;
    third.Hp = 900;
    Test.Run(0.2);
    EXPECT_EQ(Test->HeroInfo.Value(), &Hero);
    {
        const Guard paused = Test->FieldOwner->PauseLaunchers();
        // Now both others have more HP than the leader, but the pause holds the swap back.
        Hero.Hp = 500;
        Test.Run(0.2);
        EXPECT_EQ(Test->HeroInfo.Value(), &Hero);
    }
    Test.Run(0.2);
    EXPECT_EQ(Test->HeroInfo.Value(), &third);
}
