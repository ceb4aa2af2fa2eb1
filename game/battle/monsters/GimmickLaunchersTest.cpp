/*
 * Drives the gauges of the weather launchers by switching whether the hero leads, then compares
 * the number of firings and the effects left on the hero. Two tests build their launcher from JSON
 * with a gauge of 10 s, so that seconds turn directly into tenths of the gauge. The others take
 * their rows from the game's own tables, one for a single cold and one for the stages that carry
 * weather.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/data/EffectTypes.h"
#include "game/testing/TestBattle.h"

namespace {

// The leader has a gimmick whose gauge takes 10 s, and each firing leaves one more effect on it.
struct Gimmick : testing::Test, TestBattle {
    using TestBattle::Run;
    BattleHeroInfo& Leader = Hero();

    // The extra fields follow the gauge inside the same JSON object, so a non-empty string has to
    // begin with a comma.
    SkillLauncher& Give(const std::string& kind, const std::string& fields = {}) {
        const EffectData& slow = Add(EffectData{.EffectType = eSkillEffectType::CorrectAbilityRateUpkeepEffect,
                                                .EffectFactor = 2,
                                                .EffectFactor2 = -0.1f,
                                                .UpkeepTime = -1});
        const std::string gauge = R"("TriggerGaugeTimeUnit": {"FullGaugeTime": 10})";
        return Attach(Leader, "{\"" + kind + "\": {" + gauge + fields + "}}", Skill({slow.Index}));
    }
    // The count runs from the start of the test and not from this call, so an unchanged number
    // means that nothing fired meanwhile.
    int FiringsAfter(double seconds, bool isLeading) {
        Leader.IsMainHero = isLeading;
        Run(seconds);
        return Count(eBattleEvent::AttackSkillFire);
    }
};

// The gauge is full at 10 s and fires once. Four seconds of following drain it to 0.6, and 4.1 s
// of leading fill it again for the second firing. After 9.9 s of draining 0.01 is left and the
// effects still hold; they go within the next 0.2 s.
TEST_F(Gimmick, TheColdComesAtFullAndGoesOnlyAtEmpty) {
    const SkillLauncher& cold = Give("ColdWaveLauncher");
    EXPECT_EQ(FiringsAfter(9.9, true), 0);
    EXPECT_EQ(FiringsAfter(5, true), 1);
    EXPECT_EQ(FiringsAfter(4, false), 1);
    EXPECT_NEAR(*cold.Gauge(), 0.6, 0.01);
    EXPECT_EQ(FiringsAfter(4.1, true), 2);
    FiringsAfter(9.9, false);
    EXPECT_FALSE(Leader.UpkeepEffects().empty());
    Run(0.2);
    EXPECT_TRUE(Leader.UpkeepEffects().empty());
}

TEST_F(Gimmick, TheColdOfTheSeasonStaysWhateverElseSlowsItsHero) {
    constexpr int32_t coldWave = 81021, touchOfABoolimp = 9038;
    const SkillLauncher& cold = *Attach(Leader, *Service<SkillTable>().Find(coldWave));
    const auto speed = [this] { return Leader.GetAbilityValue(eAbilityType::MovePower).ToFloat(); };
    const float warm = speed();
    ASSERT_TRUE(RunUntil([&] { return cold.Gauge() == 1; }));
    EXPECT_FLOAT_EQ(speed(), warm * 0.8f);
    Apply(Leader, Leader, *Service<EffectTable>().Find(touchOfABoolimp));
    Run(3);
    EXPECT_FLOAT_EQ(speed(), warm * 0.8f);

    // One second of following lets the gauge sink, so that it can fill and fire again; a second
    // slow that multiplied would give 0.64 of the speed.
    FiringsAfter(1, false);
    Leader.IsMainHero = true;
    ASSERT_TRUE(RunUntil([&] { return cold.Gauge() == 1; }));
    EXPECT_FLOAT_EQ(speed(), warm * 0.8f) << "a second cold adds nothing";
}

// The DueTime of 60 s plays no part, because a full gauge sets the cooldown to 0. The pause of 20
// s leaves the gauge at 0.5, so it is full 5 s of leading later, and the next strike follows after
// the period of 3 s. Following for 6 s drains it to 0.4, and another 6 s of leading bring the
// third strike.
TEST_F(Gimmick, TheHeatStrikesFromFullUntilItsHeroFollows) {
    SkillLauncher& heat = Give("HeatstrokeLauncher", R"(, "CoolTimeUnit": {"DueTime": 60, "PeriodTime": 3})");
    EXPECT_EQ(FiringsAfter(5, true), 0);
    heat.SetPaused(true);
    Run(20);
    heat.SetPaused(false);
    EXPECT_EQ(FiringsAfter(4.9, true), 0);  // the end of a pause is no full gauge
    EXPECT_EQ(FiringsAfter(0.3, true), 1);
    EXPECT_EQ(FiringsAfter(3, true), 2);
    EXPECT_EQ(FiringsAfter(6, false), 2);
    EXPECT_EQ(FiringsAfter(5.8, true), 2);
    EXPECT_EQ(FiringsAfter(0.4, true), 3);
}

TEST(SeasonWeather, ReachesTheLeaderOfEachLessonThatHasOne) {
    TestBattle test;
    const auto isWeather = [](int32_t skill) {
        return Service<SkillTable>().Find(skill)->Address == "Launcher_Weather";
    };
    int lessons = 0;
    for (const StageData& stage : Service<StageTable>()) {
        if (std::ranges::none_of(stage.StageSkillGroups, isWeather)) continue;
        lessons++;
        test.Start(stage, {10001});
        const auto isRising = [](const SkillLauncher* it) { return it->Gauge().value_or(0) > 0; };
        const auto hasGauge = [&] { return std::ranges::any_of(test->HeroInfo.Value()->Launchers(), isRising); };
        EXPECT_TRUE(test.RunUntil(hasGauge, 15)) << stage.Name;
    }
    // Without this the test would also pass if no stage had matched and the loop had checked
    // nothing.
    EXPECT_GE(lessons, 2);
}

}  // namespace
