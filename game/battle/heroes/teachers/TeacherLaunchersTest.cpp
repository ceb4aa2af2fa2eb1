/*
 * These tests put a teacher at (-2, 0) beside the hero who leads, hand the teacher one skill, let
 * battle time run and then read what came of it. Skills come either from the skill table by group
 * or from launcher JSON written in the test. What is read is the list of recorded shots, hit
 * points, the launcher's cooldown and the state its animator plays. The run times are chosen to
 * fall between two moments of a launcher's cycle, so a changed period or delay means working them
 * out again.
 */
#include <set>

#include "engine/animation/Animator.h"
#include "game/data/EffectTypes.h"
#include "game/data/TeacherTables.h"
#include "game/testing/TestBattle.h"

namespace {

// Test has to be declared first, as the two references below it are initialised from it.
struct Teachers : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero();
    BattleHeroInfo& Teacher = Test.HeroAt({-2, 0});

    // A million hit points let an enemy outlive a whole test, so that damage can be read as a
    // difference in Hp.
    BattleUnitInfo& Dummy(Vec2 at) {
        ActorData row = TestBattle::EnemyRow();
        row.MaxHp = 1'000'000;
        return Test.Enemy(row, at);
    }
    SkillLauncher& OfTheSeason(int32_t group) {
        return *Test.Attach(Teacher, *Service<SkillTable>().FirstOfGroup(group));
    }
    // Every second, at the nearest enemy.
    SkillLauncher& Attach(const std::string& kind, const std::string& fields) {
        // The first turn falls due about 0.1 s after attaching and later ones a second apart; the
        // timings of the tests that use this rest on both.
        return Test.Attach(Teacher, R"({")" + kind + R"(": {"CoolTimeUnit": {"DueTime": 0.1, "PeriodTime": 1},
            "SelectTargetUnit": {"SelectType": "ActorByOwnerNearest", "Distance": 9}, )" +
                                        fields + "}}");
    }
};

}  // namespace

TEST_F(Teachers, EachKindShootsFromItsPlaceAndWaitsForATargetOrLosesItsTurn) {
    Test.Hold(
        "Still",
        R"({"MissileExpressV2": {"Triggers": [{"is": "MTPublishEvent", "EventName": "A", "UpkeepTime": 0.1}]}})");
    // The enemy will stand at feet, and middle is half a unit above it. The table thus tells a
    // shot set out at the enemy's feet from one at its middle and from one that leaves the
    // teacher's own centre.
    const Vec2 feet{3, 0}, middle{3, 0.5f}, own = Teacher.PositionCenter();
    const struct {
        std::string Kind, Count;
        bool Waits;
        size_t Shots;
        Vec2 From;
    } cases[] = {
        {"TeacherEzeldaLauncher", "", true, 1, feet},
        {"TeacherLyliathLauncher", "", true, 1, feet},
        {"TeacherLashaLauncher", "", false, 1, middle},
        {"TeacherPuppetLauncher", "", true, 1, own},
        {"TeacherDozezazoLauncher", R"(, "FireCount": 3)", true, 3, own},
        {"TeacherLuKerdaLauncher", R"(, "FireCount": 2)", false, 2, own},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Kind);
        Test.Shots.clear();
        SkillLauncher& launcher = Attach(it.Kind, R"("MissileUnit": {"MissileTemplate": "Still"})" + it.Count);
        Test.Run(0.3);
        // The 0.1 s are long over and nobody is there to aim at. A launcher that waits keeps its
        // cooldown full at 1, while one that loses its turn has already begun the next period.
        EXPECT_EQ(launcher.Cooldown() == 1, it.Waits);
        BattleUnitInfo& enemy = Dummy(feet);
        Test.Run(0.1);
        // Now that there is an enemy, a waiting launcher shoots within 0.1 s. The others have
        // nothing to show until their next turn, at about 1.1 s.
        EXPECT_EQ(Test.Shots.empty(), !it.Waits);
        // This ends at 1.25 s in all: after the second turn of those that lost the first, and
        // before a waiting launcher, which began its period after 0.3 s, could fire twice.
        Test.Run(0.85);
        ASSERT_EQ(Test.Shots.size(), it.Shots);
        EXPECT_EQ(Test.Shots[0].From, it.From);
        // Launcher and enemy both go, so that the next case starts without a target again.
        Test->DetachSkill(Teacher, *launcher.Context.Skill);
        Test->Die(nullptr, enemy, {});
    }
}

