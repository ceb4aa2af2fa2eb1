/*
 * Fires missiles built from JSON triggers and reactions in a simulated battle, and checks where
 * they fly, whom they hit, what they tell and when they end. The fixture wraps the given JSON in a
 * template, and a test then lets battle time pass with Run. A Ref to a missile turns false once
 * that is gone, which is how the tests see its end.
 */
#include "game/battle/missile/nodes/MissileExpressV2.h"

#include "game/data/EffectTypes.h"
#include "game/testing/TestBattle.h"

namespace {

struct NodeMissiles : testing::Test {
    TestBattle Test;
    BattleHeroInfo& Hero = Test.HeroAt({0, -0.5f});  // its centre is the zero point
    const EffectData& Hit = Test.Add(EffectData{.EffectType = eSkillEffectType::NormalDamage, .EffectFactor = 1});
    // Members are made in the order they are declared, so the hero and the effect have to stand
    // above the launcher that is made from them.
    Ref<SkillLauncher> Launcher = Test.Attach(Hero, R"({"AttachSkillLauncher": {}})", Test.Skill({Hit.Index}));
    int Made = 0;

    // Made gives every template a name of its own. The missile may be gone by the time this
    // returns, as when it has no triggers, so the Ref can come back empty.
    Ref<MissileBase> Fire(const std::string& triggers, BattleTarget target, const std::string& reactions = "") {
        const Template& original = Test.Hold(
            Format("Missile{0}", Made++),
            R"({"layer": "Missile", "CircleCollider": {"IsTrigger": true}, "MissileExpressV2": {"Triggers": [)" +
                triggers + R"(], "Reactions": [)" + reactions + "]}}");
        const Ref<MissileBase> missile = Test->Make<MissileBase>(original);
        missile->Setup(Launcher->Context, target);
        missile->SetupStartInfo({});
        return missile;
    }
};

const BattleTarget ToTheRight = BattleTarget::At({4, 0});
// Left without its closing brace, so that a case can add fields before it closes the object.
const std::string Straight = R"({"is": "MTMoveTargetDir", "MovePower": 4, "MaxDistance": 8)";

}  // namespace

TEST_F(NodeMissiles, EachMotionIsWhereItShouldBeAndEnds) {
    // The missile must be near Place at Time, and go at about End. Straight covers 4 a second, so
    // it is at 6 after 1.5 s and through its 8 after 2 s; a delay of 1 s leaves 0.5 s of flight,
    // hence 2. MTMoveMissileReturn goes out 6 at 12 in 0.5 s and then comes back 3 at 6. The orbit
    // turns 180 degrees a second, so 0.5 s puts it straight above the centre.
    const struct {
        std::string Trigger;
        double Time;
        Vec2 Place;
        double End;
    } cases[] = {
        {Straight + "}", 1.5, {6, 0}, 2},
        {Straight + R"(, "StartDelay": 1})", 1.5, {2, 0}, 3},
        {R"({"is": "MTMoveReturn", "MovePower": 4, "MaxDistance": 4})", 1.75, {3, 0}, 2.5},
        {R"({"is": "MTMoveMissileReturn", "MovePower1": 12, "MovePower2": 6, "MaxDistance": 6})", 1, {3, 0}, 1.45},
        {R"({"is": "MTMoveTargetBody", "Duration": 2})", 1, {4, 0}, 2},
        {R"({"is": "MTMoveOwnerCenterRotate", "Duration": 2, "MovePower": 180, "Distance": 2})", 0.5, {0, 2}, 2},
        {R"({"is": "MTMoveOwnerBody", "Duration": 2, "ExtraPosition": "None"})", 1, {0, -0.5f}, 2},
        {R"({"is": "MTMoveOwnerBodyRotate", "Duration": 4, "DistanceDelta": 0.5})", 3.14, {-2.57f, -0.5f}, 4},
        {R"({"is": "MTSiegeFire", "Missiles": [], "Childs": [{"is": "MTDelay", "Duration": 1}]})", 0.1, {4, 0}, 1},
        {R"({"is": "MTMoveJump", "Speed": 3, "Duration": 2})", 1, {2, 3}, 2},
        {R"({"is": "MTMoveJump", "Duration": 2, "TweenEase": "Curve", "JumpGraph": {"Points": [[0, 0], [0.1, 0.5], [0.9, 0.5], [1, 1]]}})",
         0.5,
         {2, 3},
         2},
    };
    for (const auto& it : cases) {
        SCOPED_TRACE(it.Trigger);
        const auto missile = Fire(it.Trigger, ToTheRight);
        Test.Run(it.Time);
        ASSERT_TRUE(missile);
        EXPECT_LT((missile->Position() - it.Place).Length(), 0.3f);
        // Closes in on the end from both sides: for an End of 2 the missile still has to live at
        // 1.9 and be gone at 2.1.
        Test.Run(it.End - it.Time - 0.1);
        EXPECT_TRUE(missile);
        Test.Run(0.2);
        EXPECT_FALSE(missile);
    }
    // With no trigger at all the missile releases itself as it is placed, before any time passes.
    EXPECT_FALSE(Fire("", ToTheRight));
    EXPECT_FALSE(Fire(Straight + "}", BattleTarget::At({}))) << "it has no direction";
}

