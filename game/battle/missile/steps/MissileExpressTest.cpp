/*
 * Builds missiles from step and reactor components written as JSON, fires them in a simulated
 * battle and checks their way, their hits, their effects and their end. Fire makes a template and
 * a missile from the parts, Only and Move write the JSON of a single step, and Run lets time pass.
 * The launcher that is current when Fire is called supplies the skill, so some tests replace it
 * first.
 */
#include "game/battle/missile/steps/MissileExpress.h"

#include "game/battle/core/loadout/SkillChoice.h"
#include "game/data/EffectTypes.h"
#include "game/testing/TestBattleRows.h"

namespace {

struct StepMissiles : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.HeroAt({0, -0.5f});  // its centre is the zero point
    const EffectData& Hit = Test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 1});
    const EffectData& Slow =
        Test.Add(Effect(eSkillEffectType::CorrectAbilityRateOnlyOneUpkeepEffect, 2, -0.5, 0, 3));
    // Needs the hero and both effects, which are therefore declared above it.
    Ref<SkillLauncher> Launcher = LauncherOf({Hit.Index}, {Slow.Index});
    int Made = 0;

    // Attaches a launcher with a skill of its own. The extras are kept apart from the plain
    // effects because different reactors apply them.
    SkillLauncher& LauncherOf(std::vector<int32_t> effects, std::vector<int32_t> extras) {
        SkillData row;
        row.Group = 77;
        row.Effects = std::move(effects);
        row.ExtraEffects = std::move(extras);
        return Test.Attach(Hero, R"({"AttachSkillLauncher": {}})", Test.Add(row));
    }
    // The parts go into the template as they are, beside the missile and its collider, so they are
    // whole JSON members with commas between them.
    Ref<MissileBase> Fire(const std::string& parts, BattleTarget target, Vec2 from = {}) {
        const Template& original = Test.Hold(
            Format("Missile{0}", Made++),
            R"({"layer": "Missile", "CircleCollider": {"IsTrigger": true}, "MissileExpress": {}, )" + parts + "}");
        const Ref<MissileBase> missile = Test->Make<MissileBase>(original);
        missile->Setup(Launcher->Context, target);
        missile->SetupStartInfo(from);
        return missile;
    }
    // One step that begins with the missile and ends it, so that the end of the missile shows the
    // end of the step.
    static std::string Only(const std::string& step, const std::string& fields) {
        return '"' + step + R"(": {"StartState": "Setup", "EndState": "ReleaseMissile", )" + fields + "}";
    }
    // Every motion written with this has a MovePower of 4, on which the expected places and times
    // rest.
    static std::string Move(const std::string& type, const std::string& fields) {
        return Only("MEMove", R"("MovePower": 4, "MoveType": ")" + type + "\", " + fields);
    }
};

}  // namespace

