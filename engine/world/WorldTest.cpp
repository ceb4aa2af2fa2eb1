/*
 * Draws small scenes and checks single pixels of the result. The fixture supplies the stage, a
 * view and one camera; a test adds tinted squares, changes something and calls Middle, which runs
 * a frame and then reads the centre. Screen.At shows the frame drawn last, so a change is seen
 * there only after another call of Middle. The particle test also drives an emitter by hand,
 * without the stage, to count what it puts out.
 */
#include <gtest/gtest.h>

#include "engine/graphics/Shapes.h"
#include "engine/graphics/TestScreen.h"
#include "engine/scene/Stage.h"
#include "engine/scene/Template.h"
#include "engine/world/AfterImage.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticlePlayer.h"
#include "engine/world/RenderHelpers.h"
#include "engine/world/SceneView.h"
#include "engine/world/SpriteRenderer.h"
#include "engine/world/Volume.h"

namespace {

const Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, White{1, 1, 1, 1};

// A stage of 200 x 200 pixels, one unit of the world being ten of them.
struct WorldTest : testing::Test {
    TestScreen Screen{200, 200};
    Stage Stage;
    SceneView View{Screen.Program};
    SpriteRef Square = [] {
        Image white = Image::Of(4, 4);
        // Every byte at 255 is opaque white, so a square shows exactly the color of its tint.
        std::ranges::fill(white.Pixels, 255);
        auto sprite = std::make_shared<Sprite>(*Sprite::Of(std::make_shared<Texture>(std::move(white))));
        // Makes the square 4 units of the world wide, 40 pixels here, though its texture has only
        // 4 by 4 pixels.
        sprite->Size = {400, 400};
        return sprite;
    }();
    Camera& Eye = AddCamera();

