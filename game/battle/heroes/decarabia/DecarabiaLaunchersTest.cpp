/*
 * Checks Decarabia's skills in a simulated battle, partly through whole launchers and partly with
 * a single creature let loose without one. Time runs in stretches that end between the steps of a
 * leap, a hold or a cooldown, so the expected numbers depend on the durations in the skill and
 * missile data.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct DecarabiaSkills : testing::Test {
    static constexpr int32_t Twinkle = 15051, ClingyFriends = 15101, FlyingFish = 15201, GoodCatch = 15401,
                             SpringTide = 15421, EbbAndFlow = 15471;

    TestBattle Test;
    BattleHeroInfo& Decarabia = Test.Hero(*Service<ActorTable>().Find(15001));

    SkillLauncher& Learn(int32_t group) {
        return *Test.Attach(Decarabia, *Service<SkillTable>().FirstOfGroup(group));
    }
    BattleUnitInfo& Dummy(Vec2 at) {
        return Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 100'000'000; }), at);
    }
    // One creature, without a launcher that would send more.
    Ref<MissileBase> LetLoose(const std::string& address, int32_t group, const BattleTarget& target, Vec2 from) {
        // Context and target go in before the start position, for the creature's life is built on
        // both. The reference returned turns false once the creature is gone, which is how the
        // tests see its end.
        auto* creature = Test->Make<MissileBase>(Test.Hold(address));
        creature->Setup({&Test.Battle(), &Decarabia, Service<SkillTable>().FirstOfGroup(group)}, target);
        creature->SetupStartInfo(from);
        return *creature;
    }
    int Hits() const { return Test.Count(eBattleEvent::Damaged); }
};

TEST_F(DecarabiaSkills, AStarfishFollowsItsTargetThroughTheLeapAndSlapsUntilItsTimeIsOver) {
    BattleUnitInfo& enemy = Dummy({4, 0});
    const auto starfish = LetLoose("Missile_Twinkle", Twinkle, &enemy, {});
    // Start and target are both at height 0, so the 1.6 is the arc alone.
    Test.Run(0.2);
    EXPECT_NEAR(starfish->Position().Y, 1.6, 0.05);
    // Moved in mid-leap: the flight reckons its way anew each frame and so still ends on the
    // target.
    enemy.WhenTeleport({4, 2});
    Test.Run(0.26);
    EXPECT_LT((starfish->Position() - Vec2{4, 2}).Length(), 0.01);
    EXPECT_EQ(Hits(), 0);
    ASSERT_TRUE(Test.RunUntil([&] { return !starfish; }, 2.6));
    // Seven are the strike at 0.5 and six more. The end is asked for before each period and not
    // after it, so the seventh falls at 2.5 or later.
    EXPECT_EQ(Hits(), 7) << "at 0.5, and after each period that begins before 2.5";
}

TEST_F(DecarabiaSkills, AStarfishLeapsOnOnlyToWhomItTouches) {
    BattleUnitInfo &first = Dummy({4, 0}), &beside = Dummy({5.1f, 0}), &far = Dummy({-4, 0});
    const auto starfish = LetLoose("Missile_Twinkle", Twinkle, &first, {});
    Test.Run(0.2);
    // Its target is lost in the air, so it lands where that was last seen, strikes nobody there
    // and goes on to the one it touches.
    first.Dispose();
    ASSERT_TRUE(Test.RunUntil([&] { return Hits() == 1; }, 1));
    EXPECT_LT((starfish->Position() - beside.Position()).Length(), 0.01);
    beside.Dispose();
    EXPECT_TRUE(Test.RunUntil([&] { return !starfish; }, 0.5));
    EXPECT_EQ(far.Hp.Value(), far.MaxHp.Value());
}

TEST_F(DecarabiaSkills, AFriendWaitsForSomebodyAndCountsItsTimeFromThere) {
    const auto creature = LetLoose("Missile_ClingyFriend", ClingyFriends, BattleTarget::At({4, 0}), {4, 0});
    // Longer than the creature holds on. If its time ran from here, only the first strike would be
    // left, and not five.
    Test.Run(5);
    ASSERT_TRUE(creature);
    BattleUnitInfo& enemy = Dummy({4.5f, 0});
    Test.Run(0.1);
    enemy.WhenTeleport({6, 3});
    Test.Run(0.1);
    EXPECT_LT((creature->Position() - enemy.PositionCenter()).Length(), 0.01);
    ASSERT_TRUE(Test.RunUntil([&] { return !creature; }, 2.3));
    EXPECT_EQ(Hits(), 5);
}

TEST_F(DecarabiaSkills, FriendsTellOfNoLaunchAndSpendTheirCooldownWithoutAnEnemy) {
    const SkillLauncher &twinkle = Learn(Twinkle), &friends = Learn(ClingyFriends);
    Test.Run(0.6);
    EXPECT_EQ(twinkle.Cooldown(), 1.f);
    EXPECT_LT(friends.Cooldown(), 0.2f);

    // Twinkle goes, so that only the friends shoot. Their rounds without an enemy still put a
    // missile on herself, hence the clearing further down.
    Test->DetachSkill(Decarabia, *twinkle.Context.Skill);
    Test.Run(0.6);
    Dummy({3, 0});
    Test.Shots.clear();
    Test.Run(0.7);
    // Two creatures, and then the one on herself, which is fired last.
    ASSERT_EQ(Test.Shots.size(), 3u);
    EXPECT_EQ(Test.Shots[2].Target.Unit(), &Decarabia);
    EXPECT_EQ(Test.Count(eBattleEvent::AttackSkillFire), 0);
}

TEST_F(DecarabiaSkills, AShoalKeepsItsHeadingWhereverSheGoes) {
    Dummy({4, 0});
    Learn(FlyingFish);
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    Decarabia.WhenTeleport({0, 3});
    Test.Run(1);
    ASSERT_EQ(Test.Shots.size(), 3u);
    EXPECT_NEAR(Test.Shots[2].Time - Test.Shots[0].Time, 0.28, 0.08);
    // The start of a shot moves with her, 3 up, while the heading stays that of the first.
    EXPECT_NEAR(Test.Shots[2].From.Y - Test.Shots[0].From.Y, 3, 0.1);
    EXPECT_LT((Test.Shots[2].Direction - Test.Shots[0].Direction).Length(), 0.01);
}

TEST_F(DecarabiaSkills, SheHasOneSetOfEffectsInTheLeadAndAnotherBehind) {
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    Learn(EbbAndFlow);
    for (BattleHeroInfo* leader : {&Decarabia, &other, &Decarabia}) {
        leader->ChangeOnOffCoolTime = 0;
        Test->ChangeMainHero(*leader);
        Test.Run(0.1);
        const bool leads = leader == &Decarabia;
        EXPECT_EQ(bool(Decarabia.FindUpkeepEffect(eSkillEffectType::CorrectAbilityUpkeepEffect)), leads);
        // Just one of the two sets may lie on her, for the change removes the whole group before
        // it applies the other.
        EXPECT_NE(bool(Decarabia.FindUpkeepEffect(eSkillEffectType::CorrectAllSkillPeriodTimeRateUpkeepEffect)),
                  leads);
    }
}

TEST_F(DecarabiaSkills, HerWeaponAnswersEveryKillOfAnybody) {
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    Learn(GoodCatch);
    for (BattleHeroInfo* killer : {&Decarabia, &other}) Test->Attack(killer, Test.Enemy({3, 0}), {1'000'000});
    EXPECT_EQ(Test.Count(eBattleEvent::ApplyUpkeepEffect), 2);
}

TEST_F(DecarabiaSkills, TheBattleStandsThroughHerWholeUltimate) {
    Dummy({3, 0});
    const SkillLauncher& ultimate = Learn(SpringTide);
    Decarabia.Mana = Decarabia.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(Decarabia));
    const double stopped = FrameLoop::Current().Now(Clock::Game);
    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    EXPECT_NEAR(FrameLoop::Current().Now(Clock::Game), stopped, 0.03);
    Test.Run(0.2);
    EXPECT_EQ(Hits(), 1);
}

}  // namespace

TEST_F(DecarabiaSkills, SheJumpsAgainWhileSheLeadsAndSoonerWithHerGem) {
    constexpr int32_t PuddleJump = 15451, Puddles = 72033;
    Dummy({1, 0});
    Learn(PuddleJump);
    Learn(Puddles);
    for (int kills = 0; kills < 2; kills++) Test->Attack(&Decarabia, Test.Enemy({9, 0}), {1000});
    // 25 s less 5 is 20, so there is nothing by 19.5 and one jump by 20.5. If both kills counted,
    // she would jump at 15.
    Test.Run(19.5);
    EXPECT_TRUE(Test.Shots.empty());
    Test.Run(1);
    EXPECT_EQ(Test.Shots.size(), 1u) << "the first kill has taken 5 s off the 25";
}
