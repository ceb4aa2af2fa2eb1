/*
 * Checks Crocell's pillow, entrance, support and night mist in a simulated battle by the shots,
 * damage and effects recorded there. Tests attach one skill to a hero whose own list has been
 * cleared, so that no other skill of hers interferes. For the mist, CallMist plays the ultimate
 * until the game clock moves again, and the times in those tests count from there.
 */
#include "engine/world/Volume.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct CrocellSkills : testing::Test {
    static constexpr int32_t MistPillow = 14051, FiveMoreMinutes = 14421, Lullaby = 14251, Sleepwalk = 14451;
    TestBattle Test;
    BattleUnitInfo& Enemy = Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 1'000'000; }), {3, 2});

    BattleHeroInfo& Crocell(int32_t grade = 1) {
        ActorData row = *Service<ActorTable>().OfLevel(14001, grade);
        row.Skills.clear();
        BattleHeroInfo& hero = Test.Hero(row);
        Test->ChangeMainHero(hero);
        return hero;
    }
    static const SkillData& Row(int32_t group) { return *Service<SkillTable>().FirstOfGroup(group); }

    // Until the battle runs again.
    const SkillLauncher& CallMist(BattleHeroInfo& hero, const SkillData& row = Row(FiveMoreMinutes)) {
        const SkillLauncher& ultimate = *Test.Attach(hero, row);
        hero.Mana = hero.MaxMana();
        EXPECT_TRUE(Test->UseSpecialSkill(hero));
        const double stopped = FrameLoop::Current().Now(Clock::Game);
        // The game clock stands still during the clip, so its first movement marks the end. The
        // picture is sampled until then, and the smallest value is kept because the distortion is
        // negative.
        Test.RunUntil([&] {
            for (const Volume* volume : Volume::All())
                if (volume->LensDistortion) Bend = std::min(Bend, volume->LensDistortion->Intensity);
            return FrameLoop::Current().Now(Clock::Game) > stopped;
        });
        return ultimate;
    }
    float Bend = 0;  // the most that the picture has had
};

TEST_F(CrocellSkills, TheFanFollowsThePillowAlongItsLine) {
    BattleHeroInfo& hero = Crocell();
    hero.Direction = {0, 1};
    Test.Attach(hero, Row(MistPillow));
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    // Turned after the pillow but before the fan, which comes 0.15 s later and must keep the
    // stored line. From the new facing it would start near {0.5, 0}, about 0.7 away from the
    // expected {0, 0.5}.
    hero.Direction = {1, 0};
    Test.Run(0.3);
    ASSERT_EQ(Test.Shots.size(), 4u);
    EXPECT_NEAR(Test.Shots[1].Time - Test.Shots[0].Time, 0.15, 0.03);
    EXPECT_NEAR(Test.Shots[2].Direction.Y, 1, 0.001);
    EXPECT_LT((Test.Shots[2].From - Vec2{0, 0.5f}).Length(), 0.25);
}

TEST_F(CrocellSkills, HerEntranceBeginsWhereTheTargetStands) {
    Test.Hero();
    BattleHeroInfo& hero = Test.HeroAt({-1, 0});
    Test.Attach(hero, Row(Sleepwalk));
    Test->ChangeMainHero(hero);
    Test.Run(0.02);
    ASSERT_EQ(Test.Shots.size(), 1u);
    EXPECT_EQ(Test.Shots[0].From, Enemy.Position());
}

TEST_F(CrocellSkills, FromHerSecondGradeTheLullabyIsItsExtraEffect) {
    for (const int32_t grade : {1, 2}) {
        BattleHeroInfo& hero = Crocell(grade);
        Test.Attach(hero, Row(Lullaby));
        for (int hit = 0; hit < 100 && !Enemy.IsSleeping.Value(); hit++) Test->Attack(&hero, Enemy, {1});
        ASSERT_EQ(Enemy.UpkeepEffects().size(), 1u);
        EXPECT_EQ(Enemy.UpkeepEffects()[0]->Data().Index,
                  grade == 1 ? Row(Lullaby).Effects[0] : Row(Lullaby).ExtraEffects[0]);
        // Otherwise the enemy would still be asleep in the second round and the loop would not
        // strike at all.
        Enemy.UpkeepEffects()[0]->Dispose();
    }
}

TEST_F(CrocellSkills, TheMistBurstsWhenItsEffectHasLeftHer) {
    const SkillLauncher& ultimate = CallMist(Crocell());
    EXPECT_NEAR(Bend, -0.7, 0.1);
    EXPECT_FALSE(ultimate.Object().Get<Volume>()->Active()) << "the pulse is over";

    Test.Run(5.8);
    EXPECT_TRUE(ultimate.IsLaunching());
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
    Test.Run(0.4);
    EXPECT_FALSE(ultimate.IsLaunching());
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
}

TEST_F(CrocellSkills, TheMistWaitsWithItsBurstWhileABossIsAnnouncedAndEnters) {
    CallMist(Crocell());
    Test->EnemyInfos.Remove(&Enemy);
    // The mist's effect lasts about 6 s, so it is gone by now and the empty list of enemies holds
    // the burst back. Once the enemy is back, the pause does.
    Test.Run(7);
    Guard enters = Test->Party.PauseHeroesSkillLaunchers();
    Test->EnemyInfos.Add(&Enemy);
    Test.Run(1);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
    enters.Drop();
    Test.Run(0.4);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
}

TEST_F(CrocellSkills, ASecondRequestBurstsItAfterOneSecondAndOnlyOnce) {
    BattleHeroInfo& hero = Crocell();
    CallMist(hero);
    Test.Run(0.5);
    EXPECT_FALSE(Test->UseSpecialSkill(hero));
    // Makes 1 s in all, the shortest time the mist lies before a second request is taken.
    Test.Run(0.5);
    EXPECT_TRUE(Test->UseSpecialSkill(hero));
    Test.Run(0.2);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
    Test.Run(7);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
}

TEST_F(CrocellSkills, HigherGradesGetMoreOfTheMistButNeverItsLastEffect) {
    // The effects need grades 0, 0, 4, 4 and 5, and the last one listed is left out: grade 5 gets
    // two of three, and none of one.
    const struct {
        int32_t Grade;
        size_t Listed, Applied;
    } cases[] = {{3, 6, 2}, {4, 6, 4}, {5, 6, 5}, {5, 3, 2}, {5, 1, 0}};
    for (const auto& [grade, listed, applied] : cases) {
        BattleHeroInfo& hero = Crocell(grade);
        // A copy, so that the resizing does not reach the row in the shared table.
        auto row = std::make_shared<SkillData>(Row(FiveMoreMinutes));
        row->ExtraEffects.resize(listed);
        CallMist(hero, hero.Keep(row));
        EXPECT_EQ(hero.UpkeepEffects().size(), applied) << "grade " << grade << " of " << listed;
    }
}

}  // namespace
