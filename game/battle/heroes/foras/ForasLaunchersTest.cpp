/*
 * Checks Foras's skills in a simulated battle, on a plain hero where the skill alone matters and
 * on his own actor row for Radish and the ultimate. Some launchers come from the skill table,
 * others are written out as JSON, with periods, chances and patterns chosen so that the outcome
 * can be counted.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/core/TimeController.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct ForasSkills : testing::Test {
    static constexpr int32_t Popseed = 13551, Snapdragon = 13601, Radish = 13651, GoodSoil = 13901,
                             PrizeSunflower = 13921, WildGrowth = 13971;

    TestBattle Test;

    static const SkillData& Row(int32_t group) { return *Service<SkillTable>().FirstOfGroup(group); }
    BattleHeroInfo& OfGrade(int32_t grade) {
        return Test.Hero(PlainActor([grade](ActorData& it) { it.Level = grade; }));
    }
    BattleUnitInfo& Dummy(Vec2 at) {
        return Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 100'000'000; }), at);
    }
};

TEST_F(ForasSkills, ASeedBeginsShortOfItsTargetAndOnlyItsBlossomHurts) {
    Dummy({4, 0});
    Test.Attach(OfGrade(1), Row(Popseed));
    Test.Run(1.4);
    ASSERT_EQ(Test.Shots.size(), 2u);
    // The target stands at 4: the seed starts 1 short of it and the blossom on it. One hit from
    // two shots means that the seed itself does no harm.
    EXPECT_NEAR(Test.Shots[0].From.X, 3, 0.1);
    EXPECT_NEAR(Test.Shots[1].From.X, 4, 0.01);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
}

TEST_F(ForasSkills, ASeedThatLandsOnNobodyDoesNotBloom) {
    BattleUnitInfo& enemy = Dummy({4, 0});
    Test.Attach(OfGrade(1), Row(Popseed));
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    enemy.Dispose();
    Test.Run(2);
    EXPECT_EQ(Test.Shots.size(), 1u);
}

TEST_F(ForasSkills, FromTheFourthGradeOnACooldownIsShortOnceInThreeSeconds) {
    // With a chance of 1, a firing that may shorten its cooldown does. Grade 4 does so at 0,
    // giving 0.5; at 0.5 and 2.5 the three seconds are not over, so the full 2 s follow; at 4.5
    // they are, giving 5.
    constexpr auto lucky = R"({"ForasActive1Launcher": {"CoolTimeUnit": {"PeriodTime": 2},
                                                        "ResetCoolTimeChance": 1}})";
    // At 0, 2 and 4; or at 0, 0.5, 2.5, 4.5 and 5.
    for (const auto [grade, firings] : {std::pair{3, 3}, {4, 5}}) {
        BattleHeroInfo& hero = OfGrade(grade);
        const SkillData& skill = Test.Skill();
        Test.Events.clear();
        Test.Attach(hero, lucky, skill);
        Test.Run(5.5);
        EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), firings) << "grade " << grade;
        // Otherwise this hero's launcher would fire on into the count of the next round.
        Test->DetachSkill(hero, skill);
    }
}

TEST_F(ForasSkills, ATurretTurnsToTheEnemyNearestToHimAndBurstsAsItsLauncherSays) {
    Dummy({4, 0});
    Test.Attach(OfGrade(1), Row(Snapdragon));
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    const Ref<MissileBase> turret = Test.Shots[0].Missile;
    // Both come after the turret was fired at the dummy at 4, so it has to turn to the nearer one,
    // and the one at 6 must stay unhurt.
    const BattleUnitInfo& between = Dummy({2, 0});
    const BattleUnitInfo& behind = Dummy({6, 0});
    int attacks = 0;
    turret->WhenEvent.Subscribe([&](const std::string& event) { attacks += event == "Attack"; }, turret->Life());

    ASSERT_TRUE(Test.RunUntil([&] { return !turret; }, 4));
    EXPECT_EQ(attacks, 10);
    EXPECT_LT(between.Hp.Value(), between.MaxHp.Value());
    EXPECT_EQ(behind.Hp.Value(), behind.MaxHp.Value());
}

TEST_F(ForasSkills, ATurretRefusesAnotherLauncher) {
    Dummy({4, 0});
    Test.Hold("Missile_Snapdragon");
    Test.Attach(OfGrade(1), R"({"ForasActive4Launcher": {"CoolTimeUnit": {"PeriodTime": 9},
        "RepeatCountList": [{}], "MissileUnit": {"MissileTemplate": "Missile_Snapdragon"}}})");
    Test.Run(0.1);
    // Takes the one expected error out of the list. The turret must not stay in the world either.
    EXPECT_EQ(std::exchange(Test.Errors, {}).size(), 1u);
    EXPECT_FALSE(Test->Root().GetBelow<MissileBase>());
}

TEST_F(ForasSkills, RadishTrailsHimAndStandsStillForItsSalvo) {
    BattleHeroInfo& foras = Test.Hero(*Service<ActorTable>().Find(13501));
    const SkillLauncher& radish = *Test.Attach(foras, Row(Radish));
    const auto gap = [&] { return (radish.Object().Position().XY() - foras.GetExtraPosition("Radish")).Length(); };
    ASSERT_TRUE(Test.RunUntil([&] { return radish.IsLaunching(); }));
    // The point 2.8 beside him as the salvo begins, kept because he is then moved away. A scatter
    // of up to 1.5 on each axis lies at most 1.5 times the root of 2, about 2.12, from it.
    const Vec2 aim = foras.PositionCenter() + Vec2{2.8f, 0};
    foras.WhenTeleport({-6, 0});
    ASSERT_TRUE(Test.RunUntil([&] { return !radish.IsLaunching(); }));
    EXPECT_GT(gap(), 5);
    ASSERT_EQ(Test.Shots.size(), 4u);
    for (const auto& shot : Test.Shots) EXPECT_LE((shot.Target.Position() - aim).Length(), 1.5 * std::sqrt(2));

    Test.Run(0.3);
    EXPECT_NEAR(gap(), 2, 0.5);
    Test.Run(1.2);
    EXPECT_LT(gap(), 0.1);
}

TEST_F(ForasSkills, VolleysTakeDistinctPatternsAsFarAsThereAreAny) {
    Test.Hold("Dot", R"({"use": "MissileShot", "name": "Dot"})");
    Test.Attach(OfGrade(1), R"({"ForasActive4Launcher": {"CoolTimeUnit": {"PeriodTime": 9}, "FireCount": 3,
        "RepeatCountList": [{"AngleOffset": 0}, {"AngleOffset": 180}],
        "MissileUnit": {"MissileTemplate": "Dot"}}})");
    Test.Run(0.1);
    ASSERT_EQ(Test.Shots.size(), 6u);
    EXPECT_EQ(Test.Shots[0].Time, Test.Shots[5].Time);
    EXPECT_NEAR(Test.Shots[0].Direction.X, -Test.Shots[5].Direction.X, 0.01);
}

TEST_F(ForasSkills, WildGrowthNeedsAnAttackThatSpreadsByHalf) {
    // Twice the least may not exceed the greatest: 80 and 100 pass against 100, 120 does not. The
    // zeros would pass that too, and fail only because the greatest must be above 0.
    for (const auto [least, greatest, isGiven] :
         {std::tuple{40, 100, true}, {50, 100, true}, {60, 100, false}, {0, 0, false}}) {
        ActorData row = PlainActor();
        row.AttackMagicalMin = least;
        row.AttackMagicalMax = greatest;
        BattleHeroInfo& hero = Test.Hero(row);
        Test.Attach(hero, Row(WildGrowth));
        EXPECT_EQ(hero.UpkeepEffects().size(), size_t(isGiven)) << least << " to " << greatest;
    }
}

TEST_F(ForasSkills, HisWeaponGivesOneEffectAtOnceAndAnotherWithTheUltimate) {
    BattleHeroInfo& hero = OfGrade(1);
    Dummy({4, 0});
    Test.Attach(hero, Row(GoodSoil));
    EXPECT_EQ(hero.UpkeepEffects().size(), 1u);

    // The ultimate belongs to another hero than the weapon, which answers it all the same.
    const SkillLauncher& ultimate =
        *Test.Attach(Test.Hero(*Service<ActorTable>().Find(13501)), Row(PrizeSunflower));
    BattleHeroInfo& foras = *ultimate.Context.Owner->AsHero();
    foras.ChangeOnOffCoolTime = 0;
    ASSERT_TRUE(Test->ChangeMainHero(foras));
    foras.Mana = foras.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(foras));
    EXPECT_TRUE(hero.FindUpkeepEffect(eSkillEffectType::IncreaseAttackFactorUpkeepEffect));

    ASSERT_TRUE(Test.RunUntil([&] { return Test.Count(eBattleEvent::Damaged) == 1; }));
    // The hit comes before the animation is over, so the launcher is still busy while no stop of
    // time is held.
    EXPECT_TRUE(ultimate.IsLaunching());
    EXPECT_EQ(Service<TimeController>().Count(), 0) << "the battle runs again from the strike on";
}

}  // namespace
