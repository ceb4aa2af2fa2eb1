/*
 * Checks what floats over a battle: damage numbers, health bars with their gauges, and speech
 * bubbles. A test battle supplies the units, and the tests change those units rather than the
 * labels, so the subscriptions and the updates per frame are tested as well. The last test fills
 * the field with all of it at once and limits the draw calls.
 */
#include "engine/base/math/Directions.h"
#include "engine/scene/Stage.h"
#include "engine/world/SceneView.h"
#include "game/battle/core/units/BattleHeroInfo.h"
#include "game/battle/view/fx/Indicators.h"
#include "game/battle/view/labels/WUIDamageView.h"
#include "game/battle/view/labels/WUIHPView.h"
#include "game/battle/view/labels/WUIOnFieldMentView.h"
#include "game/core/TimeController.h"
#include "game/data/LauncherTypes.h"
#include "game/testing/TestBattle.h"

namespace {

struct HalfGaugeLauncher final : SkillLauncher {
    std::optional<float> Gauge() const override { return 0.5f; }
};

struct LabelsTest : testing::Test {
    TestBattle Field;
    const Template& Bar = Field.Hold("WUIHpView");

    // The bar is made as a child of the unit's view and set up at once, so the unit must have a
    // view and be fully prepared before this call.
    WUIHPView& BarOf(BattleUnitInfo& unit) {
        auto& bar = *Field->Make<WUIHPView>(Bar, &unit.View->Object());
        bar.Setup(unit);
        return bar;
    }
};

TEST(WUIDamageView, ShortensNumbers) {
    // The cases stand on both sides of each change of form: 999 stays whole and 1000 is shortened,
    // 1999 is cut to 1.9K and not rounded up, and the sign does not count as a digit.
    const std::pair<int64_t, const char*> cases[] = {
        {0, "0"},         {999, "999"},         {-100, "-100"},     {1000, "1.0K"},
        {1999, "1.9K"},   {12345, "12.3K"},     {123456, "123.4K"}, {1234567, "1.2M"},
        {-2000, "-2.0K"}, {-100000, "-100.0K"}, {INT64_MAX, "9.2E"}};
    for (const auto& [number, text] : cases) EXPECT_EQ(WUIDamageView::TransformNumber(number), text);
}

TEST_F(LabelsTest, ANumberHoldsFadesAndGoesOnGameTime) {
    const Ref number = Field->Make<WUIDamageView>(Field.Hold("WUIDamageView"));
    number->Setup({}, 1500, true);
    EXPECT_EQ(number->Style(), &number->TextCritical);
    Guard frozen = Service<TimeController>().AddScale(0);
    // Two seconds are more than a number's whole life of 0.8, so it survives only because game
    // time stands.
    Field.Run(2);
    frozen.Drop();
    Field.Run(0.48);
    EXPECT_EQ(number->Alpha(), 1);
    // The age is now about 0.66, which is 0.16 into a fade of 0.3 and leaves an alpha near 0.47.
    // The next 0.2 seconds carry it past 0.8.
    Field.Run(0.18);
    EXPECT_NEAR(number->Alpha(), 0.5f, 0.1f);
    Field.Run(0.2);
    EXPECT_FALSE(number);
}

TEST_F(LabelsTest, ABarFollowsHealthAndInThePartyOnlyTheLeaderShowsOne) {
    BattleHeroInfo &leader = Field.Hero(), &follower = Field.HeroAt({2, 0}), &called = Field.HeroAt({4, 0});
    // Set before the bars are made, because a bar looks at the master once, in its set-up. A hero
    // with a master keeps its bar without leading.
    called.Master = &leader;
    BattleUnitInfo& enemy = Field.Enemy({6, 0});
    const WUIHPView* bars[] = {&BarOf(leader), &BarOf(follower), &BarOf(called), &BarOf(enemy)};
    const auto shown = [&bars] {
        std::string marks;
        for (const WUIHPView* bar : bars) marks += bar->Active() ? 'x' : '.';
        return marks;
    };
    EXPECT_EQ(shown(), "x.xx");
    // No frame runs between the change and the check: the bars hear of the new leader through
    // their subscriptions.
    leader.IsMainHero = false;
    follower.IsMainHero = true;
    EXPECT_EQ(shown(), ".xxx");

    enemy.Hp = enemy.MaxHp / 4;
    EXPECT_EQ(bars[3]->SliderHp.Value, 0.25f);
    // A maximum of 0 gives no share, and the bar then shows full.
    enemy.MaxHp = 0;
    EXPECT_EQ(bars[3]->SliderHp.Value, 1);
}

TEST_F(LabelsTest, AGaugeComesAndGoesWithItsLauncher) {
    BattleHeroInfo& hero = Field.Hero();
    const WUIHPView& bar = BarOf(hero);
    // Lets the bar count the launchers it starts with, so that the one added below has to be
    // noticed as a change.
    Field.Run(0.1);
    SkillData row;
    row.LauncherType = eSkillLauncherType::ColdWaveLauncher;
    const SkillData& cold = Field.Add(row);
    auto& launcher = hero.View->Object().AddChild("Cold").Add<HalfGaugeLauncher>();
    hero.SkillLaunchers[&cold] = launcher;
    Field.Run(0.04);
    EXPECT_TRUE(bar.SliderColdWave.IsShown && !bar.SliderHeatstroke.IsShown);
    EXPECT_EQ(bar.SliderColdWave.Value, 0.5f);
    Field->DetachSkill(hero, cold);
    Field.Run(0.04);
    EXPECT_FALSE(bar.SliderColdWave.IsShown);
}

TEST_F(LabelsTest, ABubbleFollowsItsUnitUntilItsTimeOrTheUnitEnds) {
    BattleUnitInfo& enemy = Field.Enemy({});
    // Searches the stage anew at each call, so that a bubble which has gone gives null.
    const auto bubble = [] { return Stage::Current().Find<WUIOnFieldMentView>(); };
    const Guard frozen = Service<TimeController>().AddScale(0);
    Field->ShowMentUI(enemy, "Blup", 1, Clock::Real);
    // The unit moves after the bubble has appeared, so the place checked below proves that it
    // follows.
    enemy.WhenTeleport({2, 0});
    Field.Run(1.4);
    ASSERT_TRUE(bubble());
    EXPECT_TRUE(bubble()->Object().Position().XY().Near({2, 1.2f}));
    Field.Run(0.2);
    EXPECT_FALSE(bubble());

    // On game time, which still stands, this bubble cannot run out by itself; only the event can
    // end it. The same holds for the next one and the disposal of its unit.
    Field->ShowMentUI(enemy, "Blup", 1, Clock::Game);
    Field->PublishBattleEvent({.Kind = eBattleEvent::UseSpecialSkill});
    Field.Run(0.04);
    EXPECT_FALSE(bubble()) << "it would hide the ultimate";

    Field->ShowMentUI(enemy, "Blup", 1, Clock::Game);
    enemy.Dispose();
    Field.Run(0.04);
    EXPECT_FALSE(bubble());
}

// With PICTURES=1 this is the picture on which to judge whether a crowded battle can be read.
TEST_F(LabelsTest, ACrowdWithNumbersAndEffectsIsDrawnInFewCalls) {
    const auto figure = [this](ActorData row, const std::string& address, float height) {
        // Sets the address and loads its template in one step. The row is a copy, so the caller's
        // stays as it was.
        Field.Hold(row.Address = address);
        row.Height = height;
        return row;
    };
    BattleHeroInfo& hero = Field.Hero(figure(TestBattle::HeroRow(), "Hero_Zozovu", 1.6f));
    const ActorData brute = figure(TestBattle::EnemyRow(), "Monster_Hailbrute", 1.8f);
    ActorData slimp = figure(TestBattle::EnemyRow(), "Monster_Slimp", 0.8f);
    std::vector<BattleUnitInfo*> crowd;
    for (int i = 1; i <= 100; i++) {
        // Turning by 137.5 degrees each time while the distance grows with the root spreads the
        // crowd evenly without rows. The hundredth stands 7.5 away before the width is pressed to
        // 0.6.
        const Vec2 at = DirectionOf(137.5f * float(i)) * Vec2{0.6f, 1} * 0.75f * std::sqrt(float(i));
        // Numbers 2, 25, 50, 75 and 100 are brutes. The one that gets the bar and the bubble, at
        // index 24, is number 25.
        crowd.push_back(&Field.Enemy(i % 25 && i != 2 ? slimp : brute, at));
    }
    Field.Enemy(figure(TestBattle::EnemyRow(), "Boss_Rimewarden", 2.5f), {-2.5f, 5.5f});
    BarOf(hero).Object().SetPosition(hero.GetExtraPosition("HeadUp"));
    BarOf(*crowd[24]).Object().SetPosition(crowd[24]->GetExtraPosition("HeadUp"));
    hero.Hp = 700;
    for (const char* ground : {"Stage_SunnyCourt", "Stage_FrostPalace"}) {
        SceneObject& stage = *Field->Make(Field.Hold(ground));
        stage.SetActive(true);
        Field->ShowMentUI(*crowd[24], "Mine. Snow. Mine.", 0.4f, Clock::Game);
        for (const char* fx : {"FX_Hit_Water", "FX_EnemyDie", "FX_Shot", "FX_Whirl"}) Field.Hold(fx);
        Field->PlayFx("FX_Shot", {1.5f, -2.5f}, Clock::Game);
        for (int i = 0; i < 25; i++) {
            // Every second unit from index 48 inwards to 0, so the hits end close to the hero.
            BattleUnitInfo& hit = *crowd[size_t(48 - i * 2)];
            hit.WhenAttacked();
            Field->ShowDamageUI(hit.HitPosition(), {.Damage = 90 * (i + 1), .IsCritical = i % 6 == 0}, false);
            Field->PlayFx(i % 5 ? "FX_Hit_Water" : "FX_EnemyDie", hit.PositionCenter(), Clock::Game);
            // The 25 hits are spread over half a second, so numbers of many ages are on screen
            // together, the first already fading when the picture is taken.
            Field.Run(0.02);
        }
        Field->PlayFx("FX_Whirl", hero.PositionCenter(), Clock::Game);
        Field->ShowDamageUI(hero.HitPosition(), {.Damage = 24}, true);
        Field->Make<IndicatorCircle>(Field.Hold("IndicatorCircle"))->Setup({1, -1}, 1.8f, 0.3f, 0.3f);
        // Shows the circle at 0.12 of its 0.3 seconds, partly filled.
        Field.Run(0.12);
        const Guard frozen = Service<TimeController>().AddScale(0);
        Field.Game.Picture(ground);
        EXPECT_LE(Field.Game.DrawCalls(), 10) << ground;
        // The next round draws its own ground, and this one would add to its calls.
        stage.Destroy();
    }
}

}  // namespace
