/*
 * These tests give Vavi one guarding skill at a time, in a battle that she leads with a mate one
 * unit to her left. They move the lead, health and time about, then check which upkeep effects lie
 * on whom and how many were put on. Several run to just before and just after a limit, so the sums
 * of their run times matter.
 */
#include "game/battle/core/bases/MissileBase.h"
#include "game/battle/core/units/BattleSubUnitInfo.h"
#include "game/core/TimeController.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct VaviGuards : testing::Test {
    static constexpr int32_t Devvie = 12701, HardCrust = 12751, SnackBreak = 12971, TwoCookieFace = 12981,
                             PackedLunch = 12911, WellEarned = 12991;
    TestBattle Test;
    BattleHeroInfo& Vavi = Test.Hero(*Service<ActorTable>().Find(12501));
    BattleHeroInfo& Mate = Test.HeroAt({-1, 0});

    void Learn(int32_t group) { Test.Attach(Vavi, *Service<SkillTable>().FirstOfGroup(group)); }
    // The wait between two changes of lead is cleared first, so that a test can change it whenever
    // it likes.
    void Lead(BattleHeroInfo& hero) {
        hero.ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(hero));
    }
    // Counts the upkeep effects put on, which equals the firings as long as a firing puts on one.
    int Firings() const { return Test.Count(eBattleEvent::ApplyUpkeepEffect); }
};

TEST_F(VaviGuards, ATauntLiesOnlyOnThoseSelectedLast) {
    const SkillData& taunt = Test.Skill({Test.Add(Effect(eSkillEffectType::AggroOnlyOneUpkeepEffect)).Index});
    const BattleUnitInfo& far = Test.Enemy({4, 0});
    Test.Attach(Vavi, R"({"AggroLauncher": {"CoolTimeUnit": {"PeriodTime": 1},
        "SelectTargetUnit": {"SelectType": "ActorByOwnerNearest", "Distance": 9}}})",
                taunt);
    Test.Run(0.5);
    EXPECT_EQ(far.UpkeepEffects().size(), 1u);

    // Nearer than the first enemy, so the next firing selects this one and has to take the taunt
    // off the other.
    const BattleUnitInfo& near = Test.Enemy({2, 0});
    Test.Run(1);
    EXPECT_TRUE(far.UpkeepEffects().empty());
    EXPECT_EQ(near.UpkeepEffects().size(), 1u);
}

TEST_F(VaviGuards, AShieldTakesThePlaceOfTheOneBefore) {
    Learn(HardCrust);
    Test.Run(15);
    // Two were put on but one is left, as a firing removes the old shield before it adds its own.
    EXPECT_EQ(Firings(), 2);
    EXPECT_EQ(Vavi.UpkeepEffects().size(), 1u);
}

TEST_F(VaviGuards, TheStatueDrawsEnemiesAndBurstsAsItDies) {
    const BattleSubUnitInfo& enemy = Test.Enemy(PlainActor(), {-3, 0});
    Learn(Devvie);
    Test.Run(1.5);
    ASSERT_EQ(Test->HeroSummonInfos.size(), 1u);
    EXPECT_EQ(enemy.GetBattleTarget(), Test->HeroSummonInfos[0]);

    // The death of somebody else must not set off the statue's burst: the count of hits stays at
    // 1.
    Test->Die(nullptr, Test.Enemy({9, 9}), {});
    Test.Run(2.5);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1) << "by its landing";
    Test.Run(0.9);
    EXPECT_TRUE(Test->HeroSummonInfos.empty());
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 2);

    Test->EffectAlpha = 0.5f;
    // The burst's missile is still in the scene although the statue that fired it is gone, and its
    // context has to remain usable.
    const auto bursts = Test->Root().GetAllBelow<MissileBase>();
    ASSERT_FALSE(bursts.empty());
    EXPECT_EQ(Test->EffectAlphaOf(bursts.back()->Context, {}), 0.5f) << "as all that the party does";
}

TEST_F(VaviGuards, HerSnackBreakCountsFromWhenSheGivesUpTheLead) {
    Learn(SnackBreak);
    Test.Run(5);
    Lead(Mate);
    // The 5 s in the lead count for nothing: 3.9 s after the change there is no effect, and at 4.2
    // s there is one.
    Test.Run(3.9);
    EXPECT_EQ(Firings(), 0);
    Test.Run(0.3);
    EXPECT_EQ(Vavi.UpkeepEffects().size(), 1u);
    Lead(Vavi);
    Test.Run(5);
    EXPECT_EQ(Firings(), 1);
    EXPECT_TRUE(Vavi.UpkeepEffects().empty());
}

TEST_F(VaviGuards, SheHelpsAnotherLeaderAtExactlyTheShareAndOnceACooldown) {
    Learn(TwoCookieFace);
    Test.Run(1.1);
    // Vavi leads at this point, and her own low health must not set the skill off.
    Vavi.Hp = 1;
    Mate.Hp = 301;
    Lead(Mate);
    EXPECT_EQ(Firings(), 0);
    // 301 was too much and 300 is enough, so the limit itself counts. The further drop to 200
    // falls within the cooldown and adds nothing.
    Mate.Hp = 300;
    Mate.Hp = 200;
    EXPECT_EQ(Firings(), 1);

    Lead(Vavi);
    Test.Run(41);
    Mate.Hp = 200;
    // Cleared after the health was set, so that what is counted below comes from the change of
    // lead.
    Test.Events.clear();
    Lead(Mate);
    EXPECT_EQ(Firings(), 1) << "by the change alone";
}

TEST_F(VaviGuards, HerRewardForAnUltimateComesAfterItsShow) {
    Learn(WellEarned);
    Give(Vavi, [](auto&, AbilityBuild& to) { to.HPRecoveryBonusRate = 0.5; });
    Mate.Hp = 100;
    {
        // A scale of 0 stops game time, on which the delay of the reward runs, so 2 s pass without
        // any healing.
        const Guard show = Test->Game.Time.AddScale(0);
        Test->PublishBattleEvent({.Kind = eBattleEvent::UseSpecialSkill, .Owner = &Mate});
        Test.Run(2);
        EXPECT_EQ(Mate.Hp.Value(), 100);
    }
    Test.Run(3);
    EXPECT_EQ(Mate.Hp.Value(), 190) << "with her own bonus";
}

TEST_F(VaviGuards, SheHandsOverHerLunchAsSheLeavesUnlessItCoolsDown) {
    Learn(PackedLunch);
    // The first handover fires, the second comes about 0.2 s later and falls within the cooldown,
    // the third comes after 15 s and fires again: 1, 1, 2.
    for (const double lead : {0.1, 0.1, 15.0}) {
        Test.Run(lead);
        Lead(Mate);
        // The skill fires a frame after she has left the lead, so some time has to pass before
        // counting.
        Test.Run(0.1);
        EXPECT_EQ(Firings(), lead < 1 ? 1 : 2);
        Lead(Vavi);
    }
}

}  // namespace
