/*
 * Fires the patterns and aiming rules in a small test battle and checks who is chosen, where shots
 * start and head, and when they are over. The fixture supplies a hero, a skill with one damage
 * effect and a missile source; the tests move the hero, place enemies and then let time run.
 * Directions are compared as whole degrees seen from the hero's centre, and only for shots not yet
 * looked at.
 */
#include "game/battle/launcher/fire/FireUnits.h"

#include <ranges>

#include "engine/base/math/Directions.h"
#include "game/battle/launcher/aim/AimUnits.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattle.h"

namespace {

struct Firing : testing::Test {
    // The order of these members matters: each is built from those above it, the context from the
    // hero and the effect's index.
    TestBattle Test;
    BattleHeroInfo& Hero = Test.Hero();
    const EffectData& Hit = Test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 1});
    const SkillContext It = Test.Attach(Hero, R"({"AttachSkillLauncher": {}})", Test.Skill({Hit.Index})).Context;
    SkillLauncherMissileUnit Source;
    size_t Seen = 0;

    void SetUp() override {
        // The missile is over after one second, which the test of volleys relies on.
        const Template& second = Test.Hold("Second", R"({"MissileExpressV2": {"Triggers": [
            {"is": "MTPublishEvent", "EventName": "Tick", "UpkeepTime": 1}]}})");
        // A pointer without ownership: the empty first part owns nothing, and the test battle
        // holds the template.
        Source.MissileTemplate = {std::shared_ptr<void>(), &second};
    }
    // Of each shot since the last call, in degrees from the hero.
    std::vector<int> Angles(auto placeOf) {
        // A short run first, so that shots handed to a timer without delay are out as well.
        Test.Run(0.04);
        std::vector<int> angles;
        for (const auto& shot : Test.Shots | std::views::drop(std::exchange(Seen, Test.Shots.size())))
            angles.push_back(int(std::lround(AngleOf(placeOf(shot) - Hero.PositionCenter()))) % 360);
        return angles;
    }
};

}  // namespace

TEST_F(Firing, EachRuleChoosesItsTargets) {
    ActorData big = TestBattle::EnemyRow();
    big.ActorGrade = eActorGrade::Elite;
    BattleUnitInfo *follower = &Test.HeroAt({0, 9}), *left = &Test.Enemy({-2, 0}), *right = &Test.Enemy({2, 0});
    BattleUnitInfo *elite = &Test.Enemy(big, {4, 0}), *far = &Test.Enemy({0, 8});
    // The same battle seen by an enemy, for whom the heroes are the enemies.
    const SkillContext ofFar{It.Battle, far, It.Skill};
    using enum SkillLauncherSelectTargetUnit::eSelectType;
    // A count of -1 takes all within the distance, the elite at exactly 4 included, and 0 takes
    // none. The two enemies at distance 2 are equally near, and the left one, made first, is
    // expected. Grade goes before nearness: the elite is chosen although others are closer.
    const struct {
        SkillLauncherSelectTargetUnit Rule;
        const SkillContext& Asks;
        std::vector<BattleUnitInfo*> Chosen;
    } cases[] = {
        {{Owner}, ofFar, {far}},
        {{MainHero}, ofFar, {&Hero}},
        {{ActorByOwnerDistanceInner, 4, -1}, It, {left, right, elite}},
        {{ActorByOwnerDistanceInner, 4, 0}, It, {}},
        {{ActorByOwnerDistanceInner, 20, 5}, ofFar, {&Hero}},
        {{ActorByOwnerNearest, 9}, It, {left}},
        {{ActorByOwnerNearest, 1.9f}, It, {}},
        {{ActorByMainHeroNearest, 9}, ofFar, {left}},
        {{ActorByOwnerStrongestEnemy, 9}, It, {elite}},
        {{ActorByOwnerStrongestEnemy, 20}, ofFar, {}},
        {{MainHeroTeam}, ofFar, {&Hero, follower}},
    };
    for (const auto& it : cases) {
        std::vector<BattleUnitInfo*> chosen;
        for (const BattleTarget& target : it.Rule.GetTargets(it.Asks)) chosen.push_back(target.Unit());
        EXPECT_EQ(chosen, it.Chosen) << EnumName(it.Rule.SelectType) << " " << it.Rule.Distance;
    }

    // Four enemies stand within 9. Each draw must give two different ones, and over 20 draws every
    // one of the four must have come first at some time.
    std::set<BattleUnitInfo*> ever;
    for (int i = 0; i < 20; i++) {
        const TargetList two = SkillLauncherSelectTargetUnit{ActorByOwnerDistanceInner, 9, 2}.GetTargets(It);
        ASSERT_TRUE(two.size() == 2 && two[0] != two[1]);
        ever.insert(two[0].Unit());
    }
    EXPECT_EQ(ever.size(), 4u);
}

TEST_F(Firing, ARandomPointGoesRoundABlockLineAndStaysOnTheField) {
    Test->Make(Test.Hold("Wall",
                         R"({"layer": "BossBlockLine", "BoxCollider": {"Offset": [5, 0.5], "Size": [2, 2]}})"))
        ->SetActive(true);
    const SkillLauncherSelectTargetUnit rule{
        SkillLauncherSelectTargetUnit::eSelectType::OwnerRandomPosition, 5, 1, {5}};
    const auto angle = [&] { return AngleOf(rule.GetFirstTarget(It).Position() - Hero.PositionCenter()); };
    // The wall covers the point straight to the right, so the search has to go on round the
    // circle, and 20 degrees is the first free direction.
    EXPECT_NEAR(angle(), 20, 0.01);
    Hero.WhenTeleport({49, 48});  // in a corner
    // Up or to the right, 5 away would lie beyond the field; the first point that stays inside is
    // to the left.
    EXPECT_NEAR(angle(), 180, 0.01);
}

