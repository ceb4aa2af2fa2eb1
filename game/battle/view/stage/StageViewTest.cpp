/*
 * Tests the bounds and spots of a stage, the tiles of the endless field and the pointer to a spawn
 * place. The fixture supplies a frame loop, a scene and a stand-alone object that plays the
 * camera. Only the endless field needs frames to pass, because it moves its tiles in a frame
 * callback; the other tests call the methods directly.
 */
#include "game/battle/view/stage/StageView.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/scene/Stage.h"
#include "game/battle/view/stage/StageMarks.h"

namespace {

struct StageViewTest : testing::Test {
    FrameLoop Frames;
    Stage Things;
    SceneObject& Eye = At({});

    SceneObject& At(Vec2 place) {
        SceneObject& object = Things.Scene().AddChild("Thing");
        object.SetPosition(place);
        return object;
    }
};

TEST_F(StageViewTest, KnowsItsBoundsAndSpots) {
    auto& stage = At({1, 1}).Add<StageView>();
    stage.MapLeftUP = At({-10, 6});
    stage.MapRightDown = At({10, -6});
    // Both entries carry index 1 and the first must win. Index 2 is missing, so the stage's own
    // (1, 1) is expected.
    stage.SpotInfos = {{1, At({3, 0})}, {1, At({4, 0})}};
    stage.Setup(Eye);

    EXPECT_EQ(stage.Bounds().Size(), Vec2(20, 12));
    EXPECT_EQ(GetMapPos(stage.Bounds(), {0.5f, 0.5f}), Vec2(0, 0));
    // The rate is clamped to (1, 0), the lower right corner.
    EXPECT_EQ(GetMapPos(stage.Bounds(), {2, -1}), Vec2(10, -6));
    EXPECT_TRUE(stage.Bounds().Contains({10, 6}));
    EXPECT_FALSE(stage.Bounds().Contains({10, 6.1f}));
    EXPECT_EQ(stage.GetSpotPosition(1), Vec2(3, 0));
    EXPECT_EQ(stage.GetSpotPosition(2), Vec2(1, 1));
}

TEST_F(StageViewTest, AnEndlessFieldSurroundsTheCameraAlsoAfterAJump) {
    auto& stage = At({}).Add<StageUnlimitView>();
    for (int i = 0; i < 9; i++) stage.Tiles.push_back(At({}));
    stage.Setup(Eye);

    // Each pair holds the camera's place and the middle tile expected for it. With a step of 10,
    // both 15 and 25 lead to 20, since 1.5 and 2.5 round to the even 2.
    const std::pair<Vec2, Vec2> cases[] = {
        {{0, 0}, {0, 0}}, {{9, 0}, {10, 0}}, {{15, 0}, {20, 0}}, {{25, 0}, {20, 0}}, {{-71, 48}, {-70, 50}}};
    for (const auto& [camera, middle] : cases) {
        Eye.SetPosition(camera);
        Frames.Frame(0.02);
        std::set<std::pair<float, float>> cells;
        for (const auto& tile : stage.Tiles) {
            const Vec2 away = tile->Position().XY() - middle;
            // The set drops doubles, so nine entries mean that each cell around the middle has a
            // tile.
            if (std::abs(away.X) <= 10 && std::abs(away.Y) <= 10) cells.emplace(away.X, away.Y);
        }
        EXPECT_EQ(cells.size(), 9) << camera.X;
    }
}

TEST_F(StageViewTest, ASpawnPlaceOutOfSightIsShownAtTheEdge) {
    auto& mark = At({8, 0}).Add<EnemyRegenView>();
    mark.MainRoot = At({});
    mark.SubRoot = At({});

    mark.Point({-4, -8, 8, 16});
    EXPECT_FALSE(mark.MainRoot->ActiveSelf());
    EXPECT_TRUE(mark.SubRoot->ActiveSelf());
    EXPECT_NEAR(mark.SubRoot->Position().X, 3.7f, 1e-4f);

    // The view now reaches from 2 to 10, with the mark at 8 inside it.
    mark.Point({2, -8, 8, 16});
    EXPECT_TRUE(mark.MainRoot->ActiveSelf());
    EXPECT_FALSE(mark.SubRoot->ActiveSelf());
}

}  // namespace
