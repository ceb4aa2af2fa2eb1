/*
 * Tests the stage helpers on objects built from JSON and run inside a test battle. Each test puts
 * one component with its named children on the field, lets some time pass and reads positions,
 * scales or tints. The numbers follow from the wall thickness of 5, the trigger's circle and the
 * one-second run of a chevron.
 */
#include "game/battle/view/stage/StageObjects.h"

#include <gtest/gtest.h>

#include "engine/world/SpriteRenderer.h"
#include "game/testing/TestBattle.h"

namespace {

SceneObject& PutOnField(TestBattle& test, std::string_view json) {
    SceneObject& object = *test->Make(test.Hold("StageObject", json));
    object.SetActive(true);
    return object;
}

TEST(StageObjects, WallsLieJustOutsideTheView) {
    TestBattle test;
    auto& walls = *PutOnField(test, R"({"ScreenSideFitter": {}, "children":
        [{"name": "Left"}, {"name": "Right"}, {"name": "Top"}, {"name": "Bottom"}]})")
                       .Get<ScreenSideFitter>();
    test.Run(0.1);
    EXPECT_NEAR(walls.Right->Position().X, test->Seen().Max().X + 2.5, 0.01);

    // This view reaches from (-9, -5) to (11, 5), with its middle at (1, 0). The left wall lies at
    // 1 - 12.5 = -11.5 and is 10 + 2 * 5 = 20 high.
    walls.SetFitter({-9, -5, 20, 10});
    EXPECT_EQ(walls.Left->Position().XY(), Vec2(-11.5f, 0));
    EXPECT_EQ(walls.Left->LocalScale().XY(), Vec2(5, 20));
    EXPECT_EQ(walls.Top->Position().XY(), Vec2(1, 7.5f));
    EXPECT_EQ(walls.Top->LocalScale().XY(), Vec2(30, 5));
}

TEST(StageObjects, AnAreaTellsOfEveryEntryOfAHeroAndOfNoMonster) {
    TestBattle test;
    BattleHeroInfo& hero = test.Hero();
    auto& area = *PutOnField(test, R"({"StageTalkTrigger": {"TalkGroup": 7, "MainView": "Stage"},
        "CircleCollider": {"IsTrigger": true, "Offset": [10, 0], "Radius": 3},
        "children": [{"name": "Stage", "StageView": {}}]})")
                      .Get<StageTalkTrigger>();
    std::vector<int32_t> talks;
    Scope listening;
    area.MainView->WhenEvent.Subscribe(
        [&](const StageEvent& event) { talks.push_back(std::get<StageTalkInfo>(event).TalkGroup); }, listening);

    // The enemy stands inside the circle around (10, 0), yet must add no talk.
    test.Enemy({11, 0});
    // At 0 the hero is outside and at 9 inside, so this makes two entries.
    for (const float x : {0.f, 9.f, 0.f, 9.f}) {
        hero.WhenTeleport({x, 0});
        test.Run(0.2);
    }
    EXPECT_EQ(talks, (std::vector{7, 7}));
}

TEST(StageObjects, TheArrowKeepsToItsUnitAndBeginsAnewWhenSwitchedOn) {
    TestBattle test;
    BattleHeroInfo& hero = test.HeroAt({2, 0});
    auto& arrow = *PutOnField(test, R"({"StageLookAt": {}, "children": [{"name": "SR1", "SpriteRenderer": {}},
        {"name": "SR2", "SpriteRenderer": {}}, {"name": "Target"}]})")
                       .Get<StageLookAt>();
    arrow.Setup(hero, test.Enemy({2, 9}).View->Object());
    // The first chevron is 0.4 into its run and fully visible, having gone about 1.28 towards the
    // enemy straight above. The second is still 0.1 short of its start, hence alpha 0.
    test.Run(0.4);
    EXPECT_NEAR(arrow.SR1->Object().Position().X, 2, 0.01);
    EXPECT_GT(arrow.SR1->Object().Position().Y, 0.5);
    EXPECT_EQ(arrow.SR1->Tint.A, 1);
    EXPECT_EQ(arrow.SR2->Tint.A, 0);

    arrow.Object().SetActive(false);
    // Setup switches the arrow on again, which restarts the chevrons from alpha 0.
    arrow.Setup(hero);
    EXPECT_EQ(arrow.SR1->Tint.A, 0);
}

}  // namespace