TEST_F(NodeMissiles, TriggersWaitForEventsStartTheirChildrenOrEndAll) {
    // Datas stand out of order on purpose of the check: a comes at 0.2 and b at 0.4, when the
    // first trigger is through and its child tells c twice. The second trigger hears b at 0.4,
    // waits 0.5 and tells d at 0.9, which ends the missile. So its own child never starts, and the
    // endless ride beside it stops too.
    const auto missile = Fire(R"(
        {"is": "MTPublishEventCustomTime", "Datas": [{"EventName": "b", "PublishTime": 0.4}, {"EventName": "a", "PublishTime": 0.2}],
         "Childs": [{"is": "MTPublishEvent", "EventName": "c", "PeriodTime": 0.2, "IsControlByCount": true, "Count": 2}]},
        {"is": "MTPublishEvent", "StartEvent": "b", "StartDelay": 0.5, "EventName": "d", "IsControlByCount": true, "Count": 1,
         "IsEndMissileRelease": true, "Childs": [{"is": "MTPublishEvent", "EventName": "never", "UpkeepTime": 1}]},
        {"is": "MTMoveTargetBody"})",
                              ToTheRight);
    std::string told;
    missile->WhenEvent.Subscribe([&](const std::string& event) { told += event; }, missile->Life());
    Test.Run(1);
    EXPECT_EQ(told, "abccd");
    EXPECT_FALSE(missile);
}

TEST_F(NodeMissiles, OneThatRidesIsDrawnWhereItsTargetIs) {
    const auto missile = Fire(R"({"is": "MTMoveTargetBody"})", &Hero);
    Test.Screens.Stick = Vec2{1, 0};
    float furthest = 0;
    Scope watching;
    const auto watch = [&] {
        furthest = std::max(furthest, (missile->Position() - Hero.PositionCenter()).Length());
    };
    // Measured as each frame is drawn, when a missile moved ahead of its hero would lag by one
    // step. The hero covers more than 1 in 60 frames, about 0.017 in each, well above the 0.001
    // allowed.
    EachFrame(Phase::Draw, watch, watching);
    Test.Run(1, 1 / 60.0);
    EXPECT_GT(Hero.Position().X, 1);
    EXPECT_LT(furthest, 0.001f);
}

TEST_F(NodeMissiles, OnlyAJumpThatFollowsLandsOnATargetThatHasWalked) {
    for (const bool follows : {false, true}) {
        Hero.WhenTeleport({4, 0});
        const std::string jump = R"({"is": "MTMoveJump", "Duration": 1, "IsFollowTarget": )";
        const auto missile = Fire(jump + (follows ? "true}" : "false}"), &Hero);
        Test.Run(0.5);
        // The target moves at half time. The missile is read at 0.95 s, just before the jump of 1
        // s is over, so the tolerance is wide.
        Hero.WhenTeleport({4, 3});
        Test.Run(0.45);
        EXPECT_NEAR(missile->Position().Y, follows ? 3 : 0, 0.8);
    }
}

