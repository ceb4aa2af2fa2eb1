/*
 * Runs Sitri's skills in a simulated battle and checks how many shots leave, when and at what, who
 * bears her embers, and when a cooldown begins. Tests learn skills by group, or attach a launcher
 * from inline JSON where they need periods of their own. When an enemy enters matters: before the
 * skill, to be there for its first firing, or after it, to show that it waits or keeps its old
 * aim.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/testing/TestHeroSkills.h"

namespace {

struct SitriSkills : HeroSkillsTest<11501> {
    static constexpr int32_t HotKiss = 11651, Cartwheel = 11701, Encore = 11751, Understudy = 11881,
                             CurtainCall = 11921, SlowBurn = 11931, Sparkle = 11971, Applause = 11976,
                             WastesNone = 11986;

    // On so many enemies, after one scattering; the most first.
    std::vector<int> EmbersOn(int count) {
        std::vector<BattleUnitInfo*> enemies;
        for (int i = 0; i < count; i++) enemies.push_back(&Dummy({2, float(i) - 2}));
        const SkillLauncher& launcher = Learn(Sparkle);
        Test.Run(1);
        // Ends the skill after its one scattering, so that the next call starts afresh.
        Test->DetachSkill(Hero, *launcher.Context.Skill);

        std::vector<int> embers;
        for (BattleUnitInfo* enemy : enemies) {
            embers.push_back(EffectsOn(*enemy, Sparkle));
            // Clears the field for the next call, after the embers have been counted.
            Test->Die(nullptr, *enemy, {});
        }
        // Chance decides who is drawn, so only the sorted counts can be compared.
        std::ranges::sort(embers, std::greater());
        return embers;
    }
};

TEST_F(SitriSkills, WheelsLeaveOneByOneForOnePointAndHandsAllAtOnce) {
    Learn(Cartwheel);
    Learn(Applause);
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    // Comes once a shot is out: a point chosen anew for the later wheel could swing towards this
    // enemy.
    Dummy({-4, 0});
    Test.Run(1.5);

    const auto wheels = ShotsOf("Missile_Cartwheel"), hands = ShotsOf("Missile_Applause");
    ASSERT_EQ(wheels.size(), 2u);
    EXPECT_NEAR(wheels[1].Time - wheels[0].Time, 0.05, 0.03);
    EXPECT_EQ(wheels[1].Target.Position(), wheels[0].Target.Position());
    ASSERT_EQ(hands.size(), 2u);
    // Exactly equal, as without a delay the loop never waits between shots.
    EXPECT_EQ(hands[1].Time, hands[0].Time);
}

TEST_F(SitriSkills, TheKissWaitsForATargetAndThenGoesAtOnce) {
    Learn(HotKiss);
    Test.Run(3);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
    Dummy({0, -5});
    // The cooldown has long run out, so a few frames are enough.
    Test.Run(0.06);
    ASSERT_EQ(Test.Shots.size(), 1u);
    EXPECT_NEAR(Test.Shots[0].Direction.Y, -1, 0.01);
    EXPECT_FALSE(Hero.GetUseWeaponStatus());
}

TEST_F(SitriSkills, ThreeEmbersAreScatteredAndAHighGradeWastesNone) {
    EXPECT_EQ(EmbersOn(5), (std::vector{1, 1, 1, 0, 0}));
    EXPECT_EQ(EmbersOn(2), (std::vector{1, 1}));
    Learn(WastesNone);
    // Three embers for two enemies go round: first, second, first again.
    EXPECT_EQ(EmbersOn(2), (std::vector{2, 1}));
    // With nobody reached, Scatter must return before it takes a remainder by zero.
    EXPECT_TRUE(EmbersOn(0).empty());
}

TEST_F(SitriSkills, AHitSetsAnEmberOffAndThatCallsTheEncore) {
    for (const int32_t group : {Sparkle, SlowBurn, Encore, HotKiss}) Learn(group);
    Dummy({4, 0});
    Test.Run(1.5);
    EXPECT_EQ(Test.Count(eBattleEvent::EmberBomb), 1);
    EXPECT_EQ(Hits(), 3);
}

TEST_F(SitriSkills, TheNextUnderstudyComesAWholeCooldownAfterTheLastHasGone) {
    Learn(Understudy);
    const auto isOnStage = [&] { return !Test->HeroSummonInfos.empty(); };
    ASSERT_TRUE(Test.RunUntil(isOnStage));
    EXPECT_FALSE(Test->HeroSummonInfos[0]->GetMainCollider()->IsTrigger) << "enemies run into her";
    EXPECT_GT((Test->HeroSummonInfos[0]->Position() - Hero.Position()).Length(), 1) << "but not Sitri";
    // Longer than the cooldown, yet no second one comes, because the firing lasts as long as she
    // stays.
    Test.Run(11);
    EXPECT_EQ(Test->HeroSummonInfos.size(), 1u);

    ASSERT_TRUE(Test.RunUntil([&] { return !isOnStage(); }, 2)) << "she burns down";
    const double gone = Now();
    ASSERT_TRUE(Test.RunUntil(isOnStage));
    EXPECT_NEAR(Now() - gone, 10.35, 0.1);
}

TEST_F(SitriSkills, ASummonThatNeverComesDoesNotHoldUpTheSkill) {
    // No skill effect here summons anybody, so the launcher gives up after one real second, within
    // the 1.5 s below.
    const SkillLauncher& launcher =
        Test.Attach(Hero, R"({"SitriSpecialWeaponLauncher": {"CoolTimeUnit": {"PeriodTime": 2}}})");
    Test.Run(1.5);
    EXPECT_FALSE(launcher.IsLaunching());
}

TEST_F(SitriSkills, SheOffersAfterAKillOfTheLeaderAndThenNotForAPeriod) {
    // The chance is left at 1, so luck plays no part.
    Test.Attach(Hero, R"({"SitriOnfield2Launcher": {"CoolTimeUnit": {"DueTime": 50, "PeriodTime": 20}}})");
    BattleHeroInfo& third = Test.HeroAt({1, 1});
    Dummy({9, 0});
    const auto offersAfterKillOf = [&](BattleHeroInfo& killer) {
        Test->Attack(&killer, Test.Enemy({3, 0}), {1'000'000});
        return Hero.IsQTEOpen();
    };
    EXPECT_FALSE(offersAfterKillOf(Hero));
    Lead(Other);
    EXPECT_FALSE(offersAfterKillOf(third));
    EXPECT_TRUE(offersAfterKillOf(Other));
    // 19 s is short of the period of 20; with 1.1 more it is over.
    Test.Run(19);
    EXPECT_FALSE(offersAfterKillOf(Other));
    Test.Run(1.1);
    EXPECT_TRUE(offersAfterKillOf(Other));
}

TEST_F(SitriSkills, TheUltimateHitsThriceThoseWhoWereThereAtItsStrike) {
    const SkillLauncher& ultimate = Learn(CurtainCall);
    Dummy({3, 0});
    UseUltimate(Hero);
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    // The strike fires twice in the same call.
    EXPECT_EQ(Test.Shots.size(), 2u);

    // Too late to be selected: the third hit, at the end of the clip, goes to the targets kept
    // from the strike.
    const BattleUnitInfo& late = Dummy({-3, 0});
    RunWhileItFires(ultimate);
    Test.Run(0.2);
    EXPECT_EQ(Hits(), 3);
    EXPECT_EQ(late.Hp.Value(), late.MaxHp.Value());
}

}  // namespace
