/*
 * Runs one hero's skills in a simulated battle and checks what comes of them: shots with their
 * times and places, upkeep effects, the game clock and the controls. The fixture makes him from
 * the actor table, grades included, with a second hero to pass the lead to. A test learns any
 * further skill by its group, lets time run, then reads the recorded shots or looks for effects by
 * that same group.
 */
#include "game/testing/TestBattleRows.h"

namespace {

struct RezuzedorSkills : testing::Test {
    static constexpr int32_t Prototype = 10921, LoudEntrance = 10951, JustTheThing = 10961;
    static constexpr int32_t Grade3 = 10971, Grade4 = 10981, Grade5 = 10991;

    // Must stay above the heroes: members are initialised in this order, and both references come
    // out of it.
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero(*Service<ActorTable>().Find(10505));  // with the skills of his grades
    BattleHeroInfo& Other = Test.HeroAt({-1, 0});

    SkillLauncher& Learn(int32_t group) { return *Test.Attach(Hero, *Service<SkillTable>().FirstOfGroup(group)); }
    void Lead(BattleHeroInfo& hero) {
        // Clears the wait between changes of the lead, so a test can switch twice in a row. A
        // failed assertion below leaves only this helper, not the test.
        hero.ChangeOnOffCoolTime = 0;
        ASSERT_TRUE(Test->ChangeMainHero(hero));
    }
    SkillLauncher& UsePrototype() {
        SkillLauncher& ultimate = Learn(Prototype);
        Test.Run(0.1);
        Hero.Mana = Hero.MaxMana();
        // An ASSERT would not compile in a helper that returns a value, so a refused ultimate is
        // reported and the test goes on.
        EXPECT_TRUE(Test->UseSpecialSkill(Hero));
        return ultimate;
    }
    bool IsFrozen() {
        const double before = FrameLoop::Current().Now(Clock::Game);
        // The question itself costs 0.04 s, which counts towards the times of the calling test.
        Test.Run(0.04);
        return FrameLoop::Current().Now(Clock::Game) == before;
    }
    static bool Has(const BattleUnitInfo& unit, int32_t group) {
        // Effects without a skill are passed over rather than read.
        return std::ranges::any_of(unit.UpkeepEffects(), [group](const auto& effect) {
            return effect->Context.Skill && effect->Context.Skill->Group == group;
        });
    }
    std::vector<TestBattle::Shot> ShotsOf(std::string_view name) const {
        auto shots = Test.Shots;
        std::erase_if(shots, [name](const TestBattle::Shot& shot) { return shot.Name != name; });
        return shots;
    }
};

TEST_F(RezuzedorSkills, ThePrototypeUnfoldsInTheStoppedBattleAndFiresInTheRunningOne) {
    const SkillLauncher& ultimate = UsePrototype();
    Test.Run(0.9);
    EXPECT_TRUE(IsFrozen());
    EXPECT_TRUE(Test->Control.IsHideControls);
    // With the 0.04 s of IsFrozen, the battle must run again by 0.9 + 0.04 + 0.3 = 1.24 s after
    // the use.
    Test.Run(0.3);
    EXPECT_FALSE(IsFrozen());
    EXPECT_FALSE(Test->Control.IsHideControls);
    EXPECT_TRUE(Test.Shots.empty());
    EXPECT_TRUE(Has(Hero, Grade4));
    ASSERT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }));
    EXPECT_FALSE(Has(Hero, Grade4));

    const auto side = ShotsOf("Missile_PrototypeSide"), center = ShotsOf("Missile_PrototypeCenter");
    ASSERT_EQ(side.size(), 24u);
    for (const TestBattle::Shot& shot : side) {
        const Vec2 off = shot.From - Hero.PositionCenter();
        EXPECT_TRUE(std::abs(off.X) <= 3 && off.Y >= 0 && off.Y <= 6);
    }
    ASSERT_EQ(center.size(), 3u);
    EXPECT_NEAR(center[0].Time - side[0].Time, 0.8 + 0.35, 0.06) << "a quarter of the time, and the clip";
    EXPECT_NEAR(center[2].Time - center[1].Time, 0.8, 0.06);
    EXPECT_NEAR(center[0].From.Y, Hero.Position().Y + 2, 0.05);
}