TEST_F(StepMissiles, EachMotionIsWhereItShouldBeAndEnds) {
    BattleUnitInfo& enemy = Test.Enemy({4, -0.5f});
    const float edge = Test->Seen().X + Test->Seen().Width;
    // Place is checked at Time, and End is when the missile goes. Target_Dir_Missile_Return flies
    // out 4 in 1 s and back at 2, so it is at 2 after 2 s; it counts as back when 0.2 away, after
    // 1.8 more at 2, hence 2.9. The curve turns 180 degrees in 1 s along an arc of 4, which ends a
    // diameter of 8 / pi, or 2.55, from the start. The screen line turns at the edge and is 2 back
    // inside after 0.5 s at 4.
    const struct {
        std::string Step;
        double Time;
        Vec2 Place;
        double End;
    } cases[] = {
        {Move("Target_Dir_Missile", R"("MaxDistance": 8, "FloatParams": [1])"), 1.5, {6, 0}, 2},
        {Move("Target_Dir_Missile", R"("MaxDistance": 8, "FloatParams": [1], "IsStopByTriggerEnter": true)"),
         0.5,
         {2, 0},
         0.78},
        {Move("FromToDest", R"("FloatParams": [1])"), 0.5, {2, 0}, 1},
        {Move("Target_Guided_Missile", R"("FloatParams": [3])"), 2, {3.9f, 0}, 3},
        {Move("Target_Attacked_Guided_Missile", R"("FloatParams": [])"), 0.5, {2, -0.25f}, 1},
        {Move("Target_Guided_Hero_Missile", R"("FloatParams": [3, 1, 0.5])"), 0.8, {0.8f, 0}, 3},
        {Move("Target_AngularSpeed_Missile", R"("MoveDuration": 2, "FloatParams": [180])"), 1, {0, 2.55f}, 2},
        {Move("Target_Dir_Missile_Return", R"("MaxDistance": 4, "FloatParams": [2, 0.2])"), 2, {2, 0}, 2.9},
        {Move("Jump", R"("FloatParams": [3, 2, 1])"), 1, {2, 3}, 2},
        {Move("OwnerCenter_Rotate", R"("MoveDuration": 2, "FloatParams": [2, 180])"), 0.5, {0, 2}, 2},
        {Only("MEMoveReturn", R"("MovePower": 4, "MaxDistance": 4)"), 1.75, {3, 0}, 2.5},
        {Only("MEMoveScreenLine", R"("Speed": 4, "Duration": 4)"), edge / 4 + 0.5, {edge - 2, 0}, 4},
        {Only("MESiegeFire", R"("Missiles": ["A", "B", "C"])") +
             R"(, "children": [{"name": "A"}, {"name": "B"}, {"name": "C"}])",
         0.1,
         {4, 0},
         3},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Step);
        const auto missile = Fire(it.Step, enemy);
        Test.Run(it.Time);
        ASSERT_TRUE(missile);
        EXPECT_LT((missile->Position() - it.Place).Length(), 0.3f)
            << missile->Position().X << " " << missile->Position().Y;
        // Alive 0.1 s before its End and gone 0.1 s after it, so a motion that is early or late by
        // more fails.
        Test.Run(it.End - it.Time - 0.1);
        EXPECT_TRUE(missile);
        Test.Run(0.2);
        EXPECT_FALSE(missile);
    }
}

TEST_F(StepMissiles, NoMotionHangsWithoutNumbersOrAWayToGo) {
    // Target_Direct is not in the list, since it stays for good. The others get no MovePower and
    // no FloatParams, which read as 0. The first place is where the missile starts and so gives no
    // direction; the second gives one, but no speed to follow it.
    for (const char* type :
         {"Target_Guided_Missile", "Target_Dir_Missile", "Target_Attacked_Guided_Missile", "Jump",
          "Target_AngularSpeed_Missile", "Target_Guided_Hero_Missile", "OwnerCenter_Rotate",
          "Target_Dir_Missile_Return", "FromToDest", "TargetBody", "Target_Dir_Worm_Missile"})
        for (const Vec2 place : {Vec2{}, {3, 0}}) {
            const auto missile =
                Fire(Only("MEMove", R"("MoveType": ")" + std::string(type) + '"'), BattleTarget::At(place));
            Test.Run(0.2);
            EXPECT_FALSE(missile) << type;
        }
}

TEST_F(StepMissiles, AWormWindsForwardAndARiderEndsWithItsTarget) {
    const auto worm = Fire(Move("Target_Dir_Worm_Missile", R"("MaxDistance": 8, "FloatParams": [1, 6])"),
                           BattleTarget::At({9, 0}));
    BattleUnitInfo& enemy = Test.Enemy({0, 5});
    const auto rider = Fire(Move("TargetBody", R"("FloatParams": [])"), enemy);
    float widest = 0;
    // 19 steps make 1.9 s, just short of the 2 s that 8 at a speed of 4 take, so the worm is still
    // there for the last reading. Its height is sampled on the way because it swings to and fro
    // and may be near 0 at the end.
    for (int i = 0; i < 19; i++) {
        Test.Run(0.1);
        widest = std::max(widest, std::abs(worm->Position().Y));
    }
    EXPECT_GT(worm->Position().X, 2.5f);
    EXPECT_GT(widest, 0.2f);
    EXPECT_EQ(rider->Position(), enemy.PositionCenter());
    // The rider needs its target and ends with it, while the worm comes to the end of its way in
    // the same 0.2 s. The check below fails if either is left.
    Test->Die(nullptr, enemy, {});
    Test.Run(0.2);
    EXPECT_FALSE(worm || rider);
}

TEST_F(StepMissiles, StepsBeginByTimeByEventAndAfterOthersAndReactorsHearFirst) {
    BattleUnitInfo& enemy = Test.Enemy({0.2f, -0.5f});
    // Hit is told at 1 s, and the area reactor damages the enemy once while the waiting step shows
    // Look. A period of 9 leaves no second beat in the 0.5 s, so at 1.5 s the step is through and
    // starts Again twice and End once. That makes three hits, and the delay of 0.5 s releases the
    // missile at 2 s. Again and End have no StartState, so they don't begin on their own.
    const auto missile = Fire(R"(
        "MEPublishEvent": {"StartState": "DelayTime", "StartDelayTime": 1, "EventName": "Hit", "PeriodTime": 9, "UpkeepTime": 0.5,
                           "EndState": "NextExpression", "NextExpressions": ["Again", "Again", "End"]},
        "MERApplySkillEffectByCollider": {"EventName": "Hit"},
        "MEEnableDisable": {"StartState": "MissileEvent", "StartEventName": "Hit", "EnableObjects": ["Look"]},
        "children": [{"name": "Look", "active": false}, {"name": "Again", "MEApplySkillEffect2Target": {}},
                     {"name": "End", "MEDelay": {"DelayTime": 0.5, "EndState": "ReleaseMissile"}}])",
                              enemy);
    Test.Run(0.9);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
    Test.Run(0.3);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
    EXPECT_TRUE(missile->Object().Find("Look")->ActiveSelf());
    Test.Run(0.5);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 3);
    Test.Run(0.5);
    EXPECT_FALSE(missile);
    // The delay has no StartState and nothing names it, so the missile finds no waiting step and
    // releases itself as it is placed.
    EXPECT_FALSE(Fire(R"("MEDelay": {})", enemy)) << "no step would ever begin";
}