    Camera& AddCamera() {
        Camera& camera = Stage.Scene().AddChild("Camera").Add<Camera>();
        // Half the height of the view: 20 units over 200 pixels make ten pixels a unit.
        camera.Size = 10;
        return camera;
    }
    SpriteRenderer& Add(Vec3 place, Color tint, int order = 0, SceneObject* parent = nullptr) {
        SceneObject& object = (parent ? *parent : Stage.Scene()).AddChild("Square");
        object.SetLocalPosition(place);
        SpriteRenderer& sprite = object.Add<SpriteRenderer>();
        sprite.Sprite = Square;
        sprite.Tint = tint;
        sprite.SortingOrder = order;
        return sprite;
    }
    Color Middle() {
        // Each call also moves time on by 0.02 seconds, which the tests of fading and particles
        // count on.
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
    // Without groups all three squares compete by their own numbers, and 100 wins. With groups the
    // numbers count only within each figure, so green beats just blue.
    Add({}, Red, 100, &back);
    Add({}, Green, 1, &front);
    Add({}, Blue, 0, &front);
    EXPECT_EQ(Middle(), Red);
    back.Add<SortingGroup>();
    front.Add<SortingGroup>();
    EXPECT_EQ(Middle(), Green);
    // Heights 0 and 0.01 become depths of -0.001 and -0.00099999, and the smaller depth is nearer.
    front.SetPosition({0, 0.01f});
    EXPECT_EQ(Middle(), Red) << "the lower figure stands in front";
    // Inside a group the height is left out of the depth, so the order of the tree decides again
    // and the raised figure is back in front.
    SceneObject& party = Stage.Scene().AddChild("Party");
    party.Add<SortingGroup>();
    for (SceneObject* figure : {&back, &front}) figure->SetParent(&party);
    EXPECT_EQ(Middle(), Green) << "the parts of one figure keep their order";
}

TEST_F(WorldTest, CamerasSeeTheirLayers) {
    SpriteRenderer& world = Add({}, Red);
    SpriteRenderer& canvas = Add({}, Green);
    canvas.Object().Layer = UILayer;
    EXPECT_EQ(Middle(), Red);
    Camera& second = AddCamera();
    second.Layers = eCameraLayers::UI;
    EXPECT_EQ(Middle(), Green);
    // The view reaches 10 units to each side, so from x 50 the square at 0 is out of sight.
    second.Object().SetPosition({50, 0, -10});
    EXPECT_EQ(Middle(), Red) << "the other camera looks elsewhere";
    EXPECT_EQ(Eye.ToScreen(world.Object().Position()), (Vec2{100, 100}));
    // Pixel (200, 0) is 100 right of and 100 below the centre, hence 10 units each way; pixel rows
    // count upwards, as the world does.
    EXPECT_EQ(Eye.ToWorld({200, 0}), (Vec3{10, -10, 0}));
}

TEST_F(WorldTest, BlursAndDarkensWhileAsked) {
    // The squares, 4 units wide, touch at x 0, which is pixel 100.
    Add({-2, 0, 0}, Red);
    Add({2, 0, 0}, Blue);
    // The sum is 1 whichever of the two squares gets the pixel on the border.
    EXPECT_EQ(Middle().R + Middle().B, 1);
    {
        // The blur lasts as long as this guard, so the end of the block brings the sharp picture
        // back.
        const Guard blur = Eye.Blur();
        Middle();
        const Color mixed = Screen.At(102, 100);
        EXPECT_GT(mixed.R, 0.2f);
        EXPECT_GT(mixed.B, 0.2f);
    }
    Middle();
    EXPECT_EQ(Screen.At(102, 100), Blue);

    // Only on a bright background can the darkened corner be told from an untouched one.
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

// The square reaches from pixel 80 to 120.
TEST_F(WorldTest, AVolumeBlursAndBendsThePicture) {
    Add({}, Red);
    Volume& volume = Stage.Scene().Add<Volume>();
    const auto redBeside = [&] {
        Middle();
        // Three pixels outside the square's edge: red gets here only by blurring or bending.
        return Screen.At(123, 100).R;
    };
    volume.DepthOfField = DepthOfFieldEffect{1};
    const float blurred = redBeside();
    EXPECT_GT(blurred, 0.1f);
    // Blur() gives (3 - 2) / (3 - 1) = 0.5 here, after 1 for the distance 1, so half the red is
    // expected. At 3 it gives 0.
    volume.DepthOfField->FocusDistance = 2;
    EXPECT_NEAR(redBeside(), blurred / 2, 0.02);
    volume.DepthOfField->FocusDistance = 3;
    EXPECT_EQ(redBeside(), 0);

    volume.LensDistortion = LensDistortionEffect{0.7f};
    EXPECT_EQ(redBeside(), 1);
    volume.LensDistortion->Intensity = -0.7f;
    Middle();
    // Pixel 117 lies inside the plain square; drawn in towards the middle, the square no longer
    // reaches it.
    EXPECT_EQ(Screen.At(117, 100).R, 0);
}

TEST_F(WorldTest, AnOutlineGoesRoundItsTargetAlone) {
    Add({-6, 0, 0}, Blue);
    OutlineFeature& outline = Add({}, Red).Object().Add<OutlineFeature>();
    outline.Color = Green;
    outline.Width = 32;  // 5 pixels here
    EXPECT_EQ(Middle(), Red);
    EXPECT_EQ(Screen.At(118, 100), Red);
    EXPECT_EQ(Screen.At(123, 100), Green);
    EXPECT_EQ(Screen.At(100, 77), Green);
    EXPECT_EQ(Screen.At(127, 100).G, 0);
    // The pixel is 4 right of and 4 above the corner at 120, so 5.7 away and beyond the 5 of the
    // outline. A square corner would cover it.
    EXPECT_EQ(Screen.At(124, 124).G, 0) << "its corners are round";
    // The blue square ends at pixel 60, so an outline of its own would show here.
    EXPECT_EQ(Screen.At(62, 100).G, 0);
}

TEST_F(WorldTest, AGroupFadesAndHidesItsSprites) {
    SceneObject& parent = Stage.Scene().AddChild("Group");
    auto& group = parent.Add<SpriteRendererGroup>();
    Add({}, {1, 0, 0, 0.8f}, 0, &parent);
    group.Alpha = 0.5f;
    // The sprite's alpha and the group's multiply: 0.8 * 0.5 = 0.4 over black.
    EXPECT_NEAR(Middle().R, 0.4, 0.01);
    group.IsEnable = false;
    EXPECT_EQ(Middle().R, 0);
}

TEST_F(WorldTest, AFittedSpriteCoversWhatTheCameraSees) {
    Add({}, Red).Object().Add<SpriteRendererSizeFitter>();
    // Lets the sprite fit the first view, so that the next frame proves it follows a camera that
    // has moved and grown.
    Middle();
    Eye.Size = 30;
    Eye.Object().SetPosition({100, 50, -10});
    Middle();
    EXPECT_EQ(Screen.At(1, 1), Red);
    EXPECT_EQ(Screen.At(198, 198), Red);
}

TEST_F(WorldTest, MeshesShowTheirShape) {
    MeshRenderer& mesh = Stage.Scene().AddChild("Arc").Add<MeshRenderer>();
    mesh.Quads = Ring(20, 8, 4, 0, 90);
    mesh.Tint = Red;
    EXPECT_NE(Middle(), Red);
    // Four units right and up, 5.7 from the centre and within the arc's quarter. The middle lies
    // in the hole, and the pixel mirrored to the left in an empty quarter.
    EXPECT_EQ(Screen.At(140, 140), Red);
    EXPECT_NE(Screen.At(60, 140), Red);

    // The left half of a picture is green; the sprite is that half.
    auto half = std::make_shared<Sprite>(*Sprite::Of(
        std::make_shared<Texture>(Image{4, 1, {0, 255, 0, 255, 0, 255, 0, 255, 0, 255, 0, 255, 255, 0, 0, 255}})));
    half->To.X = 0.5f;
    mesh.Sprite = half;
    // The tint multiplies the picture, so the red one from before would turn its green black.
    mesh.Tint = White;
    Middle();
    EXPECT_EQ(Screen.At(170, 110), Green);
}

TEST_F(WorldTest, ALaterWorldCameraStaysBehindThatOfTheCanvases) {
    // Switching it off and on makes it enter anew as a camera of the canvases, ahead of the world
    // camera added next. Drawn merely in order of entry, red would cover green.
    Eye.SetEnabled(false);
    Eye.Layers = eCameraLayers::UI;
    Eye.SetEnabled(true);
    AddCamera();
    Add({}, Green).Object().Layer = UILayer;
    Add({}, Red);
    EXPECT_EQ(Middle(), Green);
}

TEST_F(WorldTest, AfterImagesStayAndFade) {
    SpriteRenderer& sword = Add({0, 0, 0}, White);
    auto& trail = sword.Object().Add<SpriteRendererAfterImage>();
    trail.AfterColor = Red;
    trail.Activate(true);
    Middle();
    sword.Object().SetPosition({0.4f, 0, 0});
    Middle();
    // Hides the sword itself, so that only its copies can color a pixel.
    sword.Object().SetActive(false);
    EXPECT_EQ(Middle(), (Color{0, 0, 0, 1})) << "not far enough for a copy";
    sword.Object().SetActive(true);
    sword.Object().SetPosition({0, 4, 0});
    Middle();
    sword.Object().SetActive(false);
    // Stops game time while frames go on, so two frames must show the same color.
    Screen.Frames.TimeScale = 0;
    Middle();
    const Color left = Screen.At(100, 140);
    EXPECT_GT(left.R, 0.5f) << "its copy needs it no more";
    Middle();
    EXPECT_EQ(Screen.At(100, 140), left) << "it fades on game time";
    Screen.Frames.TimeScale = 1;
    // Eleven frames are 0.22 seconds of game time, by which the copy has to be gone.
    for (int i = 0; i < 11; i++) Middle();
    EXPECT_EQ(Screen.At(100, 140).R, 0);
}

TEST_F(WorldTest, ParticlesPlayStopAndClear) {
    ParticlePlayer& player = Stage.Scene().AddChild("Fire").Add<ParticlePlayer>();
    player.Emitter.Loop = true;
    player.Emitter.Rate = 100;
    // Without speed the particles stay on the middle pixel, which is white as long as one of them
    // lives.
    player.Emitter.Speed = {};
    player.Emitter.Life = {0.5f, 0.5f};
    player.Emitter.Size = {4, 4};
    player.Emitter.Sprites = {Square};
    ParticlePlayer& child = player.Object().AddChild("Smoke").Add<ParticlePlayer>();
    child.Emitter = player.Emitter;
    const auto run = [&](double seconds) {
        for (; seconds > 0; seconds -= 0.02) Middle();
        return Middle() == White;
    };
    EXPECT_TRUE(run(0.1));
    player.StopEmitting(ParticlePlayer::Reach::Alone);
    EXPECT_TRUE(run(0.2)) << "what is out lives on";
    // Together with the 0.2 seconds before, this outlasts the life of 0.5, so the player's last
    // particle is gone. The child was not stopped and still emits.
    run(0.5);
    EXPECT_TRUE(player.Over());
    EXPECT_FALSE(child.Over());
    player.Clear();
    EXPECT_TRUE(child.Over());
    EXPECT_FALSE(run(0.1));
    player.Object().SetActive(false);
    player.Object().SetActive(true);
    EXPECT_TRUE(run(0.1)) << "showing it starts it anew";

    player.Object().SetActive(false);
    Screen.Frames.TimeScale = 0;
    player.Object().SetActive(true);
    EXPECT_FALSE(run(0.1));
    player.RealTime = true;
    EXPECT_TRUE(run(0.1));

    // One burst a round, however the frames fall.
    Particles burst;
    // A round lasts 0.1 and emits 2 + 1 particles; 100 steps of 0.01 make ten rounds, so 30. The
    // life of 100 keeps all of them countable, and the tolerance of 3 allows for one round at the
    // edge.
    ParticleData data{.Duration = 0.1f, .Loop = true, .Bursts = {{0, 2}, {0.05f, 1}}, .Life = {100, 100}};
    int most = 0;
    burst.Play();
    for (int i = 0; i < 100; i++) burst.Update(data, 0.01f, {});
    data.Sprites = {Square};
    burst.Draw(data, Screen.Painter, {}, {});
    // A quad takes six indices, so this counts particles.
    for (const auto& batch : Screen.Painter.Finish()) most += int(batch.Count) / 6;
    Screen.Painter.Clear();
    EXPECT_NEAR(most, 30, 3);

    // And no more while time stands still.
    burst.Clear();
    burst.Play();
    // The burst at time 0 must not go off again on each step without time: 2 quads are expected
    // after the first real step, not 2 for every update.
    for (int i = 0; i < 10; i++) burst.Update(data, 0, {});
    burst.Update(data, 0.01f, {});
    burst.Draw(data, Screen.Painter, {}, {});
    EXPECT_EQ(Screen.Painter.Quads().size(), 2u);
    Screen.Painter.Clear();

    // Slips in a template: a round that takes no time, and no sprite.
    data.Duration = 1e-30f;
    data.Sprites = {nullptr};
    // This step holds about 1e28 rounds, so the update can't go through them one by one.
    burst.Update(data, 0.01f, {});
    burst.Draw(data, Screen.Painter, {}, {});
    EXPECT_TRUE(Screen.Painter.Finish().empty());
}

}  // namespace