TEST_F(Teachers, TheBagOpensInPlaceOfItsHitAndOneThatNeverHitsBlocksNothing) {
    Test.Hold(
        "Cookie",
        R"({"MissileExpressV2": {"Triggers": [{"is": "MTPublishEvent", "EventName": "A", "UpkeepTime": 0.1}]}})");
    Test.Hold("Bag", R"({"CircleCollider": {"IsTrigger": true}, "MissileExpressV2": {
        "Triggers": [{"is": "MTPublishEventCustomTime", "Datas": [{"EventName": "Open", "PublishTime": 0.3}]}],
        "Reactions": [{"is": "MREventApplyByCollider", "EventName": "Open"}]}})");
    Dummy({3, 0});
    // The bag itself counts as a shot: with "Bag" there are 1 + 2 cookies = 3. "Cookie" has no
    // collider and opens nothing, so thrown as the bag it stays the one shot.
    for (const auto& [bag, shots] : {std::pair("Bag", 3u), {"Cookie", 1u}}) {
        Test.Shots.clear();
        SkillLauncher& launcher =
            Attach("TeacherShuviLauncher", R"("FireCount": 2, "MissileUnit2": {"MissileTemplate": "Cookie"},
            "MissileUnit": {"MissileTemplate": ")" +
                                               std::string(bag) + "\"}");
        // The throw comes at about 0.1 s. At 0.16 s neither bag is done: one opens 0.3 s after the
        // throw, the other lasts 0.1 s.
        Test.Run(0.16);
        EXPECT_TRUE(launcher.IsLaunching());
        // At 0.66 s both are over, and the next turn at 1.1 s has not come to add shots.
        Test.Run(0.5);
        EXPECT_FALSE(launcher.IsLaunching());
        EXPECT_EQ(Test.Shots.size(), shots);
        Test->DetachSkill(Teacher, *launcher.Context.Skill);
    }
}

TEST_F(Teachers, TeaHealsTheLeaderAndTheBottleHitsACrowdWhereItBreaks) {
    Hero.Hp = 100;
    OfTheSeason(71002);
    OfTheSeason(71003);
    // One unit from the enemy that is hit still lies within the burst, five units do not.
    const BattleUnitInfo &near = Dummy({3, 0}), &beside = Dummy({4, 0}), &far = Dummy({8, 0});
    Test.Run(3);
    EXPECT_EQ(Hero.Hp.Value(), 350);
    EXPECT_LT(near.Hp.Value(), near.MaxHp.Value());
    EXPECT_LT(beside.Hp.Value(), beside.MaxHp.Value());
    EXPECT_EQ(far.Hp.Value(), far.MaxHp.Value());
}

TEST_F(Teachers, ATurretWaitsForAnEnemyFiresThroughAPauseAndGoesWhenSpentOrWithAdelia) {
    const auto turret = [this] { return Test->Root().Find("Launcher_Turret"); };
    SkillLauncher& adelia = OfTheSeason(71001);
    Test.Run(2);
    // The turret is looked up from the battle's root, as it stands in the world and not on the
    // teacher.
    ASSERT_TRUE(turret());
    EXPECT_TRUE(Test.Shots.empty());
    {
        // The pause begins before there is an enemy, so all eight shots are fired while the
        // teacher's own launchers stand still.
        const Guard paused = Teacher.PauseLaunchers();
        Dummy({-6, 0});
        ASSERT_TRUE(Test.RunUntil([&] { return !turret(); }));
        EXPECT_EQ(Test.Shots.size(), 8u);
        EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 8);
        EXPECT_NEAR(Test.Shots[1].Time - Test.Shots[0].Time, 0.1, 0.021);
    }
    ASSERT_TRUE(Test.RunUntil([&] { return turret(); }));
    // The turret was attached with the teacher's skill, and has to go with it although it still
    // has shots left.
    Test->DetachSkill(Teacher, *adelia.Context.Skill);
    Test.Run(0.1);
    EXPECT_FALSE(turret());
}

TEST_F(Teachers, ATurretThatIsSetOutDuringAPauseFiresToo) {
    for (const char* address : {"Missile_Turret", "Launcher_Turret"}) Test.Hold(address);
    Dummy({3, 0});
    Attach("TeacherAdeliaLauncher", R"("FireCount": 2,
        "ExtraLauncherUnit": {"Address": "Launcher_Turret", "PoolCount": 2})");
    // The first turret is up at about 0.1 s and the second follows a beat later, at 0.2 s, when
    // the pause has already begun. Both have to empty themselves: 2 x 8 = 16 shots.
    Test.Run(0.15);
    const Guard paused = Teacher.PauseLaunchers();
    EXPECT_TRUE(Test.RunUntil([&] { return Test.Shots.size() == 16; }, 10)) << Test.Shots.size();
}

TEST_F(Teachers, TheMetronomeTicksAndHerCooldownWaitsWhileTheLeaderHasHerSupport) {
    SkillLauncher& claoudia = OfTheSeason(71004);
    const Animator& metronome = *claoudia.Object().GetBelow<Animator>();
    ASSERT_TRUE(Test.RunUntil([&] { return !Hero.UpkeepEffects().empty(); }, 3));
    // 7.8 s and then 0.4 s more enclose the end of the support, at about 8 s. Until then the
    // cooldown stays full, and it begins to run only once the launch is over.
    Test.Run(7.8);
    EXPECT_TRUE(claoudia.IsLaunching());
    EXPECT_EQ(claoudia.Cooldown(), 1);
    EXPECT_EQ(metronome.Playing(), "Tick");
    Test.Run(0.4);
    EXPECT_FALSE(claoudia.IsLaunching());
    EXPECT_LT(claoudia.Cooldown(), 0.1f);
    EXPECT_EQ(metronome.Playing(), "Idle");
}

