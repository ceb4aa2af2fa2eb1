/*
 * Steps a frame loop with a rig on a camera and checks where the camera stands and how awaited
 * tweens end. Ends lists those ends in the order in which they are heard.
 */
#include "engine/animation/CameraRig.h"

#include <gtest/gtest.h>

#include "engine/scene/Stage.h"
#include "engine/world/Camera.h"

namespace {

struct Rig : testing::Test {
    FrameLoop Loop;
    ::Stage Stage;
    // The order of these members matters: the camera needs the stage, and the rig needs the
    // camera.
    Camera& Eye = Stage.Scene().AddChild("Camera").Add<Camera>();
    CameraRig& It = Eye.Object().Add<CameraRig>();
    std::string Ends;
    Scope Battle;

    Task<> Await(Tween tween) { Ends += co_await tween ? "finished " : "stopped "; }
};

}  // namespace

TEST_F(Rig, FollowsSoftlyAndShakes) {
    SceneObject& hero = Stage.Scene().AddChild("Hero");
    It.Follows = hero;
    // Fifty of these frames make one second, the damping used below.
    const auto x = [&](int frames) {
        for (int i = 0; i < frames; i++) Loop.Frame(0.02);
        return Eye.Object().Position().X;
    };
    hero.SetPosition({10, 0, 0});
    EXPECT_EQ(x(1), 10);
    It.Damping = {1, 1};
    hero.SetPosition({0, 0, 0});
    // Of the way from 10 to 0, 1 % is left, which is 0.1.
    EXPECT_NEAR(x(50), 0.1f, 0.01f) << "99 % of the way in a second";

    Loop.TimeScale = 0;
    hero.SetPosition({10, 0, 0});
    EXPECT_NEAR(x(50), 0.1f, 0.01f);
    {
        const Guard realTime = It.UseRealTime();
        EXPECT_NEAR(x(50), 9.9f, 0.01f);
    }
    hero.Destroy();
    EXPECT_NEAR(x(50), 9.9f, 0.01f) << "a lost one leaves the view where it is";

    It.Shake(0.2f, 7, 5);
    EXPECT_GT(std::abs(x(2) - 9.9f), 0.01f) << "also while game time stands still";
    EXPECT_NEAR(x(10), 9.9f, 0.01f);
    It.Shake(0, 7, 5);
    x(100);
    // Two frames are added up, since a swing may just pass through the middle in one of them.
    EXPECT_GT(std::abs(x(1) - 9.9f) + std::abs(x(1) - 9.9f), 0.01f) << "no seconds: until the next one";
    It.Shake(0, 0, 0);
    EXPECT_NEAR(x(1), 9.9f, 0.01f);
}

TEST_F(Rig, TheLatestMoveAndSizeCount) {
    It.Follows = Stage.Scene().AddChild("Hero");
    Battle.Start(Await(It.MoveTo({9, 9}, 1, Clock::Game, Battle)));
    Battle.Start(Await(It.MoveTo({3, 0}, 0, Clock::Game, Battle)));
    Battle.Start(Await(It.ChangeSize(Eye.Size, 1, Clock::Game, Battle)));
    // The first move was stopped by the second, but its waiter hears so only in the next frame.
    EXPECT_EQ(Ends, "finished finished ");
    Loop.Frame(0.1);
    EXPECT_EQ(Ends, "finished finished stopped ");
    EXPECT_EQ(Eye.Object().Position().XY(), (Vec2{3, 0})) << "and it has let go of the hero";

    Loop.TimeScale = 0;
    It.ChangeSize(9, 0.2f, Clock::Real, Battle);
    Loop.Frame(0.1);
    EXPECT_FLOAT_EQ(Eye.Size, 8);
    // Ending the scope stops the tween where it is; the size neither jumps to 9 nor goes back.
    Battle.End();
    Loop.Frame(0.1);
    EXPECT_FLOAT_EQ(Eye.Size, 8);
}
