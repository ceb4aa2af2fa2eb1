/*
 * Plays Gamigin's skills in a test battle and checks when they fire, how often and with what
 * lasting effects. The fixture sets up the battle and the hero; a test attaches skills to him,
 * places enemies or other heroes where it needs them, and lets game time run. Results are read
 * from the recorded shots and events, the effects on a unit and the game clock. Skills attached by
 * group number come from the skill table, so a change of those rows can break a test without any
 * change of code.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct GamiginSkills : testing::Test {
    static constexpr int32_t Fanfare = 11051, DrumRoll = 11101, Cymbal = 11151, QuickMarch = 11201, InStep = 11401,
                             GrandFinale = 11421, ShowGoesOn = 11471, Allegro = 11481;

    TestBattle Test;
    BattleHeroInfo& Gamigin = Test.Hero(*Service<ActorTable>().Find(11001));

    SkillLauncher& Learn(int32_t group) {
        return *Test.Attach(Gamigin, *Service<SkillTable>().FirstOfGroup(group));
    }
    BattleUnitInfo& Dummy(Vec2 at) {
        return Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 100'000'000; }), at);
    }
    void Lead(BattleHeroInfo& hero) {
        // Without this a second change of leader soon after the first could be refused. A failed
        // ASSERT leaves just this helper, and the test goes on.
        hero.ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(hero));
    }
    static int EffectsOf(int32_t group, const BattleUnitInfo& unit) {
        const auto isOfGroup = [group](const UpkeepEffect* effect) {
            return effect->Context.Skill && effect->Context.Skill->Group == group;
        };
        return int(std::ranges::count_if(unit.UpkeepEffects(), isOfGroup));
    }
    static double Now() { return FrameLoop::Current().Now(Clock::Game); }
};

TEST_F(GamiginSkills, AimedSkillsWaitForAnEnemyAndThenFireAtOnce) {
    for (const int32_t group : {Fanfare, DrumRoll, Cymbal}) Learn(group);
    Test.Run(3);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
    Dummy({0, 4});
    Test.Run(0.04);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 3);
    // The enemy is 4 units straight up, but the direction is normalised, hence 1.
    EXPECT_NEAR(Test.Shots[1].Target.Position().Y, 1, 0.01) << "the middle note goes from his feet to the enemy's";
}

TEST_F(GamiginSkills, TheBeatsFollowTheRollAndTheCooldownTheLastWait) {
    Dummy({3, 0});
    const SkillLauncher& launcher = Learn(DrumRoll);
    ASSERT_TRUE(Test.RunUntil([&] { return launcher.IsLaunching(); }));
    const double begun = Now();
    ASSERT_TRUE(Test.RunUntil([&] { return !launcher.IsLaunching(); }));
    // One charge and four beats. The times below add up to 0.7 + 0.8 = 1.5 seconds, with the wait
    // after the last beat counted in.
    ASSERT_EQ(Test.Shots.size(), 5u);
    EXPECT_NEAR(Test.Shots[1].Time - Test.Shots[0].Time, 0.7, 0.07);
    EXPECT_NEAR(Now() - begun, 0.7 + 4 * 0.2, 0.1);
    // A value near 0 means that the cooldown has just begun; 1, as in the next test, means ready.
    EXPECT_LT(launcher.Cooldown(), 0.1f);
}

TEST_F(GamiginSkills, BeatsThatAPauseCutsShortCostNoCooldown) {
    Dummy({3, 0});
    const SkillLauncher& launcher = Learn(DrumRoll);
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Shots.size() == 2; }));
    const Guard pause = Gamigin.PauseLaunchers();
    Test.Run(0.5);
    EXPECT_EQ(Test.Shots.size(), 2u);
    EXPECT_FALSE(launcher.IsLaunching());
    EXPECT_EQ(launcher.Cooldown(), 1.f);
}

TEST_F(GamiginSkills, TheCymbalBurstsInPlaceOfItsHit) {
    Dummy({4, 0});
    Learn(Cymbal);
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Shots.size() > 1; }));
    // The one shot of the cymbal and six from its burst.
    ASSERT_EQ(Test.Shots.size(), 7u);
    EXPECT_NEAR(Test.Shots[1].From.X, 3.3, 0.5);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
}

TEST_F(GamiginSkills, TheMarchNeedsNoEnemyAndWaitsAfterItsLastFanToo) {
    const SkillLauncher& launcher = Learn(QuickMarch);
    ASSERT_TRUE(Test.RunUntil([&] { return launcher.IsLaunching(); }));
    const double begun = Now();
    ASSERT_TRUE(Test.RunUntil([&] { return !launcher.IsLaunching(); }));
    EXPECT_EQ(Test.Shots.size(), 4u);
    EXPECT_NEAR(Now() - begun, 0.6, 0.05);
}

TEST_F(GamiginSkills, LowHealthGivesOneShieldAPeriod) {
    Learn(ShowGoesOn);
    // The limit is 30% of full health, and reaching it counts: low + 1 gives nothing, low gives
    // the shield.
    const int64_t low = Gamigin.MaxHp.Value() * 3 / 10;
    const auto firingsAt = [&](int64_t hp) {
        Test.Events.clear();
        Gamigin.Hp = hp;
        return Test.Count(eBattleEvent::ApplyUpkeepEffect);
    };
    EXPECT_EQ(firingsAt(low + 1), 0);
    EXPECT_EQ(firingsAt(low), 1);
    Test.Run(2);
    EXPECT_EQ(firingsAt(200), 0);
    // With the 2 seconds above this makes 30.1, just past the period, so only the pause can hold
    // back the next shield.
    Test.Run(28.1);
    Guard pause = Gamigin.PauseLaunchers();
    EXPECT_EQ(firingsAt(190), 0);
    pause.Drop();
    EXPECT_EQ(firingsAt(180), 1);

    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    Lead(other);
    Test.Run(30.1);
    EXPECT_EQ(firingsAt(170), 0) << "while he follows";
    // His health is still low and does not change here: taking the lead is enough to bring the
    // shield.
    Lead(Gamigin);
    EXPECT_EQ(EffectsOf(ShowGoesOn, Gamigin), 1);
}

TEST_F(GamiginSkills, TheSquadHasAllegroJustWhileHeLeads) {
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    Learn(Allegro);
    EXPECT_EQ(EffectsOf(Allegro, other), 1);
    Lead(other);
    EXPECT_EQ(EffectsOf(Allegro, other) + EffectsOf(Allegro, Gamigin), 0);
    Lead(Gamigin);
    EXPECT_EQ(EffectsOf(Allegro, other), 1);
    EXPECT_EQ(EffectsOf(Allegro, Gamigin), 1);
    EXPECT_EQ(EffectsOf(Allegro, Test.HeroAt({-2, 0})), 1) << "of who joins him";
}

TEST_F(GamiginSkills, HisSupportDropsEventsDuringItsCooldown) {
    Learn(InStep);
    const auto attack = [&] {
        Test->PublishBattleEvent({.Kind = eBattleEvent::AttackSkillFire, .Owner = &Gamigin});
        return EffectsOf(InStep, Gamigin);
    };
    EXPECT_EQ(attack(), 0) << "before its first time";
    Test.Run(2.1);
    EXPECT_EQ(attack(), 1);
    Test.Run(6);
    EXPECT_EQ(attack(), 0);
    // Now 12.1 seconds after the accepted event the skill is ready again, yet the event dropped at
    // 6 is not made up for.
    Test.Run(6.1);
    EXPECT_EQ(EffectsOf(InStep, Gamigin), 0);
    EXPECT_EQ(attack(), 1);
}

TEST_F(GamiginSkills, HeOffersHimselfOnlyForAHitOfTheLeader) {
    BattleHeroInfo& leader = Test.HeroAt({-1, 0});
    BattleUnitInfo& enemy = Dummy({4, 0});
    Lead(leader);
    Test.Attach(Gamigin, R"({"GamiginOnField2Launcher": {"CoolTimeUnit": {"DueTime": 9, "PeriodTime": 9}}})");
    // Three hits that must not count: by somebody who does not lead, by nobody, and by the leader
    // on himself.
    Test->Attack(&Gamigin, enemy, {10});
    Test->Attack(nullptr, enemy, {10});
    Test->Attack(&leader, leader, {10});
    EXPECT_FALSE(Gamigin.IsQTEOpen());
    Test->Attack(&leader, enemy, {10});
    EXPECT_TRUE(Gamigin.IsQTEOpen());
}

TEST_F(GamiginSkills, TheFinaleStrikesAfterItsClipAndLastsAsLongAsItsEffects) {
    Dummy({4, 0});
    const SkillLauncher& ultimate = Learn(GrandFinale);
    Gamigin.Mana = Gamigin.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(Gamigin));
    const double stopped = Now();
    ASSERT_TRUE(Test.RunUntil([&] { return EffectsOf(GrandFinale, Gamigin) > 0; }));
    // Game time stood still while the clip played.
    EXPECT_NEAR(Now(), stopped, 0.03);

    Gamigin.Mana = Gamigin.MaxMana();
    // Refused despite full mana, as the first use is still going on.
    EXPECT_FALSE(Test->UseSpecialSkill(Gamigin));
    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    EXPECT_NEAR(Now() - stopped, 8, 0.1);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
    EXPECT_EQ(EffectsOf(GrandFinale, Gamigin), 0);
}

}  // namespace
