/*
 * Plays a hero's skills in a simulated battle and counts what comes of them: missiles, hits or
 * stacks of an effect. A test learns its skills first, then lets time pass or brings about the
 * moment that a skill waits for, such as an event, a change of the leading hero or an ultimate.
 * Time runs on within a test, so later numbers rest on the earlier steps.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/testing/TestHeroSkills.h"

namespace {

struct LerajeSkills : HeroSkillsTest<13004> {
    static constexpr int32_t Parcel = 13101, ReturnToSender = 13151, Postmark = 13201, Reminder = 13371,
                             SpecialDelivery = 13421, SignHere = 13461, Grade2 = 13471, Grade4 = 13481,
                             Grade6 = 13486;

    // Publishes the event directly, so that a test need not play out what would cause it.
    void Tell(eBattleEvent kind, BattleUnitInfo& owner, BattleUnitInfo* target = nullptr) {
        Test->PublishBattleEvent({.Kind = kind, .Owner = &owner, .Target = target});
    }
};

TEST_F(LerajeSkills, AParcelBurstsAlsoWhereNobodyIsAndOnlyTheBurstHits) {
    Learn(Parcel);
    Test.Run(2);
    ASSERT_EQ(ShotsOf("Missile_ParcelBurst").size(), 1u);
    // The parcel is the first shot and its burst the second, about 5 units from where the parcel
    // set out.
    EXPECT_NEAR((Test.Shots[1].From - Test.Shots[0].From).Length(), 5, 0.3);

    Dummy({3, 0});
    Test.Run(1.6);
    EXPECT_EQ(Hits(), 1);
}

TEST_F(LerajeSkills, ReturnToSenderCoolsDownOnlyWhenTheLetterIsBack) {
    const SkillLauncher& launcher = Learn(ReturnToSender);
    ASSERT_TRUE(Test.RunUntil([&] { return !Test.Shots.empty(); }));
    EXPECT_TRUE(Hero.GetUseWeaponStatus());
    Test.Run(0.6);
    EXPECT_FALSE(Hero.GetUseWeaponStatus()) << "the clip is over";
    // The launch outlasts the clip: the weapon is free again while the letter is still under way.
    EXPECT_TRUE(launcher.IsLaunching());

    RunWhileItFires(launcher);
    EXPECT_FALSE(Test.Shots[0].Missile);
    EXPECT_LT(launcher.Cooldown(), 0.1f);
}

TEST_F(LerajeSkills, TheSecondGradeStacksWhileSheLeadsAndFadesWhileSheFollows) {
    Learn(Grade2);
    const auto stacksAfter = [&](double seconds) {
        Test.Run(seconds, 0.1);
        return EffectsOn(Hero, Grade2);
    };
    // Three stacks in 35 seconds fit a period of about ten, with some five seconds left over. Were
    // those to count on after the change of leader, a stack would be lost within the next 9.
    EXPECT_EQ(stacksAfter(35), 3);
    Lead(Other);
    EXPECT_EQ(stacksAfter(9), 3) << "a change begins the period anew";
    EXPECT_EQ(stacksAfter(2), 2);

    Guard pause = Hero.PauseLaunchers();
    EXPECT_EQ(stacksAfter(15), 2);
    pause.Drop();
    EXPECT_EQ(stacksAfter(9), 2) << "and so does the end of a pause";

    Lead(Hero);
    // About ten more periods on top of 2 stacks would give about 12, so 10 is the ceiling.
    EXPECT_EQ(stacksAfter(100), 10);
}

TEST_F(LerajeSkills, TheFourthGradeStacksTwiceForTheUltimatesOfOthers) {
    Learn(Grade4);
    Tell(eBattleEvent::UseSpecialSkill, Hero);
    EXPECT_EQ(EffectsOn(Hero, Grade4), 0);
    // The third ultimate finds the stacks full and adds none.
    for (const int stacks : {1, 2, 2}) {
        Tell(eBattleEvent::UseSpecialSkill, Other);
        EXPECT_EQ(EffectsOn(Hero, Grade4), stacks);
    }
}

TEST_F(LerajeSkills, EachMarkGetsItsOwnReminderUnlessItsBearerIsGone) {
    Learn(Reminder);
    BattleUnitInfo &stays = Dummy({3, 0}), &falls = Dummy({-3, 0});
    // Three marks on two bearers: the one on the fallen enemy lapses, and the two on the other
    // both count, so a second mark does not replace the first.
    for (BattleUnitInfo* marked : {&stays, &falls, &stays}) Tell(eBattleEvent::LockOnUpkeepEffect, Hero, marked);
    Test->Die(nullptr, falls, {});
    Test.Run(0.9);
    EXPECT_TRUE(Test.Shots.empty());
    Test.Run(0.2);
    EXPECT_EQ(Test.Shots.size(), 2u);
}

TEST_F(LerajeSkills, EveryFourthPostmarkBringsTheBulkMail) {
    Learn(Postmark);
    Learn(Grade6);
    Dummy({3, 0});
    Test.Run(12);
    EXPECT_EQ(ShotsOf("Missile_Postmark").size(), 8u);
    EXPECT_EQ(ShotsOf("Missile_SkyLetter").size(), 2u);
}

TEST_F(LerajeSkills, SheOffersOnlyAsAFollowerAndDeliversWhenTheOfferIsTaken) {
    Learn(SignHere);
    Dummy({3, 0});
    // She leads at first, and 16 seconds with an enemy at hand bring no offer.
    EXPECT_FALSE(Test.RunUntil([&] { return Hero.IsQTEOpen(); }, 16));
    Lead(Other);
    ASSERT_TRUE(Test.RunUntil([&] { return Hero.IsQTEOpen(); }, 1));
    // Taking the lead is what accepts the offer.
    Lead(Hero);
    Test.Run(1);
    EXPECT_EQ(Hits(), 1);
}

TEST_F(LerajeSkills, TheUltimateHitsInTheStoppedBattleAndOnceMoreAtItsEnd) {
    const SkillLauncher& ultimate = Learn(SpecialDelivery);
    Dummy({3, 0});
    UseUltimate(Hero);
    const double stopped = Now();
    ASSERT_TRUE(Test.RunUntil([&] { return Hits() == 3; }));
    // The battle's clock must stand still although the test runs on.
    Test.Run(0.2);
    EXPECT_EQ(Now(), stopped);
    RunWhileItFires(ultimate);
    EXPECT_EQ(Hits(), 4);
}

TEST_F(LerajeSkills, TheUltimateHastensHerFromTheFifthGradeOn) {
    BattleHeroInfo& senior = Enter(13005);
    for (BattleHeroInfo* hero : {&Hero, &senior}) {
        if (hero != &Hero) Lead(*hero);
        const SkillLauncher& ultimate = Learn(*hero, SpecialDelivery);
        UseUltimate(*hero);
        RunWhileItFires(ultimate);
        EXPECT_EQ(EffectsOn(*hero, SpecialDelivery), hero == &senior ? 1 : 0);
    }
}

}  // namespace
