/*
 * Runs a one-second ultimate clip with chosen events and checks what comes back and when: game
 * time with the strike, controls and camera afterwards, also when the firing is cut short. Begin
 * sets up the skill, its hero and the launcher, fills the mana and starts the ultimate, so what a
 * test compares with, such as the camera size, must be read before it. Hits are counted from the
 * battle's Damaged events, one for each strike on the enemy.
 */
#include "engine/platform/App.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct Ultimates : testing::Test {
    TestBattle Test;
    BattleUnitInfo& Enemy = Test.Enemy(PlainActor(), {3, 0});
    BattleHeroInfo* Hero = nullptr;
    const SkillData* Row = nullptr;

    // Its clip is one second long.
    SkillLauncher& Begin(const std::string& events) {
        SkillData row = Test.Skill({Test.Add(Effect(eSkillEffectType::NormalDamage, 1)).Index}, false);
        // The hero's SpecialSkillGroup below must name the same group, or UseSpecialSkill would
        // have nothing to start.
        row.Group = 77;
        Row = &Test.Add(row);
        Hero = &Test.Hero(PlainActor([](ActorData& it) { it.SpecialSkillGroup = 77; }));
        SkillLauncher& launcher = Test.Attach(*Hero,
                                              R"({
            "BelethSpecialLauncher": {"SelectTargetUnit": {"SelectType": "ActorByOwnerNearest", "Distance": 9}},
            "Animator": {"Clips": {"Default": {}, "Play": {"Length": 1, "Events": [)" +
                                                  events + "]}}}}",
                                              *Row);
        EXPECT_FALSE(Test->UseSpecialSkill(*Hero)) << "without mana";
        Hero->Mana = Hero->MaxMana();
        EXPECT_TRUE(Test->UseSpecialSkill(*Hero));
        return launcher;
    }
    // Advances the test by 0.04 s itself, which counts in the times below.
    bool IsFrozen() {
        const double before = FrameLoop::Current().Now(Clock::Game);
        Test.Run(0.04);
        return FrameLoop::Current().Now(Clock::Game) == before;
    }
    int Hits() const { return Test.Count(eBattleEvent::Damaged); }
};

TEST_F(Ultimates, HoldTheBattleUntilTheStrikeAndTheControlsUntilTheEnd) {
    Test.Run(1);
    const float size = Test->GetCameraOrthoSize();
    const SkillLauncher& launcher = Begin(R"({"Name": "Orthosize:3"}, {"Time": 0.5, "Name": "BaseOrthosize"},
        {"Time": 0.6, "Name": "ATTACK"}, {"Time": 0.8, "Name": "ATTACK"})");
    EXPECT_EQ(Hero->Mana.Value(), 0);
    Test.Run(0.4);
    EXPECT_TRUE(IsFrozen());
    EXPECT_FLOAT_EQ(Test->GetCameraOrthoSize(), 3);
    // With the mana refilled, the refusal comes from the running ultimate; the last line spends
    // this same mana.
    Hero->Mana = Hero->MaxMana();
    EXPECT_FALSE(Test->UseSpecialSkill(*Hero)) << "not over a running one";
    EXPECT_EQ(Hits(), 0);

    // 0.4, 0.04 and 0.26 make 0.7 s: past the strike at 0.6, short of the one at 0.8.
    Test.Run(0.26);
    EXPECT_FALSE(IsFrozen());
    EXPECT_TRUE(Test->Control.IsHideControls);
    EXPECT_EQ(Hits(), 1);

    Test.Run(0.5);
    EXPECT_EQ(Hits(), 2);
    EXPECT_FLOAT_EQ(Test->GetCameraOrthoSize(), size);
    EXPECT_FALSE(launcher.IsLaunching() || Test->Control.IsHideControls);
    EXPECT_TRUE(Test->UseSpecialSkill(*Hero));
}

TEST_F(Ultimates, AreNotHiddenByWarningsWhichGoOnWithTheStrike) {
    auto& mark = *Test->Make<IndicatorCircle>(Test.Hold("IndicatorCircle"));
    mark.Setup({}, 1, 2, 2);
    // A Ref turns empty when the mark is gone, where the plain reference would dangle.
    const Ref warning = mark;
    Test.Run(0.5);
    Begin(R"({"Time": 0.5, "Name": "ATTACK"})");
    Test.Run(0.3);
    EXPECT_FALSE(warning->Active());
    Test.Run(0.4);
    EXPECT_TRUE(warning->Active());
    // The battle has run 0.5 s before the ultimate and 0.2 s since the strike; after 1.5 more the
    // warning has had its time.
    Test.Run(1.5);
    EXPECT_FALSE(warning);
}

struct UltimateCutShort {
    const char* Name;
    void (*Happens)(Ultimates& it);
};
struct UltimatesCutShort : Ultimates, testing::WithParamInterface<UltimateCutShort> {};

// The clip neither strikes nor zooms back.
TEST_P(UltimatesCutShort, GiveTimeControlsAndCameraBack) {
    Test.Screens.TakesRebirth = true;
    Test.Screens.StaysPaused = false;
    Test.Run(1);
    const float size = Test->GetCameraOrthoSize();
    Begin(R"({"Name": "Orthosize:3"})");
    Test.Run(0.4);
    ASSERT_TRUE(IsFrozen());
    GetParam().Happens(*this);
    // Longer than the clip, so that in ClipEnds, which does nothing, it runs out by itself.
    Test.Run(5);
    EXPECT_FALSE(IsFrozen());
    EXPECT_FALSE(Test->Control.IsHideControls);
    EXPECT_FLOAT_EQ(Test->GetCameraOrthoSize(), size);
    EXPECT_EQ(Hits(), 0);
}

constexpr UltimateCutShort CutsShort[] = {
    {"ClipEnds", [](Ultimates&) {}},
    {"SkillDetached", [](Ultimates& it) { it.Test->DetachSkill(*it.Hero, *it.Row); }},
    {"HeroReleased",
     [](Ultimates& it) {
         it.Test->ChangeMainHero(it.Test.HeroAt({-1, 0}));  // or the battle would be lost
         it.Hero->Dispose();
     }},
    {"HeroFallsAndRises", [](Ultimates& it) { it.Test->Die(nullptr, *it.Hero, {}); }},
    {"LaunchersPaused", [](Ultimates& it) { it.Test->Life.Hold(it.Hero->PauseLaunchers()); }},
    {"AppSentAway", [](Ultimates&) { Service<App>().WhenPaused.Execute(); }},
};
INSTANTIATE_TEST_SUITE_P(, UltimatesCutShort, testing::ValuesIn(CutsShort), [](auto it) { return it.param.Name; });

TEST_F(Ultimates, GoOnAfterAZoomThatIsNoNumber) {
    Begin(R"({"Name": "Orthosize:wide"}, {"Time": 0.2, "Name": "ATTACK"})");
    Test.Run(0.4);
    EXPECT_EQ(Hits(), 1);
    // The bad zoom is reported once; the exchange empties the list, so the error doesn't stay
    // there.
    EXPECT_EQ(std::exchange(Test.Errors, {}).size(), 1u);
}

}  // namespace