TEST_F(StepMissiles, AClipTimesTheHit) {
    BattleUnitInfo& enemy = Test.Enemy({3, 0});
    // Whichever name is drawn is A, and the comma at the end must not add an empty one, which
    // would have no clip to play. The clip tells Hit at 0.5 s and is over at 0.8 s, so the checks
    // at 0.4, 0.6 and 0.9 s fall before the hit, after it and after the end.
    const auto missile = Fire(Only("MEPlayAnimator", R"("MainAnimator": "Look", "AnimationName": "A, A,")") + R"(,
        "MERApply2MissileTarget": {"EventName": "Hit"}, "children": [{"name": "Look", "active": false,
        "Animator": {"Clips": {"Rest": {}, "A": {"Length": 0.8, "Events": [{"Time": 0.5, "Name": "Hit"}]}}}}])",
                              enemy);
    Test.Run(0.4);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 0);
    Test.Run(0.2);
    EXPECT_EQ(Test.Count(eBattleEvent::Damaged), 1);
    Test.Run(0.3);
    EXPECT_FALSE(missile);
}

TEST_F(StepMissiles, AnEnemyKeepsAnAreasEffectUntilItHasLeftAllAreasOfTheSkill) {
    // Target_Direct keeps the area in place until the test releases it.
    const std::string area =
        R"("MEMove": {"StartState": "Setup", "MoveType": "Target_Direct"}, "MERApplyExtraSkillEffectDependCollider": {})";
    BattleUnitInfo& enemy = Test.Enemy({5, -0.5f});
    // Two areas of one skill that overlap, with the enemy in both. They share one effect on it, so
    // the count is 1 and not 2.
    const auto first = Fire(area, enemy, {5, 0}), second = Fire(area, enemy, {5.2f, 0});
    Test.Run(0.1);
    EXPECT_EQ(enemy.UpkeepEffects().size(), 1u);
    first->Release();
    // The second area still holds the enemy, so the effect stays although the first is gone.
    EXPECT_EQ(enemy.UpkeepEffects().size(), 1u);
    enemy.WhenTeleport({9, 0});
    // Contacts are noticed as time passes, so a walk in or out needs a short run. A release, as
    // the last check shows, takes the effect away at once.
    Test.Run(0.1);
    EXPECT_TRUE(enemy.UpkeepEffects().empty());
    enemy.WhenTeleport({5, -0.5f});
    Test.Run(0.1);
    EXPECT_EQ(enemy.UpkeepEffects().size(), 1u);
    second->Release();
    EXPECT_TRUE(enemy.UpkeepEffects().empty());
}