TEST_F(Teachers, SupportThatReachesAFormerLeaderHoldsNothingUp) {
    BattleHeroInfo& next = Test.HeroAt({2, 0});
    SkillLauncher& claoudia = OfTheSeason(71004);
    ASSERT_TRUE(Test.RunUntil([&] { return claoudia.IsLaunching(); }, 3));
    // The lead changes while the support is still on its way. The launch must then end within a
    // second and not last the support's full time.
    Test->ChangeMainHero(next);
    EXPECT_TRUE(Test.RunUntil([&] { return !claoudia.IsLaunching(); }, 1));
}

TEST_F(Teachers, TheDieMultipliesTheFirstEffectAloneByTheFaceItShows) {
    const auto hit = [this](Decimal factor) {
        return Test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = factor}).Index;
    };
    SkillData skill = *Service<SkillTable>().FirstOfGroup(71005);
    // The second effect is fifty times as strong as the first. If it landed along with a throw,
    // the quotient below would lie far above 6.
    skill.Effects = {hit(1), hit(50)};
    SkillLauncher& darorir = *Test.Attach(Teacher, Test.Add(skill));
    const Animator& die = *darorir.Object().GetBelow<Animator>();
    Test.Run(2);
    EXPECT_EQ(die.Playing(), "Idle") << "there is nobody to throw it at";

    BattleUnitInfo& enemy = Dummy({3, 0});
    // One unmultiplied hit, applied by hand in the same context, is the measure by which the die's
    // hits are divided.
    Test->ApplySkillEffect(darorir.Context, &enemy, skill.Effects.front());
    const int64_t plainHit = enemy.MaxHp.Value() - enemy.Hp.Value();
    std::set<int64_t> faces;
    // Were the six faces equally likely, forty rolls would miss one of them in about 0.4% of runs,
    // by 6 x (5/6)^40.
    for (int roll = 0; roll < 40; roll++) {
        const int64_t before = enemy.Hp.Value();
        ASSERT_TRUE(Test.RunUntil([&] { return enemy.Hp.Value() < before; }, 6));
        const int64_t face = (before - enemy.Hp.Value()) / plainHit;
        EXPECT_EQ(die.Playing(), Format("Face{0}", face));
        EXPECT_GT(darorir.Cooldown(), 0.05f) << "it has run while the shot flew";
        faces.insert(face);
    }
    EXPECT_EQ(faces, (std::set<int64_t>{1, 2, 3, 4, 5, 6}));
}

TEST_F(Teachers, TheParasolShowsWhetherItHasCaughtAHit) {
    BattleUnitInfo& enemy = Dummy({3, 0});
    SkillLauncher& laviola = OfTheSeason(71008);
    const Animator& parasol = *laviola.Object().GetBelow<Animator>();
    const auto isOpen = [&] { return parasol.Playing() == "Open"; };
    ASSERT_TRUE(Test.RunUntil(isOpen, 1));
    // 5.8 s and then 0.4 s more enclose the moment at which an unused parasol shuts, about 6 s
    // after opening.
    Test.Run(5.8);
    EXPECT_TRUE(laviola.IsLaunching());
    Test.Run(0.4);
    EXPECT_EQ(parasol.Playing(), "Idle");
    EXPECT_FALSE(laviola.IsLaunching());

    ASSERT_TRUE(Test.RunUntil(isOpen, 7));
    Test->Attack(&enemy, Hero, {500});
    // The blow of 500 is swallowed whole. The launch goes on for the catch to be shown, and is
    // over within a second of the hit.
    EXPECT_EQ(Hero.Hp.Value(), Hero.MaxHp.Value());
    Test.Run(0.5);
    EXPECT_EQ(parasol.Playing(), "Catch");
    EXPECT_TRUE(laviola.IsLaunching());
    Test.Run(0.5);
    EXPECT_FALSE(laviola.IsLaunching());
}

TEST_F(Teachers, AParasolWithoutABlockStaysShutAndBeginsItsCooldown) {
    SkillData skill = *Service<SkillTable>().FirstOfGroup(71008);
    // Without effects no block can be put on the leader, so there is nothing for the launch to
    // wait for.
    skill.Effects.clear();
    SkillLauncher& laviola = *Test.Attach(Teacher, Test.Add(skill));
    Test.Run(1);
    EXPECT_FALSE(laviola.IsLaunching());
    EXPECT_LT(laviola.Cooldown(), 0.2f);
    EXPECT_EQ(laviola.Object().GetBelow<Animator>()->Playing(), "Idle");
}
