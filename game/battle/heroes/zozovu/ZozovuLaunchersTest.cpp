/*
 * Tests Zozovu's ultimate, her entrances, her grades and her kill skill in a simulated battle. The
 * fixture's hero brings the skills of her grades along, and Learn adds the one under test. Lead
 * changes the main hero, which triggers the entrances and starts or ends what depends on her
 * leading; effects are then read from ability values, upkeep effects and damage events.
 */
#include "game/testing/TestBattleRows.h"

namespace {

struct ZozovuSkills : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Zozovu = Test.Hero(*Service<ActorTable>().Find(10003));  // with both skills of her grades

    SkillLauncher& Learn(int32_t group) {
        return *Test.Attach(Zozovu, *Service<SkillTable>().FirstOfGroup(group));
    }
    BattleUnitInfo& Dummy(Vec2 at) { return Test.Enemy(PlainActor(), at); }
    void Lead(BattleHeroInfo& hero) {
        // Without this a second change soon after the first could be refused.
        hero.ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(hero));
    }
};

TEST_F(ZozovuSkills, TheUltimateFreezesFirstAndStrikesThoseWhoAreThereThen) {
    const SkillLauncher& ultimate = Learn(10421);
    // One enemy within reach of the ultimate and one well outside it.
    BattleUnitInfo &early = Dummy({3, 0}), &far = Dummy({30, 0});
    Zozovu.Mana = Zozovu.MaxMana();
    ASSERT_TRUE(Test->UseSpecialSkill(Zozovu));
    ASSERT_TRUE(Test.RunUntil([&] { return early.IsFreezing.Value(); }));
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
    // Comes after the freezing, so the strike hits it along with the early one, making two hits,
    // yet it stays unfrozen.
    BattleUnitInfo& late = Dummy({-3, 0});

    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 2);
    EXPECT_FALSE(late.IsFreezing.Value() || far.IsFreezing.Value());
}

TEST_F(ZozovuSkills, TheUltimateKeepsItsAnchorsOnTheCornersOfTheView) {
    const SkillLauncher& ultimate = Learn(10421);
    // Moves the view away from the origin, so that anchors left at their starting place would fail
    // the checks.
    Zozovu.WhenTeleport({10, -4});
    Test->Camera.AttachVCam(Zozovu);
    Test.Run(0.5);
    const Rect seen = Test->Seen();
    ASSERT_GT(seen.Center().X, 1);
    const auto at = [&](const char* name) {
        return FindExtraObject({}, ultimate.Object(), name)->Position().XY();
    };
    EXPECT_TRUE(ultimate.Object().Position().XY().Near(seen.Center()));
    // The view's X and Y are its lower left corner. A view with X 2 and width 16 has its left
    // anchors at 2 and its right ones at 18.
    EXPECT_TRUE(at("AnchorBottomLeft").Near({seen.X, seen.Y}));
    EXPECT_TRUE(at("AnchorTopRight").Near({seen.X + seen.Width, seen.Y + seen.Height}));
}

TEST_F(ZozovuSkills, EachEntranceHitsWithTheStrengthOfHerSecondGrade) {
    Learn(10451);
    Learn(10461);
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    BattleUnitInfo& enemy = Dummy({2, 0});
    const auto attack = [&] { return Zozovu.GetAbilityValue(eAbilityType::AttackMagicalMax); };
    const Decimal plain = attack();
    // The first round is an ordinary change, the second a change on her own offer.
    for (const bool onHerOffer : {false, true}) {
        Lead(other);
        // Also waits for the strength of the first entrance to run out, or the second round would
        // not start from the plain value.
        if (onHerOffer) ASSERT_TRUE(Test.RunUntil([&] { return Zozovu.IsQTEOpen() && attack() == plain; }));
        EXPECT_EQ(attack(), plain);
        // Drops the events of the round before, so that the single hit counted below belongs to
        // this entrance.
        Test.Events.clear();
        Lead(Zozovu);
        // Read before any time passes: the strength is there as soon as she leads.
        EXPECT_GT(attack(), plain);
        Test.Run(0.5);
        EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
        // Both entrances hit, but only the one on her offer freezes.
        EXPECT_EQ(enemy.IsFreezing.Value(), onHerOffer);
    }
}

TEST_F(ZozovuSkills, WhoIsBackSoonHasAClearHeadOnce) {
    Learn(10451);
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    for (int i = 0; i < 2; i++) {
        Lead(other);
        Lead(Zozovu);
        // Still two after the second return: coming back renews the effects and does not stack
        // them.
        EXPECT_EQ(Zozovu.UpkeepEffects().size(), 2u);
    }
}

TEST_F(ZozovuSkills, HerThirdGradeGathersOnlyWhileSheLeads) {
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    const Decimal plain = Zozovu.GetAbilityValue(eAbilityType::CriticalChance);
    const auto stepsAfter = [&](double seconds) {
        Test.Run(seconds);
        // Counts steps of 0.02 in critical chance: a gain of 0.04 times 50 is 2.
        return ((Zozovu.GetAbilityValue(eAbilityType::CriticalChance) - plain) * 50).Round().To();
    };
    // The times lie around a period of five seconds: nothing at 4.8, two steps at 10.3. Losing the
    // lead takes all steps away at once, and none gather during the 8 seconds that she is off.
    EXPECT_EQ(stepsAfter(4.8), 0);
    EXPECT_EQ(stepsAfter(5.5), 2);
    Lead(other);
    EXPECT_EQ(stepsAfter(0.1), 0);
    EXPECT_EQ(stepsAfter(8), 0);
    Lead(Zozovu);
    EXPECT_EQ(stepsAfter(4.8), 0) << "a whole period from her return";
    EXPECT_EQ(stepsAfter(0.4), 1);
}

TEST_F(ZozovuSkills, OnlyHerOwnKillsChillThoseNearHer) {
    Learn(10301);
    BattleHeroInfo& other = Test.HeroAt({-1, 0});
    // Stands near her and is not killed, so its speed shows whether the chill went out.
    BattleUnitInfo& witness = Test.Enemy(*Service<ActorTable>().Find(20001), {2, 0});
    const Decimal speed = witness.GetAbilityValue(eAbilityType::MovePower);
    // Names the killer directly, so no fight is needed; the same death is then repeated with her
    // as the killer.
    Test->Die(&other, Dummy({1, 1}), {});
    EXPECT_EQ(witness.GetAbilityValue(eAbilityType::MovePower), speed);
    Test->Die(&Zozovu, Dummy({1, 1}), {});
    EXPECT_LT(witness.GetAbilityValue(eAbilityType::MovePower), speed);
}

}  // namespace