// What is learned in battle is a copy of its row, and has no number of its own.
TEST_F(StepMissiles, AreasOfTwoLearnedSkillsAreNotOne) {
    BattleUnitInfo& enemy = Test.Enemy({5, -0.5f});
    // Holds the copied rows until the test is over, since the launchers are made from references
    // to them.
    std::vector<std::shared_ptr<SkillData>> learned;
    std::vector<Ref<MissileBase>> areas;
    // The two skills differ in the ability they change, so the enemy can carry both effects at the
    // same time.
    for (const eAbilityType ability : {eAbilityType::MovePower, eAbilityType::AttackPhysicsMin}) {
        const EffectData& effect =
            Test.Add(Effect(eSkillEffectType::CorrectAbilityRateOnlyOneUpkeepEffect, int32_t(ability), -0.5));
        SkillData row;
        row.ExtraEffects = {effect.Index};
        learned.push_back(CopyOfRow(Test.Add(row)));
        Launcher = Test.Attach(Hero, R"({"AttachSkillLauncher": {}})", *learned.back());
        areas.push_back(Fire(R"("MEMove": {"StartState": "Setup", "MoveType": "Target_Direct"},
                                "MERApplyExtraSkillEffectDependCollider": {})",
                             enemy, {5, 0}));
    }
    Test.Run(0.1);
    // The areas go last first: with left at 1 there are two effects, and the release of areas[1]
    // leaves one; with left at 0 the release of areas[0] leaves none. Were the two taken for one
    // skill, the first release would leave its effect in place.
    for (const size_t left : {1u, 0u}) {
        EXPECT_EQ(enemy.UpkeepEffects().size(), left + 1);
        areas[left]->Release();
        EXPECT_EQ(enemy.UpkeepEffects().size(), left);
    }
}

TEST_F(StepMissiles, AnAuraAndABlackHoleReachOnlyThoseWhoAreNear) {
    // The aura applies the plain effects of the skill, so the slowing one moves there from the
    // extras.
    Launcher = LauncherOf({Slow.Index}, {});
    // The near one stands 2 from the missile, at the rim of the aura but well within the pull of
    // 3, and is drawn inwards. The far one stands 3 above it and must neither move nor be slowed.
    BattleUnitInfo &near = Test.Enemy({7, 0}), &far = Test.Enemy({5, 3});
    Fire(R"("MEApplyEffectByDistance": {"StartState": "Setup", "Distance": 2, "CheckDuration": 0.2},
            "MEBlackHole": {"StartState": "Setup", "MovePower": 20, "MaxDistance": 3})",
         {near}, {5, 0});
    Test.Run(0.5);
    EXPECT_LT(near.Position().X, 6.9f);
    EXPECT_EQ(far.Position(), Vec2(5, 3));
    EXPECT_EQ(near.UpkeepEffects().size(), 1u);
    EXPECT_TRUE(far.UpkeepEffects().empty());
    near.WhenTeleport({20, 0});
    // Longer than the CheckDuration of 0.2, so that at least one check has seen the enemy gone.
    Test.Run(0.3);
    EXPECT_TRUE(near.UpkeepEffects().empty());
}

TEST_F(StepMissiles, TheBuilderKnowsTheEventsOfClips) {
    // Hit is known from the events of clip A, and Setup is told by the missile itself, so neither
    // reactor raises a fault. What remains is B, which the animator lacks, and Go, which nobody
    // tells. The step that waits for Go also keeps the missile alive, so that it can be asked.
    const auto missile = Fire(R"(
        "MEPlayAnimator": {"StartState": "MissileEvent", "StartEventName": "Go", "MainAnimator": "Look", "AnimationName": "A, B"},
        "MERApply2MissileTarget": {"EventName": "Hit"}, "MERPlaySFX": {"EventName": "Setup"},
        "children": [{"name": "Look", "Animator": {"Clips": {"A": {"Length": 1, "Events": [{"Time": 0.5, "Name": "Hit"}]}}}}])",
                              Hero);
    EXPECT_EQ(missile->Get<MissileExpress>()->Faults(),
              (std::vector<std::string>{"the missile's MainAnimator has no clip 'B'",
                                        "the missile waits for the event 'Go', which none of its parts tells"}));
}