TEST_F(NodeMissiles, ItHitsHostileUnitsByTouchAreaOrAim) {
    // A second hero stands in the line of fire before both enemies. It is in none of the expected
    // lists, so a hit on it fails the case.
    Test.HeroAt({1.5f, -0.5f});
    BattleUnitInfo &near = Test.Enemy({3, -0.5f}), &far = Test.Enemy({6, -0.5f});
    const std::string once =
        R"({"is": "MTPublishEvent", "EventName": "Hit", "IsControlByCount": true, "Count": 1})";
    // In order: a flight through both enemies, one that spends itself on the first, and one that
    // stops at the first and then tells Hit there. Told at the start, the same event finds nobody
    // in the collider, while the aimed reaction reaches the far target without a touch.
    const struct {
        std::string Triggers, Reaction;
        std::vector<BattleUnitInfo*> Hit;
    } cases[] = {
        {Straight + "}", R"({"is": "MEEventApplyByTriggerEnter"})", {&near, &far}},
        {Straight + "}", R"({"is": "MEEventApplyByTriggerEnter", "IsOneShot": true})", {&near}},
        {Straight + R"(, "IsStopByTriggerEnter": true, "Childs": [)" + once + "]}",
         R"({"is": "MREventApplyByCollider", "EventName": "Hit"})",
         {&near}},
        {once, R"({"is": "MREventApplyByCollider", "EventName": "Hit"})", {}},
        {once, R"({"is": "MREventApply2MissileTarget", "EventName": "Hit"})", {&far}},
    };
    for (const auto& it : cases) {
        Test.Events.clear();
        Fire(it.Triggers, far, it.Reaction);
        Test.Run(2.1);
        std::vector<BattleUnitInfo*> hit;
        for (const BattleEvent& event : Test.Events)
            if (event.Kind == eBattleEvent::Damaged) hit.push_back(event.Target);
        EXPECT_EQ(hit, it.Hit) << it.Reaction;
    }
}

TEST_F(NodeMissiles, ItEndsWithAPauseWithItsLauncherAndWithItsOwner) {
    const std::function<void()> ends[] = {[&] { Launcher->SetPaused(true); },
                                          [&] { Launcher->Object().Destroy(); }, [&] { Hero.Hp = 0; }};
    for (const auto& end : ends) {
        // A new launcher for every pass, since the one before may be paused or destroyed. The
        // hero's death comes last because the other passes need a living owner.
        Launcher = Test.Attach(Hero, R"({"AttachSkillLauncher": {}})");
        const auto missile = Fire(R"({"is": "MTMoveTargetBody"})", ToTheRight);
        Test.Run(1);
        ASSERT_TRUE(missile);
        end();
        Test.Run(0.02);
        EXPECT_FALSE(missile);
    }
}

TEST_F(NodeMissiles, TheBuilderIsToldOfAnEventThatNeverComes) {
    // Hit is told by one trigger and heard by the child of that trigger, so it raises no fault.
    // Hti goes to the launcher and not to the missile, which leaves the reaction waiting in vain;
    // the second fault is an MTPlayAnimator without its animator.
    const auto missile = Fire(R"(
        {"is": "MTPublishEvent", "EventName": "Hit", "UpkeepTime": 1, "Childs": [{"is": "MTPlayAnimator", "StartEvent": "Hit"}]},
        {"is": "MTPublishLauncherMissileEvent", "EventName": "Hti"})",
                              ToTheRight, R"({"is": "MREventApplyByCollider", "EventName": "Hti"})");
    EXPECT_EQ(missile->Get<MissileExpressV2>()->Faults(),
              (std::vector<std::string>{"a part of the missile lacks its MainAnimator",
                                        "the missile waits for the event 'Hti', which none of its parts tells"}));
}
