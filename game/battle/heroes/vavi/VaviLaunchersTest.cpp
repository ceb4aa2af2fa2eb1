/*
 * Plays Vavi's skills in a simulated battle and judges them by shots, damage events and health.
 * Each test attaches the skill it needs from the skill table by group, then either spends her mana
 * on the ultimate or changes the main hero, which is what sets off the bags.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct VaviSkills : testing::Test {
    static constexpr int32_t BigPebble = 12921, CookieBag = 12951, WrongBag = 12961;

    TestBattle Test;
    BattleHeroInfo& Vavi = Test.Hero(*Service<ActorTable>().Find(12501));

    SkillLauncher& Learn(int32_t group) { return *Test.Attach(Vavi, *Service<SkillTable>().FirstOfGroup(group)); }
    static bool IsStone(const BattleUnitInfo& unit) {
        return unit.FindUpkeepEffect(eSkillEffectType::PetrificationUpkeepEffect);
    }
    // Clears the change cooldown first, so that a test can swap heroes back and forth without
    // waiting. A failed ASSERT leaves only this helper, not the test that called it.
    void Lead(BattleHeroInfo& hero) {
        hero.ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(hero));
    }
};

TEST_F(VaviSkills, TheUltimatePetrifiesInTheStoppedBattleAndStrikesThoseWhoAreThereThen) {
    const SkillLauncher& ultimate = Learn(BigPebble);
    BattleUnitInfo& early = Test.Enemy(PlainActor(), {3, 0});
    Vavi.Mana = Vavi.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(Vavi));
    // The game clock must still show this value once the first enemy is stone.
    const double stopped = FrameLoop::Current().Now(Clock::Game);
    ASSERT_TRUE(Test.RunUntil([&] { return IsStone(early); }));
    EXPECT_EQ(FrameLoop::Current().Now(Clock::Game), stopped);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
    // Arrives between the petrifying and the strike, so it is hit but not turned to stone.
    BattleUnitInfo& late = Test.Enemy(PlainActor(), {-3, 0});

    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 2);
    EXPECT_FALSE(IsStone(late));
}

TEST_F(VaviSkills, TheCookieComesOutOfTheBagAndHeals) {
    const SkillLauncher& launcher = Learn(CookieBag);
    // Another hero leads first, so that the next Lead is a real change to Vavi.
    Lead(Test.HeroAt({-1, 0}));
    Vavi.Hp = 100;
    Lead(Vavi);
    Test.Run(0.2);
    EXPECT_TRUE(launcher.IsLaunching());
    ASSERT_TRUE(Test.RunUntil([&] { return !launcher.IsLaunching(); }));
    // The bag is the first shot and the cookie the second, which starts at the bag's point.
    ASSERT_EQ(Test.Shots.size(), 2u);
    EXPECT_TRUE(Test.Shots[0].Missile) << "the launch ends as the bag opens";
    EXPECT_LT((Test.Shots[1].From - Vavi.GetExtraPosition("CookieBag")).Length(), 0.1);
    Test.Run(1);
    EXPECT_EQ(Vavi.Hp.Value(), 100 + Vavi.MaxHp.Value() / 10);
}

TEST_F(VaviSkills, ABagThatNeverOpensDoesNotHoldUpTheNext) {
    Learn(CookieBag);
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    for (size_t thrown = 1; thrown <= 2; thrown++) {
        Lead(other);
        Lead(Vavi);
        Test.Run(0.1);
        ASSERT_EQ(Test.Shots.size(), thrown);
        // Takes the bag away before it opens; the next round must still throw one, making two
        // shots in all.
        Test.Shots.back().Missile->Release();
        Test.Run(0.1);
    }
}

TEST_F(VaviSkills, OffersTheWrongBagToZozovuAlone) {
    Learn(WrongBag);
    BattleHeroInfo& zozovu = Test.Hero(*Service<ActorTable>().Find(10001), {1, 1});
    // Has enough health to live through all eight hits.
    Test.Enemy(PlainActor([](ActorData& it) { it.MaxHp = 1'000'000; }), {5, 0});
    Lead(Test.HeroAt({-1, 0}));
    EXPECT_FALSE(Test.RunUntil([&] { return Vavi.IsQTEOpen(); }, 15));
    Lead(zozovu);
    ASSERT_TRUE(Test.RunUntil([&] { return Vavi.IsQTEOpen(); }, 0.1));
    Lead(Vavi);
    Test.Run(2);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 8);
}

}  // namespace
