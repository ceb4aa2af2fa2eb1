/*
 * Checks when followers offer themselves, and what comes of an offer taken or missed. The fixture
 * gathers heroes of separate groups and teaches them a launcher that waits 1 s at first and 10 s
 * between offers. Firings are counted from the events that the battle told.
 */
#include "game/testing/TestBattleRows.h"

namespace {

struct Offers : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Leader = Join(1);

    BattleHeroInfo& Join(int32_t group) {
        return Test.Hero(PlainActor([group](ActorData& it) { it.Group = group; }));
    }
    SkillLauncher& Teach(BattleHeroInfo& hero, const std::string& kind = "ZozovuOnfield2Launcher") {
        return Test.Attach(hero, "{\"" + kind + R"(": {"CoolTimeUnit": {"DueTime": 1, "PeriodTime": 10},
            "TriggerBattleEventUnit": {"BattleEvent": "ChangeMainHeroByQTE", "ExtraValues": [1]}}})");
    }
    int Firings() const { return Test.Count(eBattleEvent::AttackSkillFire); }
};

TEST_F(Offers, ComeFromOneFollowerAtATimeAndAPeriodApart) {
    BattleHeroInfo &second = Join(2), &third = Join(3);
    for (BattleHeroInfo* hero : {&Leader, &second, &third}) Teach(*hero);
    const auto open = [&] { return std::array{Leader.IsQTEOpen(), second.IsQTEOpen(), third.IsQTEOpen()}; };
    // The seconds add up: at 1.1 the second hero offers, at 4.1 the third, who had to wait for
    // that window to close, and at 7.1 nobody. At 10.9 the 10 s since the first offer aren't over,
    // at 11.1 they are. The leader's column stays false.
    const std::pair<double, std::array<bool, 3>> course[] = {
        {0.9, {}}, {0.2, {false, true, false}}, {3, {false, false, true}}, {3, {}},
        {3.8, {}}, {0.2, {false, true, false}}};
    for (const auto& [seconds, expected] : course) {
        Test.Run(seconds);
        EXPECT_EQ(open(), expected) << seconds;
    }
    EXPECT_EQ(Firings(), 0);
}

TEST_F(Offers, FireTheSkillOnlyWhenTakenInTime) {
    BattleHeroInfo &second = Join(2), &third = Join(3);
    Teach(second);
    Teach(third);
    Test.Run(4.5);
    ASSERT_TRUE(Test->ChangeMainHero(second));
    EXPECT_EQ(Firings(), 0) << "its window has closed";
    ASSERT_TRUE(Test->ChangeMainHero(third));
    ASSERT_EQ(Firings(), 1);
}

TEST_F(Offers, ThatWatchEventsNeedOneButNoDueTimeAndAreNotShortened) {
    BattleHeroInfo& second = Join(2);
    SkillLauncher& launcher = Teach(second, "BelethOnField2Launcher");
    const auto opensAfter = [&](double seconds) {
        Test.Run(seconds);
        EXPECT_FALSE(second.IsQTEOpen());
        Test->PublishBattleEvent({.Kind = eBattleEvent::NextWave});
        return second.IsQTEOpen();
    };
    // With the period halved to 5 s, the event 9.8 s after the first offer would already open
    // another.
    Give(second, [](UpkeepEffect&, AbilityBuild& to) { to.CorrectAllSkillPeriodTimeRate = -0.5f; });
    EXPECT_TRUE(opensAfter(0.1));
    launcher.CorrectCooltime(-5);
    EXPECT_FALSE(opensAfter(9.8));
    EXPECT_TRUE(opensAfter(0.4));
}

}  // namespace