TEST_F(RezuzedorSkills, APauseEndsTheVolleysAndThePrototypeFoldsUp) {
    const SkillLauncher& ultimate = UsePrototype();
    // Needs a frame that ends with exactly three shots out, in the middle of the volleys.
    ASSERT_TRUE(Test.RunUntil([&] { return Test.Shots.size() == 3; }));
    const Guard pause = Hero.PauseLaunchers();
    EXPECT_TRUE(Test.RunUntil([&] { return !ultimate.IsLaunching(); }, 2));
    EXPECT_EQ(Test.Shots.size(), 3u);
    EXPECT_FALSE(Has(Hero, Grade4));
}

TEST_F(RezuzedorSkills, TimeComesBackWhenThePrototypeGoesAsItUnfolds) {
    const SkillData& row = *UsePrototype().Context.Skill;
    // Well inside the stop, which still holds at 0.9 s in the first test.
    Test.Run(0.4);
    Test->DetachSkill(Hero, row);
    EXPECT_FALSE(IsFrozen());
    EXPECT_FALSE(Test->Control.IsHideControls);
}

TEST_F(RezuzedorSkills, ThePrototypeStaysOnTheEdgesOfTheView) {
    const SkillLauncher& ultimate = Learn(Prototype);
    Hero.WhenTeleport({10, -4});
    Test->Camera.AttachVCam(Hero);
    Test->Camera.RestAt(5);
    Test.Run(3);
    const Rect seen = Test->Seen();
    // Makes sure the view has left the origin; otherwise a prototype that never followed it could
    // pass.
    ASSERT_GT(seen.Center().X, 1);
    const auto at = [&](const char* name) {
        return FindExtraObject({}, ultimate.Object(), name)->Position().XY();
    };
    EXPECT_NEAR(at("Left").X, seen.X, 0.01);
    EXPECT_NEAR(at("Right").X, seen.X + seen.Width, 0.01);
    EXPECT_NEAR(at("AnchorTop").Y, seen.Y + seen.Height, 0.01);
}

TEST_F(RezuzedorSkills, HisGradesAnswerToTheLeadAndToHisOwnKills) {
    Test.Run(0.1);
    EXPECT_FALSE(Has(Hero, Grade3));
    Lead(Other);
    Test.Run(0.1);
    EXPECT_TRUE(Has(Hero, Grade3));

    // Neither the ultimate nor the kill of another hero may wake his grades; his own kill does, at
    // once and without a frame in between.
    Test->WhenUseSpecialSkill.Execute(&Other);
    Test->Die(&Other, Test.Enemy({3, 0}), {});
    EXPECT_FALSE(Has(Hero, Grade4) || Has(Hero, Grade5));
    Test->Die(&Hero, Test.Enemy({3, 0}), {});
    EXPECT_TRUE(Has(Hero, Grade5));

    Lead(Hero);
    Test.Run(0.1);
    EXPECT_FALSE(Has(Hero, Grade3));
}

TEST_F(RezuzedorSkills, TheSparksOfHisEntranceCarryOnlyTheExtraEffect) {
    Learn(LoudEntrance);
    const BattleUnitInfo &near = Test.Enemy(PlainActor(), {2, 0}), &farther = Test.Enemy(PlainActor(), {0, 4.5f});
    // He has to give up the lead before he can enter.
    Lead(Other);
    Lead(Hero);
    Test.Run(0.5);
    // One damage for two enemies who both bear the effect: spreading it must not hurt by itself.
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
    EXPECT_TRUE(Has(near, LoudEntrance) && Has(farther, LoudEntrance));
}

TEST_F(RezuzedorSkills, HeOffersHimselfWhenTheLeaderIsHurtAndShieldsAll) {
    Learn(JustTheThing);
    Lead(Other);
    // Just above six tenths: of 1000 that is 601, which brings no offer in 8 s. One point less,
    // 600, opens it, so the limit itself counts.
    Other.Hp = Other.MaxHp.Value() * 6 / 10 + 1;
    EXPECT_FALSE(Test.RunUntil([&] { return Hero.IsQTEOpen(); }, 8));
    Other.Hp = Other.Hp.Value() - 1;
    ASSERT_TRUE(Test.RunUntil([&] { return Hero.IsQTEOpen(); }, 0.1));
    Lead(Hero);
    EXPECT_TRUE(Has(Hero, JustTheThing) && Has(Other, JustTheThing));
}

}  // namespace