TEST_F(Firing, BesideAWallSomethingIsSetDownInsideButAFlightMayBeginBeyondIt) {
    using Aim = SkillLauncherSelectTargetUnit;
    using Start = SkillLauncherFireStartPositionUnit;
    Hero.WhenTeleport({3, 49.8f});  // her centre lies beyond the edge, and so does all that is near it
    // With at most 0.1 to go, no point of the ring is inside, so the nearest place on the edge, at
    // a height of 50, has to do.
    const BattleTarget near = Aim{Aim::eSelectType::OwnerRandomPosition, 0, 1, {0.1f, 0, 360}}.GetFirstTarget(It);
    ASSERT_TRUE(near);
    EXPECT_EQ(near.Position().Y, 50);
    EXPECT_NEAR(near.Position().X, 3, 0.1);

    // A start point is not moved to the field: it stays the full 7 above the centre, well past the
    // edge.
    const Start above{
        .StartType = Start::eStartType::OwnerRandomPosition, .Distance = 7, .ExtraValues = {7, 90, 90}};
    EXPECT_NEAR(above.GetStartPosition(It).Y - Hero.PositionCenter().Y, 7, 0.01);
}

TEST_F(Firing, FansAndLinesSpreadAboutTheirDirection) {
    const struct {
        int Count;
        float Gap;
        std::vector<int> Angles;
    } fans[] = {{0, 10, {}}, {1, 10, {0}}, {2, 10, {355, 5}}, {5, 100, {180, 270, 0, 90, 180}}};
    // Five shots 100 apart would span 400 degrees, more than the 360 allowed, so the gap shrinks
    // to 90. The first and last then both point to 180.
    for (const auto& it : fans) {
        SkillLauncherFireUnit_Angle{.Angle = it.Gap}.ManualFire(It, Source,
                                                                {Hero.PositionCenter(), {1, 0}, it.Count});
        // Fan shots all start at the centre, so only their targets tell the angle; the lines below
        // fire on the spot, so there the start does.
        EXPECT_EQ(Angles([](const auto& shot) { return shot.Target.Position(); }), it.Angles);
    }

    SkillLauncherFireUnit_MultiPosition lines;
    lines.PositionInfos = {{{2, 0}}};
    for (const auto& [count, angles] : {std::pair{3, std::vector{330, 0, 30}}, {2, {330, 0}}}) {
        lines.LineCount = count;
        lines.Fire(It, Source);
        EXPECT_EQ(Angles([](const auto& shot) { return shot.From; }), angles);
    }
}

TEST_F(Firing, TheSecondSlashKeepsTheLineOfTheFirst) {
    SkillLauncherFireUnit_FrostSlash slash;
    slash.Missile2Delay = 0.5f;
    slash.FireDistance = 1;
    Hero.Direction = {0, 1};
    slash.Fire(It, Source, Source);
    // Turned between the two missiles: one that took its direction late would show 0 instead of
    // 90.
    Hero.Direction = {1, 0};
    Test.Run(0.4);
    EXPECT_EQ(Test.Shots.size(), 1u);
    Test.Run(0.1);
    // The short run inside Angles carries the time past the delay of 0.5.
    EXPECT_EQ(Angles([](const auto& shot) { return shot.From; }), (std::vector{90, 90}));
}

TEST_F(Firing, AVolleyIsOverWithItsLastMissileAlsoWhenShotsWereSkipped) {
    Source.MissileAddress = std::move(Source.MissileTemplate);
    // With two missiles at most, the third shot of the fan is skipped and the volley has two
    // entries.
    Source.MissileAddressCount = 2;
    const auto fire = [&] { return SkillLauncherFireUnit_Angle().ManualFire(It, Source, {{}, {1, 0}, 3}); };
    const Volley volley = fire();
    EXPECT_EQ(volley.size(), 2u);
    // Nothing is left for this second fan, so its volley is empty and there is nothing to wait
    // for.
    EXPECT_TRUE(UntilOverAsync(fire(), Test->Life).Done()) << "all are under way";

    const Task<> over = UntilOverAsync(volley, Test->Life);
    Test.Run(0.9);
    EXPECT_FALSE(over.Done());
    Test.Run(0.2);
    EXPECT_TRUE(over.Done());
    // Once the missiles are over they can be had again.
    EXPECT_EQ(fire().size(), 2u);
}

TEST_F(Firing, WithoutMissilesTheTargetOrTheHookGetsTheShot) {
    BattleUnitInfo& enemy = Test.Enemy({3, 0});
    int hooked = 0;
    // In place of a missile the hook gets null, along with the target that was hit.
    const auto hook = [&](const SkillContext&, MissileBase* missile, std::span<const BattleTarget> hit) {
        hooked += !missile && hit[0].Unit() == &enemy;
    };
    SkillLauncherFireUnit_Actor().ManualFire(It, {}, {&enemy}, hook);
    // With a hook the damage is left to it, so none is counted; the second call has no hook, and
    // the skill's own effect lands.
    EXPECT_EQ(std::pair(hooked, Test.Count(eBattleEvent::Damaged)), std::pair(1, 0));
    SkillLauncherFireUnit_Actor().ManualFire(It, {&enemy});
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
}
