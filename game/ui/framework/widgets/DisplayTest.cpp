/*
 * Runs the display components and the fitters in a test game, from small templates given as text.
 * The tests place one, let time pass with Run and check places, scales and texts against values
 * that follow from the template's numbers.
 */
#include "game/ui/framework/widgets/Display.h"

#include "engine/world/ParticlePlayer.h"
#include "engine/world/TextMesh.h"
#include "game/testing/TestGame.h"

namespace {

struct Displays : GameTest {
    // The language outlives a single test, so it is put back.
    void TearDown() override { CurrentLanguage = eSystemLanguage::English; }
};

TEST_F(Displays, PicturesAndTextsFollowTheLanguage) {
    SceneObject& object =
        Game->PlaceText(R"({"Image": {}, "SImage": {"Kr": "UI/Star", "En": "UI/Lock", "Tc": "UI/Glow"},
        "children": [{"name": "World", "TextMesh": {}, "SText": {"Key": "UI_Cancle"}},
                     {"name": "TextOrigin", "Text": {"Key": "UI_Cancle"}}, {"name": "TextTarget", "Text": {}},
                     {"name": "OnlyEnglish", "Image": {}, "SImage": {"En": "UI/Lock"}}], "LinkText": {}})");
    using enum eSystemLanguage;
    // Japanese has no picture here and falls back on English. Korean comes last because the texts
    // below are checked in it.
    for (const auto& [language, sprite] :
         {std::pair{Japanese, "Lock"}, {ChineseTraditional, "Glow"}, {Korean, "Star"}}) {
        CurrentLanguage = language;
        Game->Run();
        EXPECT_EQ(object.Get<UIImage>()->Sprite->Name, sprite);
        // Korean does not fall back on English, so that image is switched off.
        EXPECT_EQ(object.Find("OnlyEnglish")->Get<UIImage>()->Enabled(), language != Korean);
    }
    EXPECT_EQ(object.Find("World")->Get<TextMesh>()->Text, "취소");
    EXPECT_EQ(object.Find("TextTarget")->Get<UIText>()->Shown(), "취소");
}

TEST_F(Displays, OnlyALineThatIsTooLongScrollsAndItRestsBeforeEachRound) {
    auto& line =
        *Game->PlaceText(
                 R"({"Rect": {"Size": [200, 40]}, "Mask": {}, "ScrollText": {"MaskText": ".", "ScrollSpeed": 100},
        "children": [{"name": "Text", "Rect": {"Anchor": "Left", "At": [8, 0]}, "Text": {"Text": "Short", "Wrap": false}}]})")
             .Get<ScrollText>();
    const float& place = line.Text->Rectangle().At.X;
    Game->Run(3);
    EXPECT_TRUE(place == 8 && !line.MaskText->Enabled());
    line.Text->Set("A line that is much too long for it");
    Game->Run(0.9);
    EXPECT_TRUE(place == 8 && line.MaskText->Enabled());
    // Now 1.5 seconds in: 1 of rest, then 0.5 at 100 units a second.
    Game->Run(0.6);
    EXPECT_NEAR(place, 8 - 50, 0.1);
    // A round lasts 1 second plus the width / 100, so this ends 0.5 seconds into the next rest.
    Game->Run(line.Text->Preferred().X / 100);
    EXPECT_NEAR(place, 8, 0.1);
}

TEST_F(Displays, FittersFollowWhatTheyAreTiedTo) {
    SceneObject& object = Game->PlaceText(R"({"name": "Parent", "Rect": {"Size": [1080, 1920]}, "children": [
        {"name": "Wide", "Rect": {"Size": [900, 10]}, "UIAnchorScaler": {"RectTParent": "Parent", "RectTMain": "."}},
        {"name": "Narrow", "Rect": {"Size": [600, 10]}, "UIAnchorScaler": {"RectTParent": "Parent", "RectTMain": "."}},
        {"name": "Scaled", "UIScaleFitter": {"Root": "Parent", "OriginSize": [720, 960]}},
        {"name": "Sized", "Rect": {"Size": [5, 5]},
         "UISizeFitter": {"Target": "Wide", "SafePadding": "Narrow", "Fitter": ".", "IsFitWidth": true}},
        {"name": "Scene", "Rect": {"Size": [960, 1280]}, "UICoverFitter": {}},
        {"name": "Shaken", "Rect": {"Size": [960, 1280]}, "UICoverFitter": {"Spare": 64}},
        {"name": "Snow", "ParticlePlayer": {}, "UIParticleSizeFitter": {}}]})");
    Game->Run();
    // This is 1080 / 900. Narrow would need 1.8 to fill its parent but stops at 1.5.
    EXPECT_FLOAT_EQ(object.Find("Wide")->LocalScale().X, 1.2f);
    EXPECT_FLOAT_EQ(object.Find("Narrow")->LocalScale().X, 1.5f);
    // The larger of 1080 / 720 and 1920 / 960.
    EXPECT_FLOAT_EQ(object.Find("Scaled")->LocalScale().X, 2);
    // The 900 of Wide plus the 600 of Narrow; the height is left alone.
    EXPECT_EQ(object.Find("Sized")->Get<UIRect>()->LaidOutSize(), (Vec2{1500, 5}));
    EXPECT_FLOAT_EQ(object.Find("Scene")->LocalScale().X, 1);
    // This is 1408 / 1280, with the spare 64 added at both ends.
    EXPECT_FLOAT_EQ(object.Find("Shaken")->LocalScale().X, 1.1f);
    EXPECT_EQ(object.Find("Snow")->Get<ParticlePlayer>()->Emitter.Area, (Vec2{360, 640}));
}

TEST_F(Displays, EndlessMovesBeginAnewEachRoundAndEachTimeTheyAreShown) {
    SceneObject& object =
        Game->PlaceText(R"({"TweenUIMoveByClone": {"Duration": 2, "IsToLeft": true}, "children": [
        {"name": "Target", "Rect": {"At": [10, 0], "Size": [100, 50]}},
        {"name": "Wheel", "TweenUIRotate": {"Duration": 2}}]})");
    UIRect& tile = *object.Find("Target")->Get<UIRect>();
    // Both components run on real time here, so they must move all the same.
    FrameLoop::Current().TimeScale = 0;
    // After 2.5 seconds the second round is 0.5 in, a quarter of the way: 25 units and 90 degrees.
    // Shown again, 0.5 must give the same; time carried over would make it half.
    for (const double seconds : {2.5, 0.5}) {
        Game->Run(seconds);
        EXPECT_NEAR(tile.At.X, 10 - 25, 1);
        EXPECT_NEAR(object.Find("Wheel")->ToWorld({1, 0, 0}).Y - object.Position().Y, -object.Scale().Y, 0.01);
        object.SetActive(false);
        object.SetActive(true);
    }
    // Still two, as being shown again makes no further copies.
    ASSERT_EQ(tile.Object().ChildCount(), 2);
    for (SceneObject& copy : tile.Object().Children()) {
        EXPECT_EQ(copy.Get<UIRect>()->LaidOutSize(), (Vec2{100, 50}));
        // The first copy stands against the direction of the move, which is to the left, so it has
        // 100.
        EXPECT_EQ(copy.LocalPosition().X, copy.Index() ? -100 : 100);
    }
}

}  // namespace
