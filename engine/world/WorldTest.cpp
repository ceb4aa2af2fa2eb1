#include <gtest/gtest.h>

#include "engine/graphics/TestScreen.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/world/Camera.h"
#include "engine/world/DrawPass.h"
#include "engine/world/SceneView.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/Volume.h"

namespace {

const Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1};

// A stage of 200 x 200 pixels, one unit of the world being ten of them.
struct WorldTest : testing::Test {
    TestScreen Screen{200, 200};
    Stage Stage;
    SceneView View{Screen.Program};
    SpriteRef Square = [] {
        Image white = Image::Of(4, 4);
        std::ranges::fill(white.Pixels, 255);
        auto sprite = std::make_shared<Sprite>(*Sprite::Of(std::make_shared<Texture>(std::move(white))));
        sprite->Size = {400, 400};
        return sprite;
    }();
    Camera& Eye = AddCamera();

    Camera& AddCamera() {
        Camera& camera = Stage.Scene().AddChild("Camera").Add<Camera>();
        camera.Size = 10;
        return camera;
    }
    SpriteRenderer& Add(Vec3 place, Color tint, int order = 0, SceneObject* parent = nullptr) {
        SceneObject& object = (parent ? *parent : Stage.Scene()).AddChild("Square");
        object.SetLocalPosition(place);
        SpriteRenderer& sprite = object.Add<SpriteRenderer>();
        sprite.Sprite = Square, sprite.Tint = tint, sprite.SortingOrder = order;
        return sprite;
    }
    Color Middle() {
        Screen.Frames.Frame(0.02);
        return Screen.At(100, 100);
    }
};

TEST_F(WorldTest, StandsBetweenBackAndFront) {
    SpriteRenderer& red = Add({0, 0, 0}, Red);
    SpriteRenderer& green = Add({0, 0, 1}, Green);
    EXPECT_EQ(Middle(), Red) << "the nearer one covers";
    green.SortingOrder = 1;
    EXPECT_EQ(Middle(), Green) << "the number counts more than the depth";
    red.SortingLayer = eSortingLayer::WorldTop;
    EXPECT_EQ(Middle(), Red) << "the layer counts more than the number";
    red.Object().SetActive(false);
    EXPECT_EQ(Middle(), Green);
}

TEST_F(WorldTest, FiguresDontMix) {
    SceneObject& back = Stage.Scene().AddChild("Back");
    SceneObject& front = Stage.Scene().AddChild("Front");
    Add({}, Red, 100, &back);
    Add({}, Green, 1, &front);
    Add({}, Blue, 0, &front);
    EXPECT_EQ(Middle(), Red);
    back.Add<SortingGroup>();
    front.Add<SortingGroup>();
    EXPECT_EQ(Middle(), Green);
}

TEST_F(WorldTest, CamerasSeeTheirLayers) {
    NameLayers({{"Default", 0}, {"UI", 5}});
    SpriteRenderer& world = Add({}, Red);
    SpriteRenderer& canvas = Add({}, Green);
    canvas.Object().Layer = 5;
    EXPECT_EQ(Middle(), Red);
    Camera& second = AddCamera();
    second.Layers = eCameraLayers::UI;
    EXPECT_EQ(Middle(), Green);
    second.Object().SetPosition({50, 0, -10});
    EXPECT_EQ(Middle(), Red) << "the other camera looks elsewhere";
    EXPECT_EQ(Eye.ToScreen(world.Object().Position()), (Vec2{100, 100}));
    EXPECT_EQ(Eye.ToWorld({200, 0}), (Vec3{10, -10, 0}));
    EXPECT_TRUE(Eye.Sees({10, 10, 0}));
    EXPECT_FALSE(Eye.Sees({10.1f, 10, 0}));
    NameLayers({});
}

TEST_F(WorldTest, BlursAndDarkensWhileAsked) {
    Add({-2, 0, 0}, Red);
    Add({2, 0, 0}, Blue);
    EXPECT_EQ(Middle().R + Middle().B, 1);
    {
        const Guard blur = Eye.Blur();
        Middle();
        const Color mixed = Screen.At(102, 100);
        EXPECT_GT(mixed.R, 0.2f);
        EXPECT_GT(mixed.B, 0.2f);
    }
    Middle();
    EXPECT_EQ(Screen.At(102, 100), Blue);

    Eye.Background = {1, 1, 1, 1};
    Volume& volume = Stage.Scene().Add<Volume>();
    Middle();
    EXPECT_EQ(Screen.At(2, 2).R, 1);
    volume.Vignette = VignetteEffect{0.3f, {}};
    volume.Vignette->Tint = {0, 0, 0, 1};
    Middle();
    EXPECT_LT(Screen.At(2, 2).R, 0.6f);
    volume.SetEnabled(false);
    Middle();
    EXPECT_EQ(Screen.At(2, 2).R, 1);
}

}  // namespace
